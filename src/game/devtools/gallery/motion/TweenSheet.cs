using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Devtools;

/// <summary>Plays every tween definition and then every sequence, a gridful at a time.</summary>
public sealed class TweenSheet : Component
{
    const int CardsPerLeaf = 24;

    static readonly Enum[][] _leaves = [.. LeavesOf<TweenDef>(), .. LeavesOf<TweenSeqDef>()];

    [TemplateField] TweenCard _card = null!;
    [TemplateField] Node _grid = null!;
    [TemplateField] LText _title = null!;
    [TemplateField] Clickable _previous = null!, _next = null!;

    int _leaf;

    protected override void OnAwake()
    {
        _previous.OnClick += _ => Show(_leaf - 1);
        _next.OnClick += _ => Show(_leaf + 1);
        Show(0);
    }

    static IEnumerable<Enum[]> LeavesOf<T>() where T : struct, Enum =>
        Enum.GetValues<T>().Where(value => !value.Equals(default(T))).Cast<Enum>().Chunk(CardsPerLeaf);

    void Show(int leaf)
    {
        _leaf = Numeric.ModPositive(leaf, _leaves.Length);
        _title.SetLiteral($"{(_leaves[_leaf][0] is TweenDef ? "Definitions" : "Sequences")}, {_leaf + 1} of {_leaves.Length}");

        foreach (Node old in _grid) old.SceneObject.DestroyNow();
        foreach (Enum motion in _leaves[_leaf])
        {
            SceneObject card = Obj.Instantiate(_card.SceneObject, _grid);
            card.SetActive(true);
            card.Get<TweenCard>()!.Play(motion);
        }
    }
}
