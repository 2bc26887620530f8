using Lanternloft.App;
using Lanternloft.State;
using Lanternloft.UI;

namespace Lanternloft.Trials;

/// <summary>Popups that are opened and closed over and over: a plain one, copied each time, and the pooled dialog.</summary>
sealed class PopupBenchmark : IBenchmark
{
    const int Openings = 500;

    public IEnumerable<Figure> Measure()
    {
        using var session = new DrawingSession(GameWindow.DefaultSize, fillsPixels: false);
        HeldClock.Init();
        using var scopes = LaunchScopes.Bare();
        DiContainer home = scopes.OpenHome(UserData.Newb(Chrono.Now()));
        var popups = home.Resolve<PopupStack>();

        (string Name, Func<Task> Open)[] kinds =
        [
            ("A popup", () => popups.OpenAsync(AddressUtils.Of("SamplePopup"))),
            ("A dialog", () => home.Resolve<ModalOpener>().OpenAsync(ModelOpenerUtils.StorageFull())),
        ];
        foreach (var (name, open) in kinds)
        {
            (long before, _) = OpenAndClose(open, times: 20);
            (long after, double milliseconds) = OpenAndClose(open, Openings);
            yield return new($"{name}: the frame that opens it again", milliseconds, "ms", "without the rasteriser");
            yield return new($"{name}: the heap's growth in {Openings} openings", after - before, "bytes", "nothing for each");

            Show(open);
            for (int frame = 0; frame < 60; frame++) session.RunFrame();
            yield return new($"{name}: allocated in a frame at rest", Allocations.Of(session.RunFrame), "bytes", "0");
            Close();
        }

        (long HeapBytes, double Milliseconds) OpenAndClose(Func<Task> open, int times)
        {
            var opening = TimeSpan.Zero;
            for (int i = 0; i < times; i++)
            {
                long start = TimeProvider.System.GetTimestamp();
                Show(open);
                opening += TimeProvider.System.GetElapsedTime(start);
                Close();
            }
            return (GC.GetTotalMemory(forceFullCollection: true), opening.TotalMilliseconds / times);
        }

        void Show(Func<Task> open)
        {
            Task opening = open();
            do session.RunFrame();
            while (!opening.IsCompleted);
        }

        void Close()
        {
            popups.Frames[0].Panel.SceneObject.ExitNearest();
            while (popups.Frames.Count > 0) session.RunFrame();
        }
    }
}
