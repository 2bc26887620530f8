namespace Lanternloft.Devtools;

/// <summary>Writes pages as PNG files of the whole window, without the browser around them.</summary>
public static class PagePictures
{
    /// <returns>The paths of the files, which are named after the pages.</returns>
    public static async Task<List<string>> WriteAsync(IPages pages, IEnumerable<string> names, RectNode parent, string folder)
    {
        Directory.CreateDirectory(folder);
        var stage = BuiltIn.Instantiate<PageStage>(nameof(PageStage), parent);
        List<string> written = [];
        foreach (string name in names)
        {
            await Wait.Frame(stage.Lifetime);
            stage.Show(pages, name);

            Texture picture = await ScreenCapture.TakeAsync();
            written.Add(Path.Combine(folder, $"{name}.png"));
            File.WriteAllBytes(written[^1], picture.ToPng());
            picture.DestroyNow();
        }
        stage.SceneObject.Destroy();
        return written;
    }
}
