/*
 * Drives a transactor through a Booking fixture and checks the life of a transaction: its commands
 * are checked together, applied in order, announced one by one and then announced as a whole. Most
 * tests book commands through T, then compare the wallet, the save flag and the log with the
 * commands and transactions the fixture has heard. Expected sums start from the fixture's 1000
 * gold and no gems. The later tests turn to subscriptions and to the set of command records.
 */
using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Tests.State;

/// <summary>
/// xUnit runs the tests of one collection one after another, so this class does not overlap with
/// others in the same collection.
/// </summary>
[Collection(typeof(SharedState))]
public sealed class TransactorTests : IDisposable
{
    const TransactionType Any = TransactionType.DebugMoneyPlus;

    static readonly GoldPlusCommand _gold = new(new Gold(5));
    static readonly GemPlusCommand _gem = new(new Gem(2));
    /// <summary>
    /// Must stay above _badTargets: static fields are initialised in textual order, and the photo
    /// entries there read this one.
    /// </summary>
    static readonly TreasureKey _treasure = new(CatType.Normal, TreasureIndex.First);

    /// <summary>
    /// Names each case and gives the commands that must be refused. Casts such as
    /// (MissionSubIndex)5 count from zero, hence the sixth mission. Adding the Rock cat is fine
    /// once, so that pair is refused only if the check of the second command takes the first into
    /// account.
    /// </summary>
    static readonly Dictionary<string, Command[]> _badTargets = new()
    {
        ["furniture for an absent cat"] = [new InteriorAddCommand(new InteriorKey(CatType.Rock, 0))],
        ["furniture that does not exist"] = [new InteriorAddCommand(new InteriorKey(CatType.Normal, (InteriorIndex)40))],
        ["a cat that is here"] = [new CatAddCommand(CatType.Normal, default)],
        ["one cat twice"] = [new CatAddCommand(CatType.Rock, default), new CatAddCommand(CatType.Rock, default)],
        ["an unknown cat"] = [new CatAddCommand((CatType)36, default)],
        ["a floor above the roof"] = [new CatMoveCommand(CatType.Normal, 1)],
        ["a sixth mission"] = [new MissionCompleteCommand(new MissionKey(CatType.Normal, (MissionSubIndex)5))],
        ["a mission of an absent cat"] = [new MissionStartCommand(MissionKey.First(CatType.Rock))],
        ["a piece without a photo"] = [new TreasureProgressAddCommand(_treasure)],
        ["one photo twice"] = [new TreasureProgressStartCommand(_treasure), new TreasureProgressStartCommand(_treasure)],
        ["a medal for an absent cat"] = [new FriendMedalSetCommand(CatType.Rock)],
        ["a match that the gift lacks"] = [new GiftMatchUncoverCommand(0, MatchIndex: 4)],
        ["a sixth referee"] = [.. Enumerable.Range(1, 6).Select(id => new ReferralAddRefereeCommand((PlayId)id))],
        ["a fourth star"] = [new NonogramMainLevelCompleteCommand(NonogramMainTrack.Normal.Level(0), StarCount: 4)],
        ["a level past the track"] =
            [new NonogramMainLevelCompleteCommand(NonogramMainTrack.Normal.Level((NonogramLevelIndex)2352), 3)],
        ["a seventh lane"] = [new NonogramAscensionAdvanceCommand((AscensionLane)6)],
        ["an unknown achievement"] = [new AchievementUpdateStageCommand((AchievementKey)200, AchievementStage.Stage1)],
        ["a fifth week"] = [new OrgelLevelCompleteCommand(new OrgelKey(3, 5), OrgelLevel.First)],
    };

    /// <summary>
    /// xUnit creates a new instance of the class for each test, so no booking carries over to the
    /// next one.
    /// </summary>
    readonly Booking _b = new();

    /// <summary>
    /// Passes on only the names, which xUnit can serialise and list as separate cases; the test
    /// looks up the commands by name.
    /// </summary>
    public static TheoryData<string> BadTargets => [.. _badTargets.Keys];

    ITransactor T => _b.T;

    public void Dispose() => _b.Dispose();

