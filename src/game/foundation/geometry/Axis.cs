namespace Lanternloft.Foundation;

public enum Axis : byte
{
    X = 0,
    Y = 1,
}
