using Lanternloft.Features;
using Lanternloft.GameRules;
using Lanternloft.Nonogram;

namespace Lanternloft.App;

/// <summary>Picks the servant of a level. A home has one of each kind, made when it is first asked for.</summary>
public sealed class NonogramModes(DiContainer di) : INonogramModes
{
    INonogramServant? _standard, _ascension, _orgel, _venue;

    public INonogramServant For(NonogramGradedLv lv)
    {
        if (lv.IsAscension()) return _ascension ??= di.Instantiate<AscensionNonogramServant>();
        if (lv.Track.IsOrgel()) return _orgel ??= di.Instantiate<OrgelNonogramServant>();
        if (lv.Track.IsVenue()) return _venue ??= di.Instantiate<VenueNonogramServant>();
        if (lv.IsStandardMain()) return _standard ??= di.Instantiate<NonogramServant>();
        throw new ArgumentOutOfRangeException(nameof(lv), lv, "No servant plays this level.");
    }
}

/// <summary>Hands the puzzle screen its servant.</summary>
public sealed class NonogramServantProvider(INonogramModes modes) : IArgumentProvider
{
    public void Provide(ref ArgumentArray input) => input += modes.For(input.Get<NonogramStartArgs>().Lv);
}
