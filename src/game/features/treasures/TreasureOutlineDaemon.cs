using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.Tower;

namespace Lanternloft.Features;

/// <summary>Outlines the place of each treasure whose photo has a piece. Its award takes the outline away.</summary>
public sealed class TreasureOutlineDaemon
{
    readonly UserData _userData;
    readonly TowerActor _tower;
    readonly BoxStuffOutlineManager _outlines;

    public TreasureOutlineDaemon(
        UserData userData, TowerActor tower, BoxStuffOutlineManager outlines, TransactionNotifier transactionNotifier)
    {
        (_userData, _tower, _outlines) = (userData, tower, outlines);
        foreach (CatModel cat in userData.CatRepo) TryAdd(cat);

        transactionNotifier.SubscribeCommand(this, CommandType.TreasureProgressAdd,
            command => TryAdd(userData.CatRepo[((TreasureProgressAddCommand)command).TreasureKey.CatType]));
    }

    void TryAdd(CatModel cat)
    {
        if (_tower.HasBox(cat.Type) && _userData.TreasureProgressRepo.InProgress(cat.Type, out byte pieces) && pieces > 0)
            _outlines.Add(new TreasureKey(cat.Type, cat.TreasureInven.GetStaged()));
    }
}
