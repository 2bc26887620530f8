using Lanternloft.Text;
using Lanternloft.UI;
using Line = Lanternloft.Lines.NonogramGalleryPopup;

namespace Lanternloft.Features;

public enum LevelDetailButtonIcon : byte { None, Ad, Play }

/// <summary>All that a play's button shows. When it changes from one level to the next, the button is nudged.</summary>
/// <param name="IsShort">The player lacks the rainbow pencils for it.</param>
public readonly record struct LevelDetailButtonFace(Line Label, LevelDetailButtonIcon Icon, bool IsShort = false)
{
    public static LevelDetailButtonFace Standard(GalleryPlay play, bool besideAscension) => play switch
    {
        { IsContinue: true } => new(Line.Button_Continue, LevelDetailButtonIcon.Play),
        { IsFresh: true } => new(Line.Button_Play, LevelDetailButtonIcon.Play),
        _ => new(besideAscension ? Line.Button_PlayNormal : Line.Replay_Button, AdMark(play)),
    };

    public static LevelDetailButtonFace Ascension(GalleryPlay play, bool isShort) => play.IsContinue
        ? new(Line.Button_Continue, LevelDetailButtonIcon.Play)
        : new(Line.Button_PlayAscension, AdMark(play), isShort);

    static LevelDetailButtonIcon AdMark(GalleryPlay play) => play.ShowsAd ? LevelDetailButtonIcon.Ad : LevelDetailButtonIcon.None;
}

public sealed class LevelDetailButton : Component
{
    [TemplateField] UIButtonGraphic _graphic = null!;
    [TemplateField] ButtonColorSet _affordableColors = null!, _shortColors = null!;
    [TemplateField] LText _label = null!;
    [TemplateField] StateMaster _icon = null!;

    [TemplateField] public Clickable Button { get; private set; } = null!;
    [TemplateField] public ClickFeedback Feedback { get; private set; } = null!;
    [TemplateField] public TweenSeq Entrance { get; private set; } = null!;

    public void Show(LevelDetailButtonFace face)
    {
        _graphic.ColorSet = face.IsShort ? _shortColors : _affordableColors;
        _label.SetText(TK(face.Label));
        _icon.SetState((int)face.Icon);
    }
}
