using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Devtools;

/// <summary>The solved pictures of one theme with their names, read as the game reads them.</summary>
sealed class PictureSheet : Component
{
    const float Gap = 24;
    const float NameHeight = 56;

    [TemplateField] LText _title = null!, _source = null!;
    [TemplateField] RectNode _grid = null!;
    [TemplateField] Template _card = null!;

    public void Show(string source, NonogramTrackTheme theme, bool easy)
    {
        _source.SetLiteral(source);
        _title.SetText(theme.Track.IsVenue() ? TextForm.Literal($"{(VenueId)theme.Theme}") : TextKeys.NonogramThemeName(theme));

        int count = theme.Track.LevelPerTheme();
        int columns = count <= 8 ? 2 : count <= 14 ? 3 : 4, rows = (count + columns - 1) / columns;
        Vector2 room = _grid.LocalRect.Size / new Vector2(columns, rows);
        float side = MathF.Min(room.X, room.Y - NameHeight);
        var step = new Vector2(room.X, side + NameHeight);

        for (int place = 0; place < count; place++)
        {
            var level = new NonogramLevel(theme.Track, theme.Theme.FirstLevelIndex(theme.Track).Offset(place));
            var (row, column) = Math.DivRem(place, columns);
            RectNode card = MakeCard(level, easy);
            card.SizeDelta = step - new Vector2(Gap);
            card.AnchoredPosition = step * new Vector2(column - (columns - 1) / 2f, (rows - 1) / 2f - row);
        }
    }

    RectNode MakeCard(NonogramLevel level, bool easy)
    {
        SceneObject card = Obj.Instantiate(_card, _grid);
        Texture picture = NonogramTexture.Load(level, easy);
        card.GetDown<UISpriteImage>(Search.Any)!.Sprite = new Sprite(picture);
        card.GetDown<LText>(Search.Any)!.SetText(TextKeys.NonogramLevelName(level));
        return card.Rect!;
    }
}
