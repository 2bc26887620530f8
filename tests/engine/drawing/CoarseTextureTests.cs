namespace Lanternloft.Tests.Engine;

[Collection(typeof(SharedState))]
public sealed class CoarseTextureTests
{
    [Fact]
    public void A_coarse_texture_lacks_its_largest_level_until_it_is_refined()
    {
        using var stage = new Stage();
        AssetLoad.TakesOneFrame = false;
        stage.Step();
        Texture texture = Make();
        texture.Origin = Make;
        int whole = texture.Raw.Length;

        texture.Coarsen();
        long start = DrawCounts.Total.UploadedBytes;
        TextureFeed.Send(texture);
        stage.StepUntil(() => !TextureFeed.IsPending(texture));
        Assert.Equal(whole - 64 * 64 * 4, DrawCounts.Total.UploadedBytes - start);
        Assert.Equal(Color32.White, Drawn(texture));

        start = DrawCounts.Total.UploadedBytes;
        stage.Finish(Task.WhenAll(texture.RefineAsync(), texture.RefineAsync()));
        Assert.Equal((false, whole), (texture.IsCoarse, DrawCounts.Total.UploadedBytes - start));
    }

    static Texture Make()
    {
        var texture = new Texture(64, 64, mipmaps: true);
        texture.Pixels.Fill(Color32.White);
        return texture;
    }

    static Color32 Drawn(Texture texture)
    {
        var (target, list, pixel) = (new RenderTexture(1, 1), new DrawList(), new Color32[1]);
        list.Copy(texture, target);
        list.Run();
        target.Read(pixel);
        return pixel[0];
    }
}
