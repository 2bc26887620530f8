using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>What lies in the gift shop's four slots. Each has a byte: 0 when it is empty, else the gift's key plus one.</summary>
public record struct GiftSlotState
{
    const int SlotCount = 4;

    uint _bytes;

    public GiftSlotState(uint flat) => _bytes = flat;

    public readonly GiftKey this[int slot] =>
        TryGet(slot, out GiftKey gift) ? gift : throw new InvalidOperationException($"Slot {slot} is empty.");

    public readonly uint Flat() => _bytes;
    public readonly bool Any() => _bytes != 0;
    public readonly bool IsEmpty(int slot) => !TryGet(slot, out _);

    public readonly bool TryGet(int slot, out GiftKey gift)
    {
        byte stored = (byte)(_bytes >> ShiftOf(slot));
        gift = stored == 0 ? default : (GiftKey)(stored - 1);
        return stored != 0;
    }

    public void Set(int slot, GiftKey gift) => Internal_Set(slot, (byte)(gift + 1));
    public void Remove(int slot) => Internal_Set(slot, 0);

    public void Internal_Set(int slot, byte stored) =>
        _bytes = _bytes & ~(0xFFu << ShiftOf(slot)) | (uint)stored << ShiftOf(slot);

    static int ShiftOf(int slot) => slot % SlotCount * 8;
}

public sealed class UserPref_GiftSlotState(PrefU32 cell)
{
    public GiftSlotState Get() => new(cell.Value);

    /// <param name="slotCount">How many of the slots the player has.</param>
    public bool AnySoldOut(int slotCount) => Enumerable.Range(0, slotCount).Any(Get().IsEmpty);

    public void Set(GiftSlotState state) => cell.Value = state.Flat();

    public void Set(int slot, GiftKey gift)
    {
        GiftSlotState state = Get();
        state.Set(slot, gift);
        Set(state);
    }

    public void Remove(int slot)
    {
        GiftSlotState state = Get();
        state.Remove(slot);
        Set(state);
    }
}
