using Lanternloft.World;

namespace Lanternloft.Tower;

/// <summary>The cats have found other seats whenever the tower comes back into sight.</summary>
public sealed partial class CatAnchorShuffler : Component
{
    [TemplateField] TowerActor _towerActor = null!;

    [Inject] CatAnchorShuffleFlag _flag;

    protected override void OnEnable()
    {
        if (!_flag) _towerActor.ShuffleAllCatAnchors();
    }
}
