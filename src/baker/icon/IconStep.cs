namespace Lanternloft.Baker;

/// <summary>Paints the program's icon, in the form that each system wants it.</summary>
sealed class IconStep : IBakeStep
{
    const string File = "icon.svg", Baked = "icon/lanternloft";

    // Linux scales one picture for all its uses.
    const int LinuxSide = 256;

    public IEnumerable<BakeJob> Plan(SourceTree sources) => sources.Contains(File) ? [new(File, Bake)] : [];

    static void Bake(BakeContext context)
    {
        var drawing = Drawing.Read(context, "Icon", context.ReadXml(File));
        if (context.HasErrors) return;

        var pictures = WindowsIcon.Sides.Concat(MacIcon.Sides).Append(LinuxSide).Distinct().AsParallel()
            .ToDictionary(side => side, side => drawing.Paint(side, side).ToTexture("Icon").ToPng());
        context.AddFile($"{Baked}.png", pictures[LinuxSide]);
        context.AddFile($"{Baked}.ico", WindowsIcon.Write(pictures));
        context.AddFile($"{Baked}.icns", MacIcon.Write(pictures));
    }
}
