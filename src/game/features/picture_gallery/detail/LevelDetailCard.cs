using Lanternloft.Accounts;
using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Features;

public enum LevelDetailTagLook : byte { Normal, Hard, Unreleased }

static class LevelDetailTagLooks
{
    public static LevelDetailTagLook TagLook(this NonogramMainTrack track) =>
        track.IsNormal() ? LevelDetailTagLook.Normal : LevelDetailTagLook.Hard;
}

/// <summary>One level up close: its picture, or what there is of it, with its name, stars and best time.</summary>
public sealed class LevelDetailCard : Component
{
    const float BlocksStaySeconds = 0.9f;

    [TemplateField] StateMaster _look = null!, _title = null!, _indexTag = null!;
    [TemplateField] LText _nameText = null!, _index = null!, _bestTime = null!, _topBadgeLabel = null!;
    [TemplateField] GalleryFrameKick _frame = null!;
    [TemplateField] NonogramLevelGraphic _picture = null!, _progressPicture = null!;
    [TemplateField] AscensionCrown _crown = null!;
    [TemplateField] GalleryStarRow _stars = null!;
    [TemplateField] SceneObject _emptyGrid = null!, _record = null!, _spinner = null!, _timer = null!, _topBadge = null!;
    [TemplateField] Animator _curtain = null!;
    [TemplateField] TweenSeq[] _entrance = [];

    enum TitleLook : byte { Normal, Hard, InProgress, Hidden }

    public LevelDetailLook Shown { get; private set; }

    /// <param name="progress">The board in progress, if anything on it is filled.</param>
    public void Fill(GalleryLevelFacts facts, Texture? progress, AscensionRecord? record, TurnDir enter)
    {
        Shown = facts.DetailLook;
        _look.SetState((int)Shown);
        FillTitle(facts);

        if (facts.Completed)
        {
            _picture.SetLevel(facts.Level, facts.PreferEasy);
            _picture.DissolveBlocks(BlocksStaySeconds);
        }
        if (progress is not null) _progressPicture.SetTexture(progress);
        _progressPicture.SceneObject.SetActive(progress is not null);
        _emptyGrid.SetActive(progress is null);
        _curtain.PlayCurtainEnter(enter);

        _crown.Show(facts.Highest);
        _stars.Show(facts.Stars);
        FillRecord(record);
    }

    public void FillRecord(AscensionRecord? record)
    {
        (byte seconds, byte percentile) = record ?? default;
        _record.SetActive(Shown == LevelDetailLook.AscensionCleared && seconds > 0);
        _spinner.SetActive(false);
        _timer.SetActive(true);
        _bestTime.SetTextVar(seconds);
        _topBadge.SetActive(AscensionBestTimeStore.ShowsTopBadge(percentile));
        _topBadgeLabel.SetTextVar(percentile);
    }

    /// <summary>Only a level that was cleared on the climb has a record to fetch.</summary>
    public async Task ShowRecordAsync(Func<Task<AscensionRecord?>> fetch, CancellationToken token)
    {
        if (Shown != LevelDetailLook.AscensionCleared) return;

        _record.SetActive(true);
        _spinner.SetActive(true);
        _timer.SetActive(false);
        _topBadge.SetActive(false);

        AscensionRecord? record = await fetch();
        if (!token.IsCancellationRequested) FillRecord(record);
    }

    public void Turn(TurnDir dir)
    {
        foreach (TweenSeq entrance in _entrance) entrance.Enabled = false;
        _frame.Kick(dir);
    }

    void FillTitle(GalleryLevelFacts facts)
    {
        bool isHidden = Shown == LevelDetailLook.Hidden, isInProgress = Shown == LevelDetailLook.InProgress;
        NonogramMainTrack track = facts.Level.Track;
        TitleLook solved = track.IsNormal() ? TitleLook.Normal : TitleLook.Hard;
        _title.SetState((int)(isHidden ? TitleLook.Hidden : isInProgress ? TitleLook.InProgress : solved));
        _indexTag.SetState((int)(isHidden ? LevelDetailTagLook.Unreleased : track.TagLook()));
        _index.SetMarkup(NonogramGalleryFormat.LevelIndex(facts.Level));

        _nameText.Mask = isHidden ? TextMaskKind.Questionize : TextMaskKind.None;
        _nameText.SetText(isInProgress ? TK(Lines.NonogramGalleryPopup.Title_InProgress) : facts.Level.Name());
    }
}