    [Fact]
    public void Subscribers_hear_of_each_command_and_then_of_the_whole_after_all_is_applied_and_while_it_is_open()
    {
        List<string> heard = [];
        T.Notifier.SubscribeTransaction(this, Any, () => Hear("whole"));
        T.Notifier.SubscribeCommand(this, CommandType.GemPlus, () => Hear("gem"));
        T.Notifier.SubscribeCommand(this, CommandType.GoldPlus, command => Hear($"gold {command.Int1}"));

        T.Execute(Any, _gold, _gem, new GoldPlusCommand(new Gold(7)));

        // 1000 + 5 + 7 = 1012 stands in the very first entry, so the last command was applied
        // before the first was announced.
        Assert.Equal(["gold 5: 1012 True", "gem: 1012 True", "gold 7: 1012 True", "whole: 1012 True"], heard);
        Assert.True(_b.SaveFlag.IsDirty);
        Assert.False(T.IsRunning);

        void Hear(string what) => heard.Add($"{what}: {_b.Data.Wallet.Gold} {T.IsRunning}");
    }

    [Fact]
    public void A_second_transaction_is_refused_in_each_builders_own_way_and_the_first_goes_on()
    {
        T.BeginWith(Any, _gold, new GoldPlusCommand(Gold.One));

        Assert.False(T.ExecuteAdRewardPencil(Pencil.One));
        _b.Log.AssertOnly("The last transaction is not finished yet: DebugMoneyPlus");
        // Refused without an exception; the single transaction announced at the end shows that
        // nothing was booked here.
        T.ExecuteIncreasePlayDays();
        Assert.Equal(
            "Failed to begin transaction: OrgelFilbertPlus",
            Assert.Throws<InvalidOperationException>(T.ExecuteOrgelFilbertPlus).Message);
        Assert.Throws<InvalidOperationException>(T.ExecuteGiftFoundReward);
        // Gold commands of 5 and 1 are pending and the getter returns the first; for a type with
        // none pending it throws.
        Assert.Equal(_gold, T.GetCommand_GoldPlus());
        Assert.Throws<InvalidOperationException>(T.GetCommand_PencilPlus);

        Assert.True(T.End());
        Assert.False(T.End());
        Assert.Equal([Any], _b.Transactions);
        Assert.Equal(1006, _b.Data.Wallet.Gold.Val);
    }

    [Fact]
    public void A_subscriber_can_neither_book_nor_disturb_the_transaction_it_hears_of()
    {
        // The call known to throw while a transaction is open stands last, since an exception ends
        // the callback. The notifier logs it under the subscriber's key and goes on, so the gem
        // command is still announced.
        T.Notifier.SubscribeCommand("meddler", CommandType.GoldPlus, () =>
        {
            T.End();
            T.Abort();
            T.AddCommand(_gem);
            T.ExecuteGiftFoundReward();
        });

        T.Execute(Any, _gold, _gem);

        Assert.Equal([_gold, _gem], _b.Commands);
        Assert.Equal([Any], _b.Transactions);
        // Two gems, not four: the command the subscriber tried to add was not applied.
        Assert.Equal((1005, 2), (_b.Data.Wallet.Gold.Val, _b.Data.Wallet.Gem.Val));
        Assert.Contains(_b.Log.Messages, message => message.Contains("Exception occurred while invoking callback: key=meddler"));
    }

    /// <summary>
    /// The valid gold command goes first, so unchanged state proves that the check covers the whole
    /// list before the first command is applied.
    /// </summary>
    [Theory]
    [MemberData(nameof(BadTargets))]
    public void A_bad_target_stops_the_whole_transaction_before_anything_changes(string target) =>
        _b.AssertChangesNothing(() =>
            Assert.Throws<InvalidOperationException>(() => T.Execute(Any, [_gold, .. _badTargets[target]])));

    [Fact]
    public void A_command_may_build_on_an_earlier_one()
    {
        var cushion = new InteriorKey(CatType.Rock, InteriorIndex.First);

        // Moving the Normal cat to floor 1 is refused while it lives alone, as the bad targets
        // show. Here the added cat makes that floor exist, and the move leaves the newcomer on
        // floor 0.
        T.Execute(TransactionType.DebugAddCat,
            new CatAddCommand(CatType.Rock, default), new InteriorAddCommand(cushion), new CatMoveCommand(CatType.Normal, 1));

        Assert.True(_b.Data.CatRepo[0].InteriorInven.Owns(cushion.Index));
    }

