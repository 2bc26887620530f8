using Lanternloft.Devtools;
using Lanternloft.GameRules;

namespace Lanternloft.Tests.Devtools;

[Collection(typeof(SharedState))]
public sealed class DizirRunnerTests : ITraceSink, IDisposable
{
    readonly HomeStage _stage = HomeStage.WithTower();
    readonly List<string> _traced = [];

    void ITraceSink.Sealed(TraceBatch batch, bool now) => _traced.AddRange(
        batch.Events.Items.Take(batch.Events.Count)
            .Where(record => record.Kind is >= TraceEvent.Dizir and <= TraceEvent.DizirFailed)
            .Select(record => $"{record.Kind} {record.Text}"));

    public void Dispose()
    {
        Trace.Stop();
        _stage.Dispose();
    }

    [Fact]
    public void A_command_answers_and_is_saved_unless_it_wants_no_save()
    {
        using var log = new LogCapture();
        var flag = _stage.Get<SaveFlag>();

        Assert.Equal(new DizirResult("Gold Cans Added: 0 > 250"), Run(DizirGroups.Find("Gold_Add"), "250"));
        Assert.False(flag.IsDirty);
        Assert.Contains("[Dizir] Gold Cans Added: 0 > 250", log.Messages);

        flag.SetDirty();
        Assert.Equal(new DizirResult(new string('x', 3000)), Run(Sample("Wordy")));
        Assert.Contains($"[Dizir] {new string('x', 1000)}... (3000 chars)", log.Messages);
    }

    [Fact]
    public void A_guard_may_decline_but_is_not_asked_about_what_is_confirmed()
    {
        Assert.Equal(DizirResult.Declined, Run(Sample("Guarded")));
        Assert.Equal(new DizirResult("done"), Run(Sample("Guarded"), confirmed: true));
        Assert.Equal(new DizirResult(null), Run(Sample("GuardedByWords")));
    }

    [Fact]
    public void An_error_reaches_the_caller_and_lets_the_spinner_go()
    {
        Assert.Equal("not now", Assert.Throws<DizirRefusal>(() => Run(Sample("Refusing"))).Message);
        Assert.Throws<DizirArgsException>(() => Run(Sample("Wordy"), "one too many"));
        Assert.StartsWith("Unknown return type", Assert.Throws<InvalidOperationException>(() => Run(Sample("Odd"))).Message);
        Assert.DoesNotContain("DizirRunner", TakenHolds.Describe());
    }

    [Fact]
    public void Every_run_leaves_its_command_line_and_its_end_in_the_trace()
    {
        Trace.Start(this);
        Run(Sample("Wordy"));
        Run(Sample("Guarded"));
        Assert.Throws<DizirRefusal>(() => Run(Sample("Refusing")));
        _stage.Step();
        Trace.Seal(now: true);

        Assert.Equal(
        [
            "Dizir Wordy", "DizirDone Wordy", "Dizir Guarded --confirm", "DizirDeclined Guarded",
            "Dizir Refusing", "DizirFailed Refusing: DizirRefusal: not now",
        ], _traced);
    }

    [Theory]
    [InlineData("250", "250")]
    [InlineData("a b", "'a b'")]
    [InlineData("", "''")]
    [InlineData("=1", "'=1'")]
    [InlineData("it's", @"'it'\''s'")]
    [InlineData("Café-2,5%", "Café-2,5%")]
    public void Arguments_are_traced_as_a_shell_would_read_them(string argument, string traced) =>
        Assert.Equal($"Wordy {traced}", DizirRunner.TraceLine(Sample("Wordy"), [argument]));

    [Fact]
    public void A_long_text_is_cut_between_characters() =>
        Assert.Equal(("ab", "ab😺", "a"), (DizirRunner.Cut("ab😺", 3), DizirRunner.Cut("ab😺", 4), DizirRunner.Cut("ab", 1)));

    static Dizir Sample(string name) => DizirGroups.Of(typeof(Samples)).Single(dizir => dizir.Name == name);

    DizirResult Run(Dizir dizir, params string[] texts) => Run(dizir, confirmed: false, texts);

    DizirResult Run(Dizir dizir, bool confirmed, params string[] texts) =>
        _stage.Finish(DizirRunner.ForHome()!.RunAsync(dizir, texts, confirmed));

    sealed class Samples(SaveFlag flag)
    {
        [Dizir("S", "", NoSave = true)]
        public async Task<string> Wordy()
        {
            await Wait.Frame();
            return new('x', 3000);
        }

        [Dizir("S", "", NoSave = true, Guard = nameof(Decline))] public string Guarded() => "done";
        [Dizir("S", "", NoSave = true, Guard = nameof(Shrug))] public void GuardedByWords() => flag.SetDirty();
        [Dizir("S", "")] public Task Refusing() => throw new DizirRefusal("not now");
        [Dizir("S", "")] public int Odd() => flag.IsDirty ? 1 : 0;

        Task<bool> Decline() => Task.FromResult(flag.IsConflicted);
        Task Shrug() => Task.CompletedTask;
    }
}
