using System.Collections.Immutable;

namespace Lanternloft.State;

public sealed class ChoreTable(IEnumerable<ChoreInfo> rows) : RowTable<ChoreInfo>(rows)
{
    public IEnumerable<ChoreInfo> this[ChoreType type] => Data.Where(row => row.ChoreType == type);

    public ChoreInfo this[ChoreType type, int subKey] => Find((type, subKey), row => (row.ChoreType, row.SubKey));

    internal static ChoreTable Read(AssetReader reader) => new(Enumerable.Range(0, reader.ReadCount()).Select(_ => new ChoreInfo(
        reader.ReadValue<ChoreType>(),
        reader.ReadByte(),
        reader.ReadValue<Address>(),
        [.. reader.ReadArray<Address>()])));

    internal void Write(AssetWriter writer)
    {
        writer.WriteCount(Count);
        foreach (ChoreInfo row in Data)
        {
            writer.WriteValue(row.ChoreType);
            writer.Write(row.SubKey);
            writer.WriteValue(row.ItemIcon);
            writer.WriteArray(row.ItemSprites.AsSpan());
        }
    }
}

public enum ChoreType : byte { CleanRoom = 0, CollectThings = 2 }

/// <summary>What a chore has the player look for.</summary>
public sealed record ChoreInfo(ChoreType ChoreType, byte SubKey, Address ItemIcon, ImmutableArray<Address> ItemSprites);
