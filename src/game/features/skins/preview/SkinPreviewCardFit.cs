using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>Makes the preview's card as large as this rectangle's margins allow, in the shape of its content.</summary>
public sealed class SkinPreviewCardFit : Component
{
    [TemplateField] RectNode _card = null!, _content = null!, _belowCard = null!;
    [TemplateField] RectNode[] _besideCard = [];
    [TemplateField] float _belowGap = 50, _top = 140, _bottom = 40, _buttonBand = 200;

    /// <summary>The margin at each side, without and with something beside the card.</summary>
    [TemplateField] float _side = 40, _besideSide = 120;

    IContentAspect? _shown;

    public void Show(IContentAspect content)
    {
        _shown = content;
        Fit();
    }

    protected override void OnEnable() => Fit();

    protected override void OnRectResized()
    {
        if (IsActive) Fit();
    }

    static void MoveToY(RectNode rect, float y) => rect.AnchoredPosition = rect.AnchoredPosition with { Y = y };

    void Fit()
    {
        if (_shown?.ContentAspect is not (> 0 and var aspect)) return;

        float side = _besideCard.Any(holder => holder.Any(child => child.SceneObject.ActiveSelf)) ? _besideSide : _side;
        Vector2 chrome = Chrome(), room = Rect!.LocalRect.Size - chrome - new Vector2(2 * side, _bottom + _buttonBand + _top);
        float height = MathF.Min(room.Y, room.X / aspect), centreY = (_bottom + _buttonBand - _top) / 2;
        if (height <= 0) return;

        (_card.SizeDelta, _card.AnchoredPosition) = (chrome + new Vector2(aspect * height, height), new(0, centreY));
        foreach (RectNode holder in _besideCard) MoveToY(holder, centreY);
        MoveToY(_belowCard, centreY - _card.SizeDelta.Y / 2 - _belowGap);
    }

    /// <summary>What the card adds around its content.</summary>
    Vector2 Chrome()
    {
        Vector2 chrome = Vector2.Zero;
        for (RectNode? at = _content; at != _card; at = at.Parent as RectNode)
        {
            if (at is null)
                throw new InvalidOperationException(
                    $"The content isn't under the card - content={_content.Name}, card={_card.Name}");
            chrome -= at.SizeDelta;
        }

        return chrome;
    }
}