    [Fact]
    public void When_a_command_fails_after_all_the_earlier_ones_are_announced_and_saved()
    {
        // The failure comes from Apply, after the check has passed, so there is no rollback: the 5
        // gold stay, the gems are not reached and the transaction as a whole is not announced.
        Assert.Throws<IOException>(() => T.Execute(Any, _gold, new FailingCommand(), _gem));

        Assert.Equal([_gold], _b.Commands);
        Assert.Empty(_b.Transactions);
        Assert.Equal((1005, 0, true, false), (_b.Data.Wallet.Gold.Val, _b.Data.Wallet.Gem.Val, _b.SaveFlag.IsDirty, T.IsRunning));
    }

    [Fact]
    public void An_aborted_transaction_leaves_nothing_for_the_next()
    {
        T.BeginWith(Any, _gold);
        _b.AssertChangesNothing(T.Abort);
        // Unlike a failing delegate, an abort does not ask for a save.
        Assert.False(_b.SaveFlag.IsDirty);

        T.Execute(Any, _gem);

        Assert.Equal([_gem], _b.Commands);
    }

    [Fact]
    public void A_failing_delegate_closes_its_transaction_and_asks_for_a_save()
    {
        _b.AssertChangesNothing(() => Assert.Throws<IOException>(() => T.Execute(Any, (_, _) => throw new IOException(), 0)));

        Assert.True(_b.SaveFlag.IsDirty);
    }

    [Fact]
    public void Unsubscribing_takes_the_keys_newest_subscription_from_the_next_notification_on()
    {
        var notifier = new TransactionNotifier();
        string heard = "";
        Assert.False(notifier.UnsubscribeCommand(this, CommandType.GoldPlus));
        // Traced: the first round removes the newer callback but still calls it, giving "True
        // newer "; the second removes this callback itself, adding "True"; the third finds nobody.
        notifier.SubscribeCommand(this, CommandType.GoldPlus,
            () => heard += notifier.UnsubscribeCommand(this, CommandType.GoldPlus));
        notifier.SubscribeCommand(this, CommandType.GoldPlus, () => heard += " newer ");

        for (int i = 0; i < 3; i++) notifier.InvokeCommand(_gold);

        Assert.Equal("True newer True", heard);
        Assert.False(notifier.UnsubscribeCommand("stranger", CommandType.GoldPlus));
        _b.Log.AssertOnly("Callback not found: key=stranger");
    }

    [Fact]
    public void A_command_subscriber_ends_all_its_subscriptions_together()
    {
        int heard = 0;
        CommandSubscriber subscriber = new CommandSubscriber(T.Notifier, this)
            .Subscribe(CommandType.GoldPlus, () => heard++)
            .Subscribe(CommandType.GoldPlus, () => heard++)
            .Subscribe(CommandType.GemPlus, command => heard += command.Int1);

        // Adds 1 + 1 for the two gold callbacks and 2 for the gem amount. The second Unsubscribe
        // must be silent, and the second Execute adds nothing.
        T.Execute(Any, _gold, _gem);
        subscriber.Unsubscribe();
        subscriber.Unsubscribe();
        T.Execute(Any, _gold, _gem);

        Assert.Equal(4, heard);
        Assert.Empty(_b.Log.Messages);
    }

    [Fact]
    public void Every_command_type_has_the_one_record_of_its_name()
    {
        var commands = typeof(Command).Assembly.GetTypes()
            .Where(type => type.IsSubclassOf(typeof(Command)))
            .Select(Create)
            .ToList();

        // Numbers 0 to 54 must each occur exactly once, so a new command type also needs this
        // count raised.
        Assert.Equal(Enumerable.Range(0, 55), commands.Select(command => (int)command.Type).Order());
        Assert.All(commands, command => Assert.Equal($"{command.Type}Command", command.GetType().Name));

        // Reflection turns a null argument into the default of a value-type parameter, so an array
        // of nulls fits any constructor here.
        static Command Create(Type type) =>
            (Command)type.GetConstructors()[0].Invoke(new object?[type.GetConstructors()[0].GetParameters().Length]);
    }

    /// <summary>
    /// Lives outside the assembly that the test above scans; there its name would not match its
    /// FlagSet type.
    /// </summary>
    sealed record FailingCommand() : Command(CommandType.FlagSet)
    {
        internal override void Apply(UserState user) => throw new IOException();
    }
}
