namespace Lanternloft.Baker;

/// <summary>Cuts each drawing in assets/boards into the sprites of its backdrop, its tile and its particles.</summary>
sealed class BoardArtStep : IBakeStep
{
    public IEnumerable<BakeJob> Plan(SourceTree sources) =>
        sources.Find(BoardDrawing.Folder, ArtStep.Ending).Select(file => new BakeJob(file, Bake) { IsArt = true });

    static void Bake(BakeContext context)
    {
        var board = new BoardDrawing(context, Path.GetFileNameWithoutExtension(context.Source));
        var scenery = Drawing.Read(context, board.Name, board.Scenery());
        if (context.HasErrors) return;

        List<Drawing> drawings = [.. scenery.CutIntoParts()];
        if (board.HasTile) drawings.Add(Drawing.Read(context, board.TileName, board.Tile()));
        for (int kind = 0; kind < BoardDrawing.ParticleKinds; kind++)
            drawings.Add(Drawing.Read(context, board.ParticleName(kind), board.Particle(kind)));
        if (!context.HasErrors) ArtStep.AddAll(context, $"{board.Name}Sheet", drawings);
    }
}
