using Lanternloft.Features;
using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Tests.Features;

[Collection(typeof(SharedState))]
public sealed class OrgelGalleryFlowTests
{
    static readonly OrgelKey _box = new(5, 2);

    [Theory]
    [InlineData("BackButton")]
    [InlineData("CloseButton")]
    public void The_way_through_the_gallery_cannot_get_stuck(string wayOut) => new FlowBreaker(LeafAsync, wayOut)
    {
        Player = static () =>
        {
            var player = UserData.Newb(Chrono.Now());
            player.OrgelEvent.Unlock(_box, OrgelDate.FromTime(Chrono.Now()), replaceCurrent: true);
            return player;
        },
    }.Run();

    static Task LeafAsync(HomeStage stage) => stage.Get<OrgelServant>().OpenGalleryAsync(
        _box, _box, new SceneObject("Screen", stage.Root.Content, rect: true), static _ => { });
}
