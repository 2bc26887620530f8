using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>One room of the mini tower, in its cat's colours. It is outlined while its row is lifted.</summary>
public sealed class RoomOrderMiniFloor : Component
{
    const float OutlinePad = 4;

    // The inside of a room, in world units, and how far above its lower edge the frame's origin lies.
    const float RoomWidth = 14, RoomHeight = 7.68f, FrameY = 4.206f;

    [TemplateField] UISolid _wall = null!, _floor = null!;
    [TemplateField] SceneObject _outline = null!;

    (CatType, bool)? _painted;

    public bool Outlined => _outline.ActiveSelf;

    public void Place(float bottom, float scale, RoomOrderMiniArt frame)
    {
        Rect!.SizeDelta = new Vector2(RoomWidth, RoomHeight) * scale;
        Rect.AnchoredPosition = new(0, bottom + (TowerGeometry.BoxHeight / 2 - FrameY) * scale);

        Vector2 origin = new(0, FrameY * scale), growth = new Vector2(2 * OutlinePad) / frame.Bounds.Size;
        frame.Draw(Node, origin, new(scale));
        frame.Draw(_outline.Node, origin - growth * frame.Bounds.Center, new Vector2(scale) + growth, Color.White);
    }

    public void Paint(CatType cat, bool isLifted)
    {
        if (_painted == (cat, isLifted)) return;

        _painted = (cat, isLifted);
        var colors = Tables.CatColorScheme[cat];
        (_wall.color, _floor.color) = (colors.InteriorWall.F32(), colors.InteriorFloor.F32());
        _outline.SetActive(isLifted);
    }
}
