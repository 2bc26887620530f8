namespace Lanternloft.Foundation;

/// <summary>Something that is on in the states whose bits are set: <c>mask="0b110"</c> means states 1 and 2.</summary>
public abstract class StateElement_Mask : StateElement
{
    [TemplateField] BitField32 _mask;

    protected bool GetMaskBit(int state) => state is >= 0 and < 32 && _mask[state];
}
