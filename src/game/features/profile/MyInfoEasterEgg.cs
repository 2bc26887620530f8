using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Features;

/// <summary>A tap on a counter lets one thing of that collection drift down across the profile.</summary>
public sealed partial class MyInfoEasterEgg : Component
{
    [TemplateField] MyInfoStatCell[] _cells = [];
    [TemplateField] Template _dropPrefab = null!;

    [Inject] UserData _userData;

    SkyDrops? _drops;

    IEnumerable<InteriorKey> Furniture => _userData.CatRepo.SelectMany(cat =>
        Tables.Interior[cat.Type].Where(piece => cat.InteriorInven.Owns(piece.Index)).Select(piece => piece.Key));

    IEnumerable<TreasureKey> Treasures => _userData.CatRepo.SelectMany(cat =>
        Enumerable.Range(0, cat.TreasureInven.Count).Select(index => new TreasureKey(cat.Type, (TreasureIndex)index)));

    IEnumerable<NonogramStandardLv> Levels => NonogramMainTrack.All.SelectMany(track =>
        Enumerable.Range(0, _userData.NonogramResult[track].CountCompletedLevel())
            .Select(index => track.Level((NonogramLevelIndex)index).AsStandard()));

    IEnumerable<NonogramStandardLv> Ornaments => OrgelUtils.TraverseOrgelKeys().Where(_userData.OrgelEvent.IsCompleted)
        .SelectMany(box => Enumerable.Range(0, OrgelState.LevelCount).Select(level => box.CalcLevel((OrgelLevel)level)));

    IEnumerable<GiftKey> Gifts =>
        Enumerable.Range(0, Tables.Gift.Count).Select(key => (GiftKey)key).Where(_userData.GiftUncoverReg.IsUncovered);

    protected override void OnStart()
    {
        _drops = new(Rect!, _dropPrefab);
        foreach (MyInfoStatCell cell in _cells) cell.OnClick += HandleOnClickCell;
    }

    protected override void OnDisable() => _drops?.Clear();

    static bool TryPick<T>(IEnumerable<T> items, Action<T> show)
    {
        T[] all = [.. items];
        if (all is not []) show(all[Rng.Shared.Int(0, all.Length)]);
        return all is not [];
    }

    void HandleOnClickCell(MyInfoStatCell cell)
    {
        if (_drops!.Rent() is { } drop && TryShowOwned(drop, cell.Stat)) _drops.Fall(drop);
    }

    bool TryShowOwned(SkyDrop drop, MyInfoStat stat) => stat switch
    {
        MyInfoStat.Cat => TryPick(_userData.CatRepo, cat => drop.Show(cat.Type)),
        MyInfoStat.Furniture => TryPick(Furniture, piece => drop.Show(new BoxStuffKey(piece))),
        MyInfoStat.Nonogram => TryPick(Levels, level => drop.Show(LoadPicture(level))),
        MyInfoStat.Orgel => TryPick(Ornaments, level => drop.Show(LoadPicture(level))),
        MyInfoStat.Gift => TryPick(Gifts, gift => drop.Show(GiftSpriteCache.Get(gift)!)),
        MyInfoStat.Skin => TryPick(MyInfoStats.OwnedSkins(_userData), skin => drop.Show(SkinIconHolder.Load(skin)!)),
        MyInfoStat.Treasure => TryPick(Treasures, treasure => drop.Show(new BoxStuffKey(treasure))),
        MyInfoStat.Medal => TryPick(
            _userData.CatRepo.Where(cat => cat.FriendMedalDate is not null), cat => drop.Show(FriendMedalLoader.Load(cat.Type)!)),
        _ => throw MyInfoStats.Unknown(stat),
    };

    Texture LoadPicture(NonogramGradedLv level) => NonogramTexture.Load(level, _userData.NonogramProgress.PreferEasy(level));
}
