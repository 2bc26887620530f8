using Lanternloft.Baker;
using Lanternloft.UI;

namespace Lanternloft.Tests.Baker;

public sealed class CueBakeTests : IDisposable
{
    const string Good = "Enter:\n 0 notify Entered\nExit:\n";

    readonly TestBake _bake = new TestBake(new TemplateStep(), new StrayCueStep())
        .Write("colors.txt", "Ivory FFF8E9")
        .Write("templates/cues/Base.cues", "Enter: auto\n 0 . y from -5 0.5s\n after notify Entered?\nExit:")
        .Write("templates/Screen.xml", """
            <template>
              <rect>
                <CuedScreen cue="."/>
                <rect slot="Title"><UISolid/></rect>
                <rect name="Plain"/>
              </rect>
            </template>
            """);

    public void Dispose() => _bake.Dispose();

    [Theory]
    [InlineData("0 Titel x to 1", "'Screen' has no slot 'Titel'. Did you mean 'Title'?")]
    [InlineData("0 Plain x to 1", "Give that object slot=\"Plain\".")]
    [InlineData("0 Title scael to 1", "There is no action 'scael'. Did you mean 'scale'?")]
    [InlineData("0 Title x to 1 0.3s OutBakc", "There is no ease 'OutBakc'. Did you mean 'OutBack'?")]
    [InlineData("0 Title x to 1 0.3", "A duration is written 0.3s.")]
    [InlineData("0 Title x to 1 1s forver", "Did you mean 'forever'?")]
    [InlineData("0 Title x 1 0.3s", "Say how it moves")]
    [InlineData("0 Title x to 1,2", "too many numbers")]
    [InlineData("0 Title pos to 0,9000", "too large")]
    [InlineData("0 Title color to Ivroy", "Did you mean 'Ivory'?")]
    [InlineData("0 Title burst", "'Title' has no ParticleSystem.")]
    [InlineData("0 Title play Hop", "'Title' has no cue sheet.")]
    [InlineData("0 Title x to $Fra", "gives the parameter 'Fra'. Did you mean 'Far'?")]
    [InlineData("0 sound Sfx_Nothing", "'Sfx_Nothing'")]
    [InlineData("0 notify Enterd", "CuedScreen knows no notification 'Enterd'. Did you mean 'Entered'?")]
    [InlineData("0 play Entr", "Screen has no sequence 'Entr'. Did you mean 'Enter'?")]
    [InlineData("0 play Exit", "would play itself")]
    [InlineData("40 wait", "under 32 seconds")]
    [InlineData("after wait", "The first line has none to go after")]
    [InlineData("Title hide", "A line begins with its time")]
    [InlineData("0 Title x to 1 1s forever\n after wait", "Nothing can come after")]
    [InlineData("0 Title pos to 1\n 1 Title x from 0 1s", "a line above moves this too")]
    [InlineData("beat: 0 wait\n with:baet wait", "Did you mean 'beat'?")]
    [InlineData(" \nIdle: loop", "takes no time")]
    [InlineData(" \nEnter:", "There is a sequence 'Enter' already.")]
    [InlineData(" \nuse Baes", "There is no cue sheet 'Baes'. Did you mean 'Base'?")]
    public void A_mistake_in_a_sheet_is_told_with_its_line(string lines, string told)
    {
        string problem = Assert.Single(_bake.Write("templates/Screen.cues", $"{Good} {lines}").Problems());

        Assert.StartsWith($"templates/Screen.cues:{3 + lines.Split('\n').Length}: ", problem);
        Assert.Contains(told, problem);
    }

    [Theory]
    [InlineData("Enter:\n 0 notify Entered\nExti:",
        "Screen.xml:3: CuedScreen plays the sequence 'Exit', which templates/Screen.cues lacks. Did you mean 'Exti'?")]
    [InlineData("Enter:\nExit:", "Screen.xml:3: CuedScreen waits for the notification 'Entered', which")]
    [InlineData(Good + " 0 duck 0.3 1s", "Screen.cues:3: The sequence 'Exit' ducks the music, and no 'unduck'")]
    public void What_would_leave_the_game_waiting_fails_the_bake(string sheet, string told) =>
        Assert.Contains(told, Assert.Single(_bake.Write("templates/Screen.cues", sheet).Problems()));

    [Fact]
    public void A_sheet_with_a_slip_in_its_name_is_not_passed_over()
    {
        _bake.Write("templates/Screen.cues", Good).Write("templates/Scren.cues", Good);

        Assert.EndsWith("Did you mean 'Screen'?", Assert.Single(_bake.Problems()));
    }

    [Fact]
    public void Entries_are_packed_bit_for_bit()
    {
        _bake.Write("templates/Screen.cues", Good + """
             2           Title pos by 1,-1 0.5s OutBack(2) times 3 yoyo  # and a comment
             after+0.25  Title color to #FF8000 meanwhile
            """).Bake();

        var sheet = _bake.Load<CueSheet>("Screen.Screen.0");
        Assert.True(sheet.TryGetSeq(PanelCue.Exit, out CueSeq? exit));

        const int Timing = 1024 | 27 << 16 | 1 << 23 | 3 << 24 | 1 << 30;
        Assert.Equal(new(4096, (CueKind)9, 0, 0, Timing, 256, 0x3FFF00 | 32 << 22), exit.Entries[0]);
        Assert.Equal((512, 1 << 6, 0xFF8000), (exit.Entries[1].Delay, exit.Entries[1].Trigger, exit.Entries[1].Data1));
        Assert.Equal((new(0b01), new(0b10), 7168), (exit.AwaitMask, exit.KillMask, exit.LengthTicks));
        Assert.Equal([CueTargetType.Rect, CueTargetType.UIGraphic], sheet.Targets.Select(target => target.Type));
    }

    [Fact]
    public void A_shared_sheet_is_fitted_to_each_place_where_it_is_used()
    {
        _bake.Write("templates/Screen.cues", "use Base\nExit: extend\n 1 wait")
            .Write("templates/Outer.xml", """
                <template><rect><use template="Screen" pos="0 7"/><rect cues="Base"/><rect cues="Base"/></rect></template>
                """).Bake();

        Node outer = _bake.Load<Template>("Outer").Root.Node;
        CuePlayer[] players = [.. Enumerable.Range(0, 3).Select(i => outer[i].SceneObject.Get<CuePlayer>()!)];

        Assert.Equal([7 * 256, 0, 0], players.Select(player => player.Sheet!.Seqs[0].Entries[1].Data1));
        Assert.Equal([CueKind.Notification, CueKind.Delay], players[..2].Select(player => player.Sheet!.Seqs[0].Entries[2].Kind));
        Assert.Equal([default, PanelCue.Enter], players[..2].Select(player => player.AutoPlaySeq));
        Assert.Equal(1, players[0].LengthOf(PanelCue.Exit));
        Assert.Same(players[1].Sheet, players[2].Sheet);
    }

    [Fact]
    public void The_sounds_of_a_sheet_are_listed_for_preloading() =>
        Assert.Equal([AddressUtils.Of("Sfx_DrumRollShort"), AddressUtils.Of("Sfx_Fanfare_Small")], Cue.Reward.Sounds.All);
}

sealed class CuedScreen : Component, ICueNotiReceiver<CuedScreen.Noti>
{
    public enum Noti { Entered, [OptionalCue] Shine }

    enum Param { Far }

    [TemplateField, Plays(typeof(PanelCue), Params = typeof(Param))] public CuePlayer? Cue { get; set; }

    public void OnCueNoti(Noti noti) { }
}
