using Lanternloft.GameRules;
using Lanternloft.HUD;
using Lanternloft.UI;

namespace Lanternloft.Awards;

/// <summary>An infinity mark jumps into the pencil counter. The board skins that came with it follow.</summary>
public sealed partial class InfinitePencilLongtake : BundleLongtake, ICueNotiReceiver<InfinitePencilLongtake.Noti>
{
    const float MoveDuration = 17 / 12f, JumpHeight = 80, LingerSeconds = 5;

    [TemplateField, Plays(typeof(Seq))] CuePlayer _cue = null!;

    /// <summary>The mark, and the burst where it lands. Both go to the effect root, to be above the money bar.</summary>
    [TemplateField] Node _infiniteMover = null!, _infiniteGain = null!;

    [TemplateField] SkinAwardLongtake _skinAwardLongtake = null!;
    [Inject(RootIds.Effect)] RectNode _effectRoot;
    [Inject] DisplayValues _displayValues;
    [Inject] MoneyBar _moneyBar;

    IDisposable? _pencilShown;
    bool _hasLanded;

    public enum Noti { ShowPencilReadout, MarkJump, TurnInfinite, HidePencilReadout }

    enum Seq { Celebrate }

    protected override async Task CelebrateAsync(IAPReward reward, PanelFrame.DimHold dim)
    {
        _skinAwardLongtake.SceneObject.SetActive(false);
        _infiniteMover.SetParent(_effectRoot);
        _infiniteGain.SetParent(_effectRoot);
        try
        {
            await _cue.PlayAsync(Seq.Celebrate);
        }
        finally
        {
            if (!_hasLanded) _displayValues.LandInfinitePencil();
        }

        DestroyMark(LingerSeconds);
        await AwardSkinsThenCloseAsync(_skinAwardLongtake, reward.NonogramSkins, dim);
    }

    public void OnCueNoti(Noti noti)
    {
        switch (noti)
        {
            case Noti.ShowPencilReadout:
                _pencilShown ??= Hud.DeclareOn(this, MoneyReadouts.Pencil);
                break;
            case Noti.MarkJump:
                JumpMark();
                break;
            case Noti.TurnInfinite:
                _hasLanded = true;
                _displayValues.LandInfinitePencil();
                break;
            case Noti.HidePencilReadout:
                HidePencilReadout();
                break;
        }
    }

    protected override void OnDestroy()
    {
        HidePencilReadout();
        DestroyMark(afterSeconds: 0);
    }

    void JumpMark()
    {
        Node symbol = ((PencilWidget)_moneyBar.ReadoutOf(CurrencyType.Pencil).Widget).GetInfiniteSymbol();
        _infiniteMover.TweenJump(symbol.Position.AsVector2(), MoveDuration, symbol.VectorToWorld(new(0, JumpHeight, 0)).Y);
        _infiniteGain.Position = symbol.Position;
    }

    void HidePencilReadout()
    {
        _pencilShown?.Dispose();
        _pencilShown = null;
    }

    void DestroyMark(float afterSeconds)
    {
        Obj.Destroy(_infiniteMover.SceneObject, afterSeconds);
        Obj.Destroy(_infiniteGain.SceneObject, afterSeconds);
    }
}
