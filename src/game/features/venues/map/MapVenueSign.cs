using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>The sign before a venue: its price while it is closed, then its rank, its furniture and its guests.</summary>
public sealed class MapVenueSign : Component
{
    [TemplateField] SceneObject _closed = null!, _card = null!, _noGuests = null!;
    [TemplateField] LText _price = null!, _rank = null!, _progress = null!;
    [TemplateField] UIProgressBar _fill = null!;
    [TemplateField] CatThumbGraphic[] _guests = [];
    [TemplateField] Clickable _go = null!;

    public Clickable Go => _go;

    public void Fill(VenueId id, LanternWorldModel world)
    {
        VenueModel model = world.Venue(id);
        _closed.SetActive(!model.IsOpen);
        _card.SetActive(model.IsOpen);
        _price.SetTextVar(id.Def().OpenPrice.Val);
        if (!model.IsOpen) return;

        (int placed, int count) = (model.Milestones, id.Def().InteriorCount);
        _rank.SetTextVar(model.Rank.Val());
        _progress.SetText(TextForm.Literal($"{placed}/{count}"));
        _fill.Set(count == 0 ? 1 : (float)placed / count);
        FillGuests(id, world);
    }

    void FillGuests(VenueId id, LanternWorldModel world)
    {
        int shown = 0;
        foreach (CatType cat in world.Out)
            if (shown < _guests.Length && world.IsOutAt(cat, id)) _guests[shown++].Fill(cat);

        for (int i = 0; i < _guests.Length; i++) _guests[i].SetGOActive(i < shown);
        _noGuests.SetActive(shown == 0);
    }
}
