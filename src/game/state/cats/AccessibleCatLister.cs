using Lanternloft.GameRules;

namespace Lanternloft.State;

public interface IAccessibleCatLister
{
    /// <summary>The cats that the player has or can get: those of the tower from below, then those still to come.</summary>
    CatType[] Build();
}

public sealed class AccessibleCatLister(CatRepo catRepo, PremiumCatEventProvider eventProvider) : IAccessibleCatLister
{
    // Far enough up to be seen at once, wherever the list is shown.
    const int PlaceOfTheOffered = 4;

    public CatType[] Build()
    {
        List<CatType> cats = [.. catRepo.Select(cat => cat.Type), .. CatUtils.RegularsOrdered.Where(catRepo.NotHas)];
        if (eventProvider.Any(out CatType offered))
        {
            cats.Remove(offered);
            cats.Insert(PlaceOfTheOffered, offered);
        }
        return [.. cats];
    }
}
