using Lanternloft.App;
using Lanternloft.Devtools;

namespace Lanternloft.Trials;

/// <summary>
/// Plays by what is on the screen: fills the open picture, or taps what draws them most. What they have just tapped draws them
/// less for a while, so that in time they look at everything. Without pencils they rest for some hours.
/// </summary>
sealed class ScreenPlayer(WalkClock clock, Diary diary, ulong seed)
{
    // Motions are over in a few long frames. Taps and strokes get ordinary ones.
    const double WaitingFrame = 0.15;

    // A popup that is still coming in shows nothing but its backdrop.
    const double BackdropSeconds = 3;

    const float ScrollChance = 0.04f, GiveUpChance = 0.5f, Whim = 0.3f, MarkAppeal = 4;
    const int RestsPerLaunch = 6;

    readonly Dictionary<string, (double At, float Fatigue)> _taps = [];
    readonly Rng _luck = new(seed);
    double _sawMoreAt;
    bool _isOutOfPencils;
    int _rests;

    public async Task PlayAsync(ScriptPlayer hands)
    {
        while (!diary.IsFull)
        {
            hands.FrameTime = WaitingFrame;
            await hands.PassAsync();
            hands.FrameTime = InputScript.FrameTime;
            await diary.JudgeAsync(hands);
            await ActAsync(hands);
        }
        diary.Conclude();
    }

    async Task ActAsync(ScriptPlayer hands)
    {
        if (await BoardHand.PlayAsync(hands) is > 0 and var strokes)
        {
            diary.Did($"{strokes} strokes");
            return;
        }

        List<Tappable> seen = Sight.Look();
        if (seen is []) return;

        diary.Saw(seen);
        if (!seen.TrueForAll(thing => thing.IsBackdrop)) _sawMoreAt = Clocks.Now;
        else if (Clocks.Now - _sawMoreAt < BackdropSeconds) return;

        _isOutOfPencils |= seen.Exists(thing => thing.Screen == "PencilAdPopup") && _luck.Unit() < GiveUpChance;
        if (_isOutOfPencils && seen.Exists(thing => thing.Name.Contains("/NonogramPlay/"))) await RestAsync(hands);
        else if (seen.Count > 1 && _luck.Unit() < ScrollChance) await ScrollAsync(hands);
        else await TapAsync(hands, seen.Select(thing => (Thing: thing, Appeal: AppealOf(thing))).MaxBy(pair => pair.Appeal));
    }

    async Task TapAsync(ScriptPlayer hands, (Tappable Thing, float Appeal) choice)
    {
        if (choice.Appeal == 0) return;

        string name = choice.Thing.Name;
        _taps[name] = (Clocks.Now, FatigueOf(name) + 1);
        diary.Did(name);
        await hands.ClickAsync(choice.Thing.Point);
    }

    async Task ScrollAsync(ScriptPlayer hands)
    {
        int notches = _luck.Int(-8, 9);
        diary.Did($"wheel {notches}");
        hands.MoveMouse(GameWindow.Size * new Vector2(0.5f, 0.3f + 0.4f * _luck.Unit()));
        for (int left = Math.Abs(notches); left > 0; left--)
        {
            await hands.PassAsync(2);
            hands.Wheel(Math.Sign(notches));
        }
    }

    async Task RestAsync(ScriptPlayer hands)
    {
        int hours = _luck.Int(3, 13);
        diary.Did($"rests for {hours} hours");
        _isOutOfPencils = false;
        clock.Move(TimeSpan.FromHours(hours));
        if (++_rests % RestsPerLaunch != 0) return;

        diary.Did("starts the game anew");
        ProjectContext? old = ProjectContext.Instance;
        Launch.RelaunchAsync(env: null, LaunchRoute.Title).Forget();
        while (ProjectContext.Instance == old) await hands.PassAsync();
    }

    float AppealOf(Tappable thing) =>
        Taste.For(thing.Name).Appeal * (thing.IsMarked ? MarkAppeal : 1) * (1 + Whim * _luck.Unit()) / (1 + FatigueOf(thing.Name));

    float FatigueOf(string name) => _taps.TryGetValue(name, out var last)
        ? last.Fatigue * (float)Math.Exp((last.At - Clocks.Now) / Taste.For(name).TiredFor)
        : 0;
}
