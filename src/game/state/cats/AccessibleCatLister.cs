using Lanternloft.GameRules;

namespace Lanternloft.State;

public interface IAccessibleCatLister
{
    /// <summary>The cats that the player has or can get: those of the tower from below, then those still to come.</summary>
    CatType[] Build();
}

public sealed class AccessibleCatLister(CatRepo catRepo) : IAccessibleCatLister
{
    // TODO: put the premium cat that is on offer in the fifth place once the PremiumCatEventProvider exists.
    public CatType[] Build() => [.. catRepo.Select(cat => cat.Type), .. CatUtils.RegularsOrdered.Where(catRepo.NotHas)];
}
