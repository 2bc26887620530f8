using System.Diagnostics;
using Lanternloft.GameRules;
using Lanternloft.Nonogram;
using Lanternloft.UI;

namespace Lanternloft.Trials;

/// <summary>What the board skins' backdrops cost, each of them alone on the screen and moving.</summary>
sealed class SkinBenchmark : IBenchmark
{
    const double BytesPerPixel = 4 * 4 / 3.0, Megabyte = 1 << 20;
    const int Frames = 120;

    public IEnumerable<Figure> Measure()
    {
        using var session = new DrawingSession(new(540, 960), fillsPixels: false);
        RectNode screen = UICanvas.Raise().Content;
        List<double> loads = [], sizes = [], frames = [], allocated = [];
        foreach (NonogramSkinKey key in NonogramSkinUtils.All)
        {
            long start = Stopwatch.GetTimestamp();
            SceneObject bg = B.LoadSync<NonogramSkin>(NonogramSkinAssets.Locate(key))!.BgTemplate.Instantiate(screen);
            loads.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            sizes.Add(MegabytesOf(bg));

            allocated.Add(Allocations.Of(RunFrames) / (double)Frames);
            start = Stopwatch.GetTimestamp();
            RunFrames();
            frames.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds / Frames);
            bg.DestroyNow();
        }

        yield return new("Board skins: loading and building one", loads.Average(), "ms", "the loading is a worker's");
        yield return new("Board skins: the textures of the largest", sizes.Max(), "MB", "under 50 MB");
        yield return new("Board skins: the textures of all 33", sizes.Sum(), "MB", "a skin that was shown stays loaded");
        yield return new("Board skins: a frame of a moving backdrop", frames.Average(), "ms", "under 0.2 ms");
        yield return new("Board skins: allocated in such a frame, at most", allocated.Max(), "bytes", "0");

        void RunFrames()
        {
            for (int i = 0; i < Frames; i++) session.RunFrame();
        }
    }

    static double MegabytesOf(SceneObject bg)
    {
        List<UIGraphic> graphics = [];
        bg.GetAllDown(graphics);
        return graphics.Select(graphic => graphic.mainTexture).Distinct().Sum(texture => texture.Width * texture.Height)
            * BytesPerPixel / Megabyte;
    }
}
