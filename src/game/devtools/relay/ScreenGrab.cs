namespace Lanternloft.Devtools;

/// <summary>Pictures of the running game for the test tooling, small, and encoded off the main thread.</summary>
public static class ScreenGrab
{
    const float MostSeconds = 10;

    /// <param name="maxSide">A longer side is scaled down to this.</param>
    /// <exception cref="TimeoutException">No frame was drawn for ten seconds.</exception>
    public static async Task<Grab> TakeAsync(int maxSide)
    {
        Task<Grab> capture = CaptureAsync(maxSide);
        double deadline = Clocks.RealNow + MostSeconds;
        await Wait.Until(() => capture.IsCompleted || Clocks.RealNow > deadline);
        if (capture.IsCompleted) return await capture;

        capture.Forget();
        throw new TimeoutException("no frame was captured in 10 s");
    }

    static async Task<Grab> CaptureAsync(int maxSide)
    {
        Texture picture = await ScreenCapture.TakeAsync(maxSide);
        try
        {
            double heldMs = ScreenCapture.LastTook.TotalMilliseconds;
            return new(picture.Raw.ToArray(), picture.Width, picture.Height, Clocks.Frame, heldMs);
        }
        finally
        {
            picture.DestroyNow();
        }
    }

    /// <param name="HeldMs">How long the capture held up its frame.</param>
    public sealed record Grab(byte[] Pixels, int Width, int Height, int Frame, double HeldMs)
    {
        /// <summary>Any thread may call this.</summary>
        public byte[] Jpg(int quality) => PictureFile.EncodeJpeg(Pixels, Width, Height, quality);
    }
}
