using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>A level's three stars, of which those not earned are empty slots.</summary>
public sealed class GalleryStarRow : Component
{
    [TemplateField] UIImageBase[] _stars = [];
    [TemplateField] Sprite _earned = null!, _empty = null!;

    public void Show(int earned)
    {
        for (int i = 0; i < _stars.Length; i++) _stars[i].Sprite = i < earned ? _earned : _empty;
    }
}

static class GalleryCrown
{
    /// <summary>Without a grade there is no crown at all.</summary>
    public static void Show(this AscensionCrown crown, AscensionGrade highest)
    {
        crown.SceneObject.SetActive(highest.IsActive());
        if (highest.IsActive()) crown.FillContent(highest, holdTop: false);
    }
}
