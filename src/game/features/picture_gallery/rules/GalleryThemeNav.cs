using Lanternloft.GameRules;

namespace Lanternloft.Features;

/// <summary>Finds places among the themes that the lobby lists, which may be only some.</summary>
public static class GalleryThemeNav
{
    /// <summary>The theme's place in the list, or the place that it would take there.</summary>
    public static int PlaceOf(IEnumerable<NonogramMainTrackTheme> order, NonogramMainTrackTheme theme) =>
        order.TakeWhile(listed => ThemeList.IndexOf(listed) < ThemeList.IndexOf(theme)).Count();

    /// <summary>The lobby's themes, and the shown one even if the filter hides it.</summary>
    /// <returns>The page of the shown theme.</returns>
    public static int Pages(
        IReadOnlyList<NonogramMainTrackTheme> lobbyOrder, NonogramMainTrackTheme shown, List<NonogramMainTrackTheme> pages)
    {
        pages.Clear();
        pages.AddRange(lobbyOrder);
        int place = PlaceOf(pages, shown);
        if (place == pages.Count || pages[place] != shown) pages.Insert(place, shown);
        return place;
    }

    /// <summary>How much of the viewport shows locked pages, when the list stands at that page and fraction.</summary>
    public static float LockedShare(IReadOnlyList<bool> locked, float pagePos)
    {
        if (locked.Count == 0) return 0;

        pagePos = Math.Clamp(pagePos, 0, locked.Count - 1);
        int page = (int)pagePos;
        float next = pagePos - page;
        return (locked[page] ? 1 - next : 0) + (next > 0 && locked[page + 1] ? next : 0);
    }
}
