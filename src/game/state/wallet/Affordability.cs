namespace Lanternloft.State;

public enum Affordability : byte
{
    Short,

    /// <summary>There is enough in stock.</summary>
    Holdings,

    /// <summary>The stock is unlimited for now.</summary>
    Infinite,
}
