using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Tower;

/// <summary>A room on a canvas, in the <see cref="WorldWindow"/> beside it.</summary>
public class RoomView : Component
{
    [TemplateField] BoxFactory _factory = null!;

    Node[] _interiors = [], _treasures = [];

    public WorldWindow Window => field ??= SceneObject.Get<WorldWindow>()!;

    public BoxDef Def { get; private set; } = null!;

    public SceneObject? Box { get; private set; }

    public IReadOnlyList<Node> Interiors => _interiors;

    /// <summary>It is fully furnished to begin with.</summary>
    public virtual void Show(BoxDef def)
    {
        Box?.DestroyNow();
        Def = def;
        Box = _factory.InstantiateInactive(def, Window.World, out _interiors, out _treasures, out _);
        Box.SetActive(true);
        Furnish(new(uint.MaxValue), TreasureIndexUtils.Count);
    }

    public void Furnish(InteriorMask pieces, int treasures) => BoxFactory.Furnish(_interiors, _treasures, pieces, treasures);
}
