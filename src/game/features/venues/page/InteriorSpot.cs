using Lanternloft.GameRules;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>A place in a venue for one piece of furniture, in any of its three designs.</summary>
public sealed class InteriorSpot : Component
{
    [TemplateField] TextForm _title;
    [TemplateField] SceneObject _empty = null!;

    /// <summary>A faint picture of the first design, so that an empty room shows what it could be.</summary>
    [TemplateField] UIIcon _sketch = null!;

    [TemplateField] DesignArt[] _designs = [];
    [TemplateField] Clickable _clickable = null!;
    [TemplateField, Plays(typeof(Seq))] CuePlayer _cue = null!;

    enum Seq { Placed }

    public event Action? OnTap;

    public TextForm Title => _title;

    public VenueDesign? Shown { get; private set; }

    /// <summary>What is shown is only tried out, and has not been placed.</summary>
    public bool Previews { get; private set; }

    public DesignArt Design(VenueDesign design) => _designs[design.Val()];

    public void Show(VenueDesign? design) => Draw(design, previews: false);

    public void Preview(VenueDesign design) => Draw(design, previews: true);

    /// <summary>Shows the design with a bounce and a puff of dust.</summary>
    public void Place(VenueDesign design)
    {
        Show(design);
        _cue.PlayAsync(Seq.Placed).Forget();
    }

    protected override void OnAwake() => _clickable.OnClick += _ => OnTap?.Invoke();

    void Draw(VenueDesign? design, bool previews)
    {
        (Shown, Previews) = (design, previews);
        _empty.SetActive(design is null);
        _sketch.Sprite = _designs[0].Art.Sprite;
        _sketch.SetGOActive(design is null);
        for (int i = 0; i < _designs.Length; i++) _designs[i].Art.SetGOActive(i == design?.Val());
    }

    public sealed class DesignArt
    {
        [TemplateField] public UIIcon Art = null!;
        [TemplateField] public TextForm Name, Line;
    }
}
