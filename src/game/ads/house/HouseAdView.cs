using Lanternloft.Content;
using Lanternloft.Text;
using Lanternloft.Tower;
using Lanternloft.UI;

namespace Lanternloft.Ads;

/// <summary>The screen of a house ad: a poster, the cat who speaks for it, and a countdown.</summary>
public sealed class HouseAdView : Component
{
    public const int Seconds = 5;

    const float FurnishDelay = 0.35f, FurnishSeconds = 1.6f, PieceSeconds = 0.3f;

    [TemplateField, Plays(typeof(Seq))] CuePlayer _cue = null!;
    [TemplateField] UIGraphic _ground = null!;
    [TemplateField] LText _headline = null!, _pitch = null!, _smallPrint = null!, _secondsLeft = null!;
    [TemplateField] UISwfPlayer _cat = null!;
    [TemplateField] RoomView _room = null!;
    [TemplateField] SceneObject _feature = null!;
    [TemplateField] UISpriteImage _icon = null!;
    [TemplateField] UIProgressBar _progress = null!;
    [TemplateField] OverlayExitKey _skip = null!;

    enum Seq { Enter, Exit }

    public void Fill(HouseAdDef ad, bool canSkip)
    {
        _ground.color = ad.Ground;
        _headline.SetText(ad.Headline);
        _pitch.SetText(ad.Pitch);
        _smallPrint.SetText(ad.SmallPrint);
        _cat.Show(ad.Cat);
        _skip.SceneObject.SetActive(canSkip);

        BoxDef? room = ad.ShowsRoom ? BoxDefCache.Get(ad.Cat) : null;
        _room.SceneObject.SetActive(room is not null);
        _feature.SetActive(room is null);
        if (room is not null) Furnish(room);
        else if (!ad.ShowsRoom) _icon.Sprite = ad.Icon;
    }

    /// <returns>Whether it was watched to its end.</returns>
    public async Task<bool> PlayAsync()
    {
        _cue.PlayAsync(Seq.Enter).Forget();
        int shown = 0;
        for (float elapsed = 0; elapsed < Seconds; elapsed += Clocks.Step)
        {
            if (_skip.WasPressed) return false;

            int left = Seconds - (int)elapsed;
            if (left != shown) _secondsLeft.SetTextVar(shown = left);
            _progress.Set(elapsed / Seconds);
            await Wait.Frame(Lifetime);
        }
        _progress.Set(1);
        return true;
    }

    public async Task LeaveAsync()
    {
        _cue.Stop();
        await _cue.PlayAsync(Seq.Exit);
    }

    // The room fills up piece by piece, as it will for the player. Its treasures stay a secret.
    void Furnish(BoxDef room)
    {
        _room.Show(room);
        _room.Furnish(new(uint.MaxValue), treasures: 0);
        _room.Window.LookAt(Vector2.Zero, room.Wall.Bounds.Size.X);
        foreach (var (i, piece) in _room.Interiors.Index())
        {
            float delay = FurnishDelay + FurnishSeconds * i / _room.Interiors.Count;
            piece.TweenScale(1, PieceSeconds).From(0).SetEase(Ease.OutBack).SetDelay(delay);
        }
    }
}
