namespace Lanternloft.UI;

/// <summary>Darkens what lies behind the <see cref="CuePlayer"/>s below it, for as long as one of their sheets asks.</summary>
public interface ICueDimHost
{
    IDisposable HoldDim();
}
