using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.Popups;
using Lanternloft.State;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Nonogram;

/// <summary>Shows how far a venue's large picture has come, and starts it whole or by a quarter.</summary>
public sealed partial class VenuePlayStepPopup : Component
{
    [TemplateField] NonogramLevelGraphic _board = null!;
    [TemplateField] Clickable _whole = null!;
    [TemplateField] LText _wholeProgress = null!;
    [TemplateField] QuadrantButton[] _quadrants = [];

    [Inject] VenuePlayStepArgs _args;
    [Inject] UserData _userData;
    [Inject] NonogramSnapshotStore _snapshots;
    [Inject] NonogramInception _inception;

    bool _busy;

    public static TextForm FormatProgress(BoardProgress progress) =>
        Form(TK(Lines.NonogramVenue.Progress_Format)).Var(progress.Percent);

    protected override void OnAwake()
    {
        LevelData level = _snapshots.GetLevelData(_args.Lv, _userData.NonogramProgress.PreferEasy(_args.Lv));
        GameSnapshot saved = _snapshots.LoadOrCreateSnapshotInMemory(_args.Lv, level);
        ShowPicture(level, saved);
        _wholeProgress.SetText(FormatProgress(BoardProgress.Of(saved, level)));
        _whole.OnClick += _ => TryStart(quadrant: null);
        foreach (QuadrantButton quadrant in _quadrants)
        {
            var progress = BoardProgress.Of(saved, level, quadrant.Of);
            quadrant.Progress.SetText(FormatProgress(progress));
            quadrant.Button.SetInteractable(!progress.IsDone);
            quadrant.Button.OnClick += _ => TryStart(quadrant.Of);
        }
    }

    void ShowPicture(LevelData level, GameSnapshot saved)
    {
        var cells = new Color32[level.Size * level.Size];
        BoardProgressPicture.Paint(level, saved, cells);
        Texture picture = BoardProgressPicture.Texture(level.Size, cells);
        TextureUtils.BuryTogether(this, picture);
        _board.SetTexture(picture);
    }

    void TryStart(Quadrant? quadrant)
    {
        if (!_busy) StartAsync(quadrant).Forget();
    }

    async Task StartAsync(Quadrant? quadrant)
    {
        _busy = true;
        try
        {
            var opts = new NonogramInceptionOpts(NonogramEntry.Venue, NonogramPlayCostType.None, Quadrant: quadrant);
            var result = await _inception.StartAsync(_args.Lv, opts, onVeiled: () => _args.Over.ExitUnlessLeft(silent: true));
            if (result == NonogramInceptionResult.Success) SceneObject.ExitUnlessLeft(silent: true);
        }
        finally
        {
            _busy = false;
        }
    }

    public sealed class QuadrantButton
    {
        [TemplateField] public Quadrant Of;
        [TemplateField] public Clickable Button = null!;
        [TemplateField] public LText Progress = null!;
    }
}
