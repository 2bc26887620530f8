using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Devtools;

/// <summary>Copies a cell for every cat. A tap on any turns all to the next pose, or the next kind of thumbnail.</summary>
public sealed class CatParade : Component
{
    static readonly CatPoseType[] _poses = Enum.GetValues<CatPoseType>();
    static readonly CatThumbVariant[] _variants = Enum.GetValues<CatThumbVariant>();

    [TemplateField] SceneObject _cell = null!;

    readonly List<SceneObject> _cells = [];
    int _turn;

    protected override void OnStart()
    {
        foreach (CatType cat in CatUtils.All)
        {
            SceneObject cell = _cell.Clone(Node);
            cell.Name = cat.Str();
            cell.GetDown<LText>(Search.Any)!.SetLiteral(cat.Str());
            cell.Get<Clickable>()!.OnClick += Turn;
            cell.SetActive(true);
            _cells.Add(cell);
        }
        Show();
    }

    void Turn(Clickable tapped)
    {
        _turn++;
        CatFx.PlayLantern();
        Show();
    }

    void Show()
    {
        CatPoseType pose = _poses[_turn % _poses.Length];
        foreach (var (cat, cell) in CatUtils.All.Zip(_cells))
        {
            cell.GetDown<CatThumbGraphic>(Search.Any)?.Fill(cat, _variants[_turn % _variants.Length]);
            if (cell.GetDown<CatFigure>(Search.Any) is not { } figure) continue;

            figure.Show(cat, pose);
            var (scale, shift) = pose switch { CatPoseType.Sit => (52, -14), CatPoseType.Bread => (46, 10), _ => (34, 8) };
            figure.Node.SetScaleXY(scale);
            figure.Node.SetLPosX(shift);
        }
    }
}
