using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>One line of a wish list. A piece that is there has its name struck through, and a tick.</summary>
public sealed class MissionRequirementCell : Component, IClickableClickHandler
{
    const float Overhang = 6, OverlaySeconds = 0.4f;
    const float FirstStrikeDelay = 0.2f, StrikeSeconds = 0.3f, SecondsALine = 0.4f;

    [TemplateField] LText _nameText = null!;
    [TemplateField] BoxStuffThumbnail _stuffThumbnail = null!;
    [TemplateField] CatColorFill _catColorFill = null!;
    [TemplateField] SceneObject _checkmark = null!;
    [TemplateField] CanvasGroup _completeOverlay = null!;
    [TemplateField] SfxDef? _sfxTick;

    /// <summary>An inactive line, to be copied.</summary>
    [TemplateField] SceneObject _strikethrough = null!;

    InteriorKey _interiorKey;
    bool _awaitsStrike;

    public event Action<Node, InteriorKey>? Clicked;

    public void FillContent(InteriorKey key, bool fulfilled)
    {
        (_interiorKey, _awaitsStrike) = (key, fulfilled);
        _nameText.SetText(key.Name());
        _stuffThumbnail.FillContent(key);
        _catColorFill.Fill(key.CatType);
        _checkmark.SetActive(fulfilled);
        _completeOverlay.SetGOActive(fulfilled);
    }

    public async Task PlayCompleteAsync(CancellationToken hidden)
    {
        _completeOverlay.SetGOActive(true);
        _completeOverlay.TweenFade(1, OverlaySeconds).From(0);

        float delay = FirstStrikeDelay;
        foreach (RectF line in GetLineRects(_nameText))
        {
            SpawnStrikethrough(line).TweenScaleX(1, StrikeSeconds).From(0).SetDelay(delay);
            delay += SecondsALine;
        }
        await Wait.Seconds(delay - StrikeSeconds, hidden);

        _checkmark.SetActive(true);
        TweenDef.Milestone_Check_ScaleXY.CreateTween(_checkmark.Node);
        SfxPlayer.Play(_sfxTick);
    }

    void IClickableClickHandler.OnClick(Clickable clickable, UIPointerData pointer) => Clicked?.Invoke(Node, _interiorKey);

    // Only a label that is shown knows where its lines are.
    protected override void OnLateUpdate()
    {
        if (!_awaitsStrike.ToFalse()) return;

        foreach (RectF line in GetLineRects(_nameText)) SpawnStrikethrough(line);
    }

    protected override void OnDisable()
    {
        _nameText.Node.DestroyAllChildren();
        TweenManager.KillTweens(_completeOverlay, complete: true);
    }

    static List<RectF> GetLineRects(LText label)
    {
        label.ForceUpdateGeometry();
        ReadOnlySpan<TextLine> lines = label.TextGen.Lines;
        ReadOnlySpan<TextChar> letters = label.TextGen.Chars;
        List<RectF> rects = [];
        for (int i = 0; i < lines.Length && lines[i].FirstChar < letters.Length; i++)
        {
            int end = i + 1 < lines.Length ? lines[i + 1].FirstChar : letters.Length;
            TextChar first = letters[lines[i].FirstChar], last = letters[end - 1];
            var corner = new Vector2(first.Cursor.X, lines[i].Top - lines[i].Height);
            var size = new Vector2(last.Cursor.X + last.Width - first.Cursor.X, lines[i].Height);
            rects.Add(label.ToDrawn(i, new RectF(corner * label.unitsPerPixel, size * label.unitsPerPixel)));
        }
        return rects;
    }

    RectNode SpawnStrikethrough(RectF line)
    {
        RectNode strike = _strikethrough.Clone(_nameText.Node).Rect!;
        strike.SetSizeDeltaX(line.Width + 2 * Overhang);
        strike.SetLPosXY(new(line.X - Overhang, line.Center.Y));
        strike.SetGOActive(true);
        return strike;
    }
}
