namespace Lanternloft.Devtools;

/// <summary>Shows the low frequencies of the mix as a row of copies of its one child, so that the sound can be seen.</summary>
public sealed class SpectrumBars : Component
{
    const int Bars = 22;
    const float QuietestDecibels = -78, LoudestDecibels = -24;
    const float FallPerSecond = 1.5f;

    readonly float[] _bins = new float[AudioOutput.SpectrumBins];
    readonly float[] _levels = new float[Bars];

    protected override void OnStart()
    {
        while (Node.ChildCount < Bars) Node[0].SceneObject.Clone(Node);
        for (int i = 0; i < Bars; i++) Bar(i).AnchorMin = Bar(i).AnchorMax = new Vector2((i + 0.5f) / Bars, 0.5f);
    }

    protected override void OnUpdate()
    {
        AudioOutput.GetSpectrum(_bins);
        for (int i = 0; i < Bars; i++)
        {
            float level = (20 * MathF.Log10(_bins[i]) - QuietestDecibels) / (LoudestDecibels - QuietestDecibels);
            _levels[i] = Math.Clamp(Math.Max(level, _levels[i] - FallPerSecond * Clocks.Step), 0, 1);

            float width = Bar(i).SizeDelta.X;
            Bar(i).SizeDelta = new Vector2(width, float.Lerp(width, Rect!.LocalRect.Height, _levels[i]));
        }
    }

    RectNode Bar(int index) => (RectNode)Node[index];
}
