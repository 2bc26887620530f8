using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>One cat of the <see cref="GiftCatSelector"/>, or a question mark for one that has yet to move in.</summary>
public sealed class GiftCatCell : Component
{
    [TemplateField] Node _body = null!;
    [TemplateField] CatThumbGraphic _thumb = null!;
    [TemplateField] SceneObject _known = null!, _unknown = null!, _dimmed = null!, _selectionMark = null!;
    [TemplateField] TweenBhv _hop = null!;
    [TemplateField] ParticleSystem _hearts = null!;

    [TemplateField] public Clickable Click { get; private set; } = null!;

    public void Show(CatType? cat, bool isDim, bool isSelected)
    {
        SceneObject.Name = cat is null ? "Stranger" : $"For{cat}";
        _known.SetActive(cat is not null);
        _unknown.SetActive(cat is null);
        _dimmed.SetActive(isDim);
        _selectionMark.SetActive(isSelected);
        _hearts.SetGOActive(false);
        if (cat is { } known) _thumb.Fill(known);
    }

    public void SetHopping(bool isHopping) => _hop.Enabled = isHopping;

    /// <param name="pose">The shift to the right, and the scale.</param>
    public void Pose(Vector2 pose) => (_body.LocalPosition, _body.LocalScale) = (new(pose.X, 0, 0), new(pose.Y, pose.Y, 1));

    public void ShowLove()
    {
        CatFx.PlayLantern();
        _hearts.SetGOActive(true);
    }
}
