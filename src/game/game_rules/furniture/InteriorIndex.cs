namespace Lanternloft.GameRules;

/// <summary>The number of a piece of furniture among those of its cat.</summary>
public enum InteriorIndex : byte { First }

public static class InteriorIndexUtils
{
    public static InteriorIndex FromIndex(int index) => (InteriorIndex)index;

    extension(InteriorIndex index)
    {
        public byte Val() => (byte)index;
        public int Idx() => (int)index;
        public string D2() => index.Val().ToString("D2");
    }
}
