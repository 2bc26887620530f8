using System.Buffers.Binary;
using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>Keeps a player's purchases among their files on this device, since the save has no place for them.</summary>
public sealed class IAPHistoryFile(UserLocalStorage storage)
{
    const string FileName = "IAPHistory";

    // The product, whether it was processed, and the transaction's id.
    const int RecordBytes = 6;

    /// <summary>Adds what the file holds, and from then on writes each change once the save holds what was bought.</summary>
    public void Follow(IAPHistory history, SaveFlag saveFlag)
    {
        if (history.Changed is not null) return;

        storage.TryRead(FileName, out byte[] bytes);
        foreach (byte[] record in bytes.Chunk(RecordBytes).Where(record => record.Length == RecordBytes))
        {
            var product = (IAPProductType)record[0];
            var id = (IAPTransactionId)BinaryPrimitives.ReadUInt32LittleEndian(record.AsSpan(2));
            if (Enum.IsDefined(product) && !history.Contains(id)) history.Add(new(product, id, Processed: record[1] != 0));
        }
        history.Changed = () => saveFlag.AfterSave(() => Write(history));
    }

    public void Write(IAPHistory history)
    {
        byte[] bytes = new byte[history.Count * RecordBytes];
        foreach (var (index, purchase) in history.Index())
        {
            Span<byte> record = bytes.AsSpan(index * RecordBytes);
            (record[0], record[1]) = ((byte)purchase.ProductType, Convert.ToByte(purchase.Processed));
            BinaryPrimitives.WriteUInt32LittleEndian(record[2..], (uint)purchase.TransactionId);
        }
        SafeIO.Attempt(() => SafeFile.Write(storage.GetPath(FileName), bytes));
    }
}
