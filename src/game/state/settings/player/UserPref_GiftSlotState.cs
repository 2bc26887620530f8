using Lanternloft.GameRules;

namespace Lanternloft.State;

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
