namespace Lanternloft.GameRules;

/// <summary>Which of a cat's three treasures. Each is won by completing a photo that has more pieces than the last.</summary>
public enum TreasureIndex : byte { First, Second, Third }

public static class TreasureIndexUtils
{
    public const int Count = 3;

    extension(TreasureIndex value)
    {
        public byte Val() => (byte)value;
        public int Idx() => (int)value;

        /// <summary>The number counted from 1.</summary>
        public int B1() => value.Idx() + 1;

        public string Str() => value.Val().ToString();
        public bool IsLast() => value == TreasureIndex.Third;
        public int GetPhotoGridSize() => value.Idx() + 3;

        public int TotalPieceCount() => value.Idx() < Count
            ? value.GetPhotoGridSize() * value.GetPhotoGridSize()
            : throw new ArgumentOutOfRangeException(nameof(value), value, "A cat has only three treasures.");
    }
}
