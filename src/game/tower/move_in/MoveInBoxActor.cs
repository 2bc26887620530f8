using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.Text;
using Lanternloft.UI;
using Lanternloft.World;

namespace Lanternloft.Tower;

/// <summary>The wrapped and locked room on top of the tower, into which the next cat will move.</summary>
public sealed partial class MoveInBoxActor : Component, ITapHandler
{
    [TemplateField] Node _box = null!, _lockHighlight = null!, _bubbleAnchor = null!;
    [TemplateField] SpriteRenderer _lock = null!;

    [Inject] HomeWorld _world;
    [InjectOptional] IMoveInBoxTapDelegate? _tapDelegate;

    DeferredInstance<MoveInBoxBubble> _bubble = null!;

    public Box3 LockBounds => _lock.Bounds;

    public void ShowLock() => _lock.SetGOActive(true);

    public void HideLock()
    {
        _lock.SetGOActive(false);
        _bubble.Hide();
    }

    public void ForceDeactivateLockHL() => _lockHighlight.SetGOActive(false);

    public void MissionRunner_ShakeBoxAndLock()
    {
        _box.TweenPunchPosition(new(0.09f, 0.001f), 0.2f, vibrato: 14, elasticity: 0.65f);
        _box.TweenPunchRotationZ(0.2f, 0.4f, vibrato: 10, elasticity: 0.65f);
        CommonFx.PlayLockShake(_lock.Node).SetDelay(0.15f);
    }

    public void NewCatFlow_PlayLockAppear()
    {
        Vector2 scale = _lock.Node.LocalScale.XY();
        _lock.TweenFade(1, 0.15f).From(0);
        _lock.Node.TweenScale(scale, 0.3f).From(scale * 0.7f).SetEase(Ease.OutBack);
    }

    public void HandleOnTap()
    {
        if (_tapDelegate is null) return;

        _tapDelegate.Run(out MoveInBoxAnimType animType, out TextForm? message, out CatType? waitingCat);
        RattleLock(animType);
        _bubble.Hide();
        if (message is not { } words) return;

        _bubble.Show(bubble =>
        {
            bubble.Node.SetWPosXY(_bubbleAnchor.Position.XY());
            bubble.Show(words, waitingCat);
        });
    }

    protected override void OnAwake() => _bubble = new(Address.MoveInBox_SpeechBubble, _world.MoveInBubbleRoot, lifetime: Lifetime);

    protected override void OnEnable()
    {
        if (_tapDelegate is not null && _tapDelegate.TryGetWaitingCat(out CatType cat))
            CatThumbGraphic.PrewarmTex(cat, CatThumbVariant.Hidden);
    }

    void RattleLock(MoveInBoxAnimType animType)
    {
        TweenManager.KillTweens(_lock.Node, complete: true);
        _lock.Node.SetRot(0);
        if (animType == MoveInBoxAnimType.Impact)
        {
            Taptic.Impact(ImpactFeedback.Light);
            CommonFx.PlayLockShake(_lock.Node);
        }
        else
        {
            CommonFx.FeelLockCling();
            _lock.Node.TweenPunchRotationZ(12, 0.6f, vibrato: 7, elasticity: 0.75f);
        }
    }
}
