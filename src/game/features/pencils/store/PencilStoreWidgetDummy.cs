using Lanternloft.Tower;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>A copy of the store's key that is held up for the player to see, and then jumps to its place.</summary>
public sealed class PencilStoreWidgetDummy : Component
{
    const float JumpSeconds = 1, JumpPower = 2;

    [TemplateField, Plays(typeof(Seq))] CuePlayer _cue = null!;

    enum Seq { Reveal }

    public async Task PlayAsync(Node target, CancellationToken ct)
    {
        SfxPlayer.Preload(Address.Sfx_CartoonSpringBounce);
        await _cue.PlayAsync(Seq.Reveal).UntilCut(ct);

        Node.TweenJump(target.Position.AsVector2(), JumpSeconds, JumpPower);
        await Node.TweenScale(1, JumpSeconds).PollPlaying(ct);

        SfxPlayer.LoadAndPlay(Address.Sfx_CartoonSpringBounce);
        Taptic.Impact(ImpactFeedback.Light);

        // From now on it lies below the dims, as the real key will.
        Node.SetParent(target, keepWorld: true);
        StuffPlacer.Jelly(Node, rest: 1);
    }
}
