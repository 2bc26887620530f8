namespace Lanternloft.Foundation;

public enum Month : byte
{
    January = 1, February, March, April, May, June, July, August, September, October, November, December,

    First = January,
    Last = December,
}
