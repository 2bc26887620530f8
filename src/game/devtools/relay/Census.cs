using Lanternloft.Features;
using Lanternloft.UI;

namespace Lanternloft.Devtools;

/// <summary>Which panels are up, and whether the game takes input. The test hub gets the fields as JSON.</summary>
public sealed class Census
{
    public string screen = "";

    /// <summary>Why the game is not idle; empty when it is.</summary>
    public string busy = "";

    /// <summary>From the bottom up, full screens first.</summary>
    public Row[] panels = [];

    public enum Screen : byte { None, Title, Home }

    public enum Phase : byte { Opening, Open, Leaving }

    public Screen On { get; private init; }

    public bool Idle => busy == "";

    public Row? Top => panels.LastOrDefault();

    internal static PopupStack? Popups => SceneContextRegistry.TryResolve<PopupStack>();

    internal static ActivityManager? Activities => SceneContextRegistry.TryResolve<ActivityManager>();

    public static Census Take()
    {
        Screen on =
            Popups is not null ? Screen.Home : Scenes.Find<TitleUI>() is not null ? Screen.Title : Screen.None;
        Row[] rows = [.. RowsOf(Activities, "activity"), .. RowsOf(Popups, "popup")];
        return new() { screen = Lower(on), busy = Busy(on, rows), panels = rows, On = on };
    }

    /// <summary>The topmost panel of that name.</summary>
    public Row? Find(string name) => panels.LastOrDefault(row => row.name == name);

    internal static string Lower<T>(T value) where T : struct, Enum => value.ToString().ToLowerInvariant();

    static IEnumerable<Row> RowsOf(PanelHost? host, string kind) =>
        host?.Frames.Where(frame => frame.IsAlive()).Select(frame => new Row(kind, frame)) ?? [];

    static string Busy(Screen on, Row[] rows)
    {
        if (on != Screen.Home) return $"no home — the screen is {Lower(on)}";
        if (rows.FirstOrDefault(row => row.Is != Phase.Open) is { } moving)
            return $"{(moving.name == "" ? "a panel" : moving.name)} {moving.phase}";

        return GameTouch.Find() switch
        {
            null => "the game's input is not up",
            { Active: false } => "input locked — a TouchLock is held (a veil, a spinner, a panel rising)",
            _ => "",
        };
    }

    /// <summary>One panel, or the frame of one that is still loading, which has no name yet.</summary>
    public sealed class Row
    {
        public string host, name = "", phase;

        /// <summary>Unique among what is there; 0 without a panel.</summary>
        public long id;

        internal Row(string host, PanelFrame frame)
        {
            Panel = frame.IsEmpty ? null : frame.Panel.SceneObject;
            Is = frame.IsExiting ? Phase.Leaving
                : frame.SceneObject.ActiveSelf && Panel is { ActiveSelf: true } ? Phase.Open
                : Phase.Opening;
            (this.host, phase) = (host, Lower(Is));
            if (Panel is not null) (name, id) = (Panel.Name, (uint)Panel.InstanceId);
        }

        public SceneObject? Panel { get; }

        public Phase Is { get; }
    }
}
