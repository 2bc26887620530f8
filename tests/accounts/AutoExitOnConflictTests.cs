using Lanternloft.Accounts;
using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Tests.Accounts;

[Collection(typeof(SharedState))]
public sealed class AutoExitOnConflictTests
{
    [Theory]
    [InlineData(true, true, 1)]
    [InlineData(false, true, 1)]
    [InlineData(false, false, 0)]
    public void A_shown_screen_leaves_for_a_conflict_whichever_came_first(bool conflictFirst, bool staysShown, int exits)
    {
        using var frames = new Frames();
        var (flag, scheme, screen) = (new SaveFlag(), new InstallScheme(), new SceneObject("Screen"));
        scheme.Bind(flag);
        screen.SetActive(false);
        Door door = screen.Add<Door>();
        scheme.Build(null, out _).Inject(screen.Add<AutoExitOnConflict>());

        if (conflictFirst) flag.SetConflict();
        screen.SetActive(true);
        frames.Step();
        screen.SetActive(staysShown);
        if (!conflictFirst) flag.SetConflict();

        Assert.Equal(exits, door.Exits);
    }

    sealed class Door : Component, IExitHandler
    {
        public int Exits { get; private set; }

        public void Exit(SceneObject target) => Exits++;
    }
}
