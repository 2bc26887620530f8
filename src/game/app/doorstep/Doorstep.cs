using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.Nonogram;
using Lanternloft.State;
using Lanternloft.Text;
using Lanternloft.UI;
using Lanternloft.World;

namespace Lanternloft.App;

/// <summary>Where the player stands between two puzzles: a meadow, their counters, and the way to the next picture.</summary>
// TODO: drop this, with its art and texts, once the home has its tower.
public sealed partial class Doorstep : Component
{
    [TemplateField] Clickable _play = null!;
    [TemplateField] LText _playLabel = null!, _level = null!;
    [TemplateField] UISwfPlayer _cat = null!;

    [Inject] UserData? _player;
    [Inject] IMainTrackPlay _mainTrack;
    [Inject] PencilMode _pencilMode;
    [Inject] NonogramTollgate _tollgate;

    public static void Open(DiContainer home)
    {
        Template template = B.TemplateSync(Address.Doorstep) ?? throw Instantiator.Missing(Address.Doorstep);
        SceneObject doorstep = home.InstantiateTemplate(template, home.Resolve<UICanvas>().Content);
        doorstep.Node.SetFirst();
        home.Resolve<HomeVisibilityList>().Add(doorstep);
        home.RegisterDisposable(new Undo(() => doorstep.Destroy()));
        home.Resolve<Hud>().SetHomeUp(true);
    }

    protected override void OnAwake()
    {
        _play.OnClick += _ => _mainTrack?.Play();
    }

    protected override void OnEnable()
    {
        _cat.Show(CatType.Normal);
        // In the gallery there is no player.
        if (_player is null) return;

        NonogramGradedLv next = NonogramLevelHurdle.ResolvePlayLv(_player, _pencilMode.StandardTrack, AscensionGrade.None);
        _level.SetTextVar(next.Index.Val() + 1);
        _playLabel.SetText(TK(_tollgate.IsPaid(next) ? Lines.Doorstep.Button_Continue : Lines.Doorstep.Button_Play));
    }
}
