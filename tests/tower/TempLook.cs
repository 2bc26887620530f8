using Lanternloft.GameRules;
using Lanternloft.Tower;
using Lanternloft.State;
using Lanternloft.World;
namespace Lanternloft.Tests.Tower;
[Collection(typeof(SharedState))]
public sealed class TempLook
{
    [Fact]
    public void Look()
    {
        using var s = new TowerStage();
        s.Resize(720, 1280);
        var o = s.Get<BoxStuffOutlineManager>();
        foreach (BoxActor b in s.Tower) o.Add(b.CatType, (Tables.Interior[b.CatType].BuildAllMask() - b.ActiveInteriors) & new InteriorMask(0x5555));
        s.Tower.SetOut(s.Tower[1].CatType, VenueId.Cafe, false);
        s.LookAt(15); s.Pass(1); s.Look().Save("/tmp/tower/1.png");
        s.TapWorld(new(-7, 1)); s.Pass(0.3);s.Look().Save("/tmp/tower/3.png");
        var en = Scenes.Find<OtherlandEntrance>()!;
        s.Finish(en.PlayHidingToObstructingAsync()); _ = en.PlayObstructingToOpenAsync(); s.Pass(0.9);
        s.Get<BoxCoverMgr>().Sync(s.Tower); s.Get<BoxCoverMgr>().UncoverOnlyOneBox(s.Box.CatType); s.Pass(0.2);
        s.Look().Save("/tmp/tower/4.png"); s.Get<BoxCoverMgr>().UncoverAllBoxes();
        s.LookAt(38); s.TapWorld(s.Tower.MoveInBox.Node.Position.XY()); s.Pass(0.6); s.Look().Save("/tmp/tower/2.png");
        _ = s.Get<Cameraman>();
    }
}
