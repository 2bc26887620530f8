using Lanternloft.GameRules;

namespace Lanternloft.State;

public sealed class UserPref_CatMask(PrefU64 cell)
{
    public CatMask Value { get => new(cell.Value); set => cell.Value = value.Flat(); }

    public void Set(CatType cat) => Value |= cat;
    public void Unset(CatType cat) => Value -= new CatMask(cat);
    public void Delete() => cell.Delete();
}
