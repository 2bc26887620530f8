using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.Text;

namespace Lanternloft.Nonogram;

/// <summary>One picture being solved: its board as the store had it, its rules and its stars.</summary>
sealed class FirstBoardPlay
{
    readonly NonogramSnapshotStore _store;

    public FirstBoardPlay(NonogramSnapshotStore store, NonogramLevel level, bool easy)
    {
        _store = store;
        LevelData data = store.GetLevelData(level, easy);
        GameSnapshot saved = store.LoadOrCreateSnapshotInMemory(level.AsStandard(), data);
        Model = new(level.AsStandard(), data, new BoardModel(saved), new NonogramOptions { AutoLineX = true }, locks: default);
        Rules = new(Model);
        Mode = new(saved.Payload);
    }

    public GameModel Model { get; }

    public BoardRules Rules { get; }

    public NonogramModeModel_Standard Mode { get; }

    public string Name => LangPack.Text(TextKeys.NonogramLevelName(Model.Lv));

    /// <summary>
    /// The theme and the picture's place in it, such as "By the Pond 4/12". Venue pictures have only the place.
    /// </summary>
    public string Caption
    {
        get
        {
            NonogramLevel level = Model.Lv;
            string place = $"{level.Translate(out byte perTheme).Level.Val()}/{perTheme}";
            if (level.Track.IsVenue()) return place;

            return $"{LangPack.Text(TextKeys.NonogramThemeName(level.GetTrackTheme(out _)))} {place}";
        }
    }

    /// <summary>Keeps the board. A finished one is kept too, so that its picture is there when the player comes back.</summary>
    public void Save() =>
        _store.Save(Model.Lv, new(Model.BoardModel.GetCells(), Mode.Payload, attempt: null, Model.BoardModel.EssentialX));
}
