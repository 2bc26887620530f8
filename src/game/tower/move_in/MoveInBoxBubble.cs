using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.Text;

namespace Lanternloft.Tower;

/// <summary>Tells what is missing for the next cat, beside that cat's silhouette.</summary>
public sealed class MoveInBoxBubble : Component
{
    [TemplateField] LText _text = null!;

    [TemplateField] public CatThumbGraphic Thumb { get; private set; } = null!;

    public CatType? Cat { get; private set; }

    public void Show(TextForm message, CatType? cat)
    {
        Cat = cat;
        _text.SetText(message);
        Thumb.SetGOActive(cat is not null);
        if (cat is { } waiting) Thumb.Fill(waiting, CatThumbVariant.Hidden);
    }
}
