namespace Lanternloft.UI;

public sealed class TouchManager
{
    public bool Active { get; private set; } = true;

    public void Activate() => Active = true;

    public void Deactivate() => Active = false;
}
