using Lanternloft.World;

namespace Lanternloft.App;

/// <summary>Back with the gold for the next cat, whose box waits on top of the tower.</summary>
public sealed class HomeEnter_NewCat : IHomeEnter, IHomeEnter_FocusTargetMixIn
{
    public void Prepare(HomeEnterArg arg) => B.Prewarm(Address.NewCatPopup);

    public bool ResolveFocusTarget(out CameraTarget target)
    {
        target = CameraTarget.MoveInBox;
        return true;
    }

    public Task EnterAsync() => Task.CompletedTask;
}
