using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.Text;

namespace Lanternloft.Dialogues;

/// <summary>Which panel shows a scene, and how it is dressed.</summary>
public abstract record DialogForm(Address Address, int SortingOrder)
{
    public const int UsualSortingOrder = 20;

    /// <summary>A box with one speaker on the left and perhaps another on the right.</summary>
    public static SimpleForm Simple(
        DialogSpeaker c1, DialogSpeaker? c2 = null, DialogPlacement placement = default, int sortingOrder = UsualSortingOrder) =>
        new(c1, c2, placement, sortingOrder);

    public static SimpleForm Solo(
        ScenarioChannel side, DialogSpeaker speaker, DialogPlacement placement = default, int sortingOrder = UsualSortingOrder) =>
        side switch
        {
            ScenarioChannel.Left => new(speaker, null, placement, sortingOrder),
            ScenarioChannel.Right => new(null, speaker, placement, sortingOrder),
            _ => throw new ArgumentOutOfRangeException(nameof(side), side, "A speaker stands on the left or on the right."),
        };

    /// <summary>Bubbles under a ribbon, over whatever the camera shows.</summary>
    public static ZoomForm Zoom(TextForm title, CatColorScheme ribbonColor) => new(title, ribbonColor, Cat: null);

    /// <param name="catType">Only lends its colours.</param>
    public static ZoomForm Zoom(TextForm title, CatType catType) => Zoom(title, Tables.CatColorScheme[catType]);

    public static ZoomForm Zoom_FirstFloor() => Zoom(TK(Lines.Dialog.FirstFloor), CatType.Normal);

    /// <summary>The close-up of a cat, whose bubble stands above its head.</summary>
    public static ZoomForm Zoom_Cat(CatType catType) => Zoom(RoomTitle(catType), catType) with { Cat = catType };

    public static TextForm RoomTitle(CatType catType) => Form(TK(Lines.Dialog.RoomFormat)).Var_CatName(catType);

    public sealed record SimpleForm(DialogSpeaker? C1, DialogSpeaker? C2, DialogPlacement Placement, int SortingOrder)
        : DialogForm(Address.DialogSimple, SortingOrder)
    {
        /// <summary>The left speaker sits in the box and not on it, so that nothing above the box is hidden.</summary>
        public bool IsLow { get; init; }
    }

    public sealed record ZoomForm(TextForm Title, CatColorScheme RibbonColor, CatType? Cat)
        : DialogForm(Address.DialogZoom, UsualSortingOrder);
}
