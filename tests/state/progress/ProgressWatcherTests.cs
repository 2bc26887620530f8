using Lanternloft.GameRules;
using Lanternloft.State;
using static Lanternloft.GameRules.CatType;
using static Lanternloft.State.OtherlandEntranceStage;

namespace Lanternloft.Tests.State;

[Collection(typeof(SharedState))]
public class ProgressWatcherTests
{
    readonly UserData _data = UserData.Newb(new GameDate(1500));
    readonly TransactionNotifier _notifier = new();
    readonly UserState _user;
    readonly TransactorImpl _transactor;

    public ProgressWatcherTests()
    {
        _user = new(_data, new(new TransientPref(), _data.PlayId));
        _transactor = new(_user, _notifier, new());
    }

    [Fact]
    public void A_cat_can_move_in_once_the_missions_are_done_and_the_gold_is_there()
    {
        List<bool> seen = [];
        NewCatSentinel().Possible.Subscribe(seen.Add);

        CompleteMissions(Normal, 3);
        Assert.Equal([false, true], seen);   // the second cat is free

        _transactor.ExecuteCatMovein(Rock);
        CompleteMissions(Rock, 2);
        Book(new GoldPlusCommand(new(4)));
        Assert.Equal([false, true, false], seen);

        Book(new GoldPlusCommand(Gold.One));
        _transactor.ExecuteCatMovein(Shark);
        Assert.Equal([false, true, false, true], seen);

        _transactor.ExecuteWalletMoneyMinus(Gold.One);
        Assert.False(seen[^1]);
    }

    [Fact]
    public void The_new_cats_badge_follows_until_its_subscription_ends()
    {
        using var frames = new Frames();
        var badge = new SceneObject("Badge");
        using (NewCatSentinel().Subscribe(badge))
        {
            Assert.False(badge.ActiveSelf);
            CompleteMissions(Normal, 3);
        }

        _transactor.ExecuteCatMovein(Rock);
        Assert.True(badge.ActiveSelf);
    }

    [Fact]
    public void A_switcher_shows_its_target_only_while_it_is_enabled_itself()
    {
        var scheme = new InstallScheme();
        scheme.Bind(NewCatSentinel());
        using var bench = new Workbench();
        SceneObject button = bench.Spawn(
            """<node><NewCatAffordableSwitcher target="Badge"/><node name="Badge"/></node>""", active: false);
        scheme.Build(null, out _).InjectSceneObject(button);
        var switcher = button.Get<NewCatAffordableSwitcher>()!;
        SceneObject badge = button.Node.FindChild("Badge")!.SceneObject;

        button.SetActive(true);
        Assert.False(badge.ActiveSelf);

        switcher.Enabled = false;
        CompleteMissions(Normal, 3);
        Assert.False(badge.ActiveSelf);

        switcher.Enabled = true;
        Assert.True(badge.ActiveSelf);

        _transactor.ExecuteCatMovein(Rock);
        Assert.False(badge.ActiveSelf);
    }

    [Fact]
    public void New_skins_get_a_badge_while_the_sentinel_lives()
    {
        using (new NewSkinMarkSentinel(_user.Pref, _notifier))
            Book(new NonogramSkinAddCommand(NonogramSkinKey.Catlantis));
        Book(new TowerSkinAddCommand(TowerSkinKey.Night));

        Assert.True(_user.Pref.NonogramSkinNotiBadgeState.TryOff(NonogramSkinKey.Catlantis));
        Assert.False(_user.Pref.TowerSkinNotiBadgeState.Any());
    }

    [Fact]
    public void The_entrance_announces_each_stage_once_and_is_remembered()
    {
        OtherlandEntranceStageManager entrance = Entrance();
        List<OtherlandEntranceStage> announced = [];
        entrance.OnCanAdvance += announced.Add;

        MoveIn(Rock, Nerd);
        CompleteMissions(Rock, 2);
        Assert.Empty(announced);
        CompleteMissions(Nerd, 3);
        Assert.Equal([Hiding], announced);

        entrance.TransactEntranceStageToObstructing();
        MoveIn(Boss, Tropical, Shark);
        Assert.False(entrance.CanAdvanceAny);
        MoveIn(Unicorn, Detective);
        Assert.Equal([Hiding, Obstructing], announced);
        Assert.True(Entrance().CanAdvance(Obstructing));

        entrance.TransactEntranceStageToOpen();
        _user.Pref.OtherlandEntranceStage.Value = Hiding;   // as on another device
        Assert.Equal(Open, Entrance().Stage);
    }

    [Fact]
    public void An_entrance_that_only_the_preference_calls_open_must_be_cleared_again()
    {
        MoveIn(Rock, Nerd, Boss, Tropical, Unicorn, Detective);
        _user.Pref.OtherlandEntranceStage.Value = Open;

        Assert.Equal(Obstructing, Entrance().Stage);
        Assert.True(Entrance().CanAdvanceAny);
    }

    [Fact]
    public void A_suppressed_badge_keeps_its_news_for_later()
    {
        OtherlandEntranceStageManager entrance = Entrance();
        var badge = new OtherlandEntranceNewMark(_data, entrance, _notifier);
        badge.Suppress();
        MoveIn(Nerd);
        CompleteMissions(Nerd, 4);
        Assert.False(badge);

        badge.Unsuppress();
        Assert.True(badge);

        entrance.TransactEntranceStageToOpen();
        badge.Unset();
        _transactor.ExecuteCatRelationshipToMax(Nerd);
        Assert.True(badge);
    }

    NewCatProgressibleSentinel NewCatSentinel() => new(new(Tables.Instance, _data), _notifier, _data.Wallet);

    OtherlandEntranceStageManager Entrance() => new(_user, _transactor, _notifier);

    void MoveIn(params CatType[] cats) => Array.ForEach(cats, cat => _transactor.ExecuteCatMovein(cat));

    void CompleteMissions(CatType cat, int count)
    {
        foreach (MissionInfo mission in Tables.Mission.Where(cat)[..count])
        {
            _transactor.ExecuteMissionStart(mission.Key);
            _transactor.ExecuteMissionComplete(mission.Key, out _);
        }
    }

    void Book(Command command)
    {
        _transactor.Begin(TransactionType.ChoreComplete);
        _transactor.AddCommand(command);
        _transactor.End();
    }
}
