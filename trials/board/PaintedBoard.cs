using Lanternloft.GameRules;
using Lanternloft.Nonogram;
using Lanternloft.UI;

namespace Lanternloft.Trials;

/// <summary>
/// The first 20 x 20 board under a mouse that fills one more cell in every frame, and begins again when it is done.
/// </summary>
sealed class PaintedBoard : IDisposable
{
    const int FirstStopOfLargestSize = 3;

    readonly DrawingSession _session = new(new(1920, 1080), fillsPixels: false);
    readonly Queue<InputEvent> _moves = [];
    readonly RectNode _content = UICanvas.Raise().Content;

    public PaintedBoard() => Begin();

    public FirstBoardScreen Screen { get; private set; } = null!;

    public int FramesLeft => _moves.Count;

    public void RunFrame()
    {
        if (FramesLeft == 0)
        {
            Screen.SceneObject.DestroyNow();
            Begin();
        }
        _session.Host.Post(_moves.Dequeue());
        _session.RunFrame();
        Gpu.Gl.Finish();
    }

    public void Dispose() => _session.Dispose();

    void Begin()
    {
        Screen = FirstBoardScreen.Open(_content, new NonogramSnapshotStore(new GameSnapshotIO.Transient()));
        Screen.GoTo(FirstStopOfLargestSize);
        _session.RunFrame();

        LevelData level = Screen.Play!.Model.LevelData;
        for (int row = 0; row < level.Size; row++)
        {
            foreach (LaneSpan block in level.Blocks[Lane.H(row)])
            {
                for (int column = block.Begin; column < block.End; column++)
                    Plan(column == block.Begin ? InputKind.MouseDown : InputKind.MouseMove, (column, row));
                Plan(InputKind.MouseUp, (block.End - 1, row));
            }
        }
    }

    void Plan(InputKind move, Coord cell)
    {
        var field = Screen.SceneObject.GetDown<FirstBoardField>(Search.Any)!;
        Vector3 world = field.Node.ToWorld(new(field.Layout.CellArea(cell).Center, 0));
        _moves.Enqueue(new(move, _content.SceneObject.Get<Canvas>()!.Camera!.WorldToScreen(world)));
    }
}
