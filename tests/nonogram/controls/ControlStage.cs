using Lanternloft.GameRules;
using Lanternloft.Nonogram;
using Lanternloft.Tests.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Tests.Nonogram;

/// <summary>An injected play area in a panel. Its 10 x 10 picture is the four lowest rows and the first column.</summary>
sealed class ControlStage : HomeStage, IBoardPlayListener
{
    public ControlStage(
        NonogramOptions options = default, NonogramControlType control = NonogramControlType.Touch,
        AscensionGrade grade = default)
    {
        Session.IsWatched = false;
        LevelData level = Boards.Level(10, cell => cell.Y < 4 || cell.X == 0);
        Context = new()
        {
            GameModel = new(new(default, grade), level, new BoardModel(level), options, locks: default),
            Input = new(options, locks: default, control),
            Touch = Root.Input.Touch,
            Timer = new(bankedSeconds: 0),
            ModeModel = new NonogramModeModel_Standard(payload: 0),
            Skin = new() { ColorChipset = Colors },
        };
        Context.Timer.Start();

        Area = Get<ActivityManager>().OpenTemplate(B.TemplateSync(AddressUtils.Of("NonogramPlayArea"))!, new(Context));
        Area.Get<ColorChipBindingCollection>()!.Apply(Colors);
        Context.Board = Area.Get<NonogramPlayfield>()!.Board;
        Context.Board.Initialize(Context.GameModel);
        Context.Board.EnableZoom(Context.Touch, options.PinchZoom);
        Context.Board.Follow(Context.Input);
        Context.Board.ClueHold.Hear(Context.Touch);
        Context.Play = new(Context.GameModel, Context.Board, this);
        Context.EventBus.OnStroke += Context.Play.Stroke;
        Controls.Bind(Context);
        Step(3);
    }

    public ColorChipset Colors { get; } = B.LoadSync<ColorChipset>(AddressUtils.Of("ColorChipset_SkyDay"))!;
    public NonogramContext Context { get; }
    public SceneObject Area { get; }
    public int Mistakes { get; private set; }

    public ControlProvider Controls => Area.Get<ControlProvider>()!;
    public CrossCursor Cursor => Context.Input.CrossCursor.Value;

    public string Row(int row) => Context.GameModel.Text(Lane.H(row));

    /// <summary>The screen point of a cell's middle, or of a place beside it.</summary>
    public Vector2 At(float x, float y)
    {
        Vector2 first = Context.BoardInput.ScreenOf((0, 0));
        return first + (Context.BoardInput.ScreenOf((1, 1)) - first) * new Vector2(x, y);
    }

    public Clickable Button(string name)
    {
        List<Clickable> all = [];
        Area.GetAllDown(all, Search.ActiveAndEnabled);
        return all.Single(button => button.Name == name);
    }

    public void Hold(Key key) => Send(new InputEvent(InputKind.KeyDown, Id: (int)key));

    public void LetGo(Key key) => Send(new InputEvent(InputKind.KeyUp, Id: (int)key));

    public void Finger(InputKind kind, Vector2 at, int finger = 1) => Send(new InputEvent(kind, at, finger));

    public void RightDrag(Vector2 from, Vector2 to)
    {
        Send(new InputEvent(InputKind.MouseDown, from, (int)MouseButton.Right));
        MoveMouse(to);
        Send(new InputEvent(InputKind.MouseUp, to, (int)MouseButton.Right));
    }

    public void OnFilled(Coord coord, FillState state) { }

    public void OnLaneCompleted(Lane lane) { }

    public void EndStroke() => Controls.Cancel();

    public void OnMistake(Coord coord, FillState strokeMode) => Mistakes++;

    public void OnStroked(Stroke stroke, byte ticks, bool tickCovered) =>
        Context.EventBus.AfterFillCellWithStroke?.Invoke(stroke, ticks, tickCovered);
}
