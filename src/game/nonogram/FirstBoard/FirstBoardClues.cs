using Lanternloft.GameRules;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Nonogram;

/// <summary>All clue numbers of a board. Those that are done fade back.</summary>
sealed class FirstBoardClues : UITextBase
{
    [TemplateField] Color _done;

    // One for each number from 0, built once and placed wherever that number stands.
    readonly TextLayout[] _numbers = [.. Enumerable.Range(0, LevelData.MaxSize + 1).Select(_ => new TextLayout())];

    GameModel? _model;
    FirstBoardLayout _layout;

    public void Show(GameModel model, FirstBoardLayout layout)
    {
        (_model, _layout) = (model, layout);
        SetVerticesDirty();
    }

    public override Font? ResolveFont() => FontThemeProvider.Get()[TextRoleType.Universal].Font;

    public override ReadOnlySpan<char> ResolveTextToRender() => [];

    protected override TextRequest GetGenerationSettings(Vector2 extents) => new("", ResolveFont(), _layout.ClueSize)
    {
        Anchor = TextAnchor.MiddleCenter,
        Pivot = new(0.5f),
        ScaleFactor = pixelsPerUnit,
    };

    protected override void OnPopulateMesh(Color color, MeshBuilder builder)
    {
        if (_model is null) return;

        LevelBlocks blocks = _model.LevelData.Blocks;
        foreach (Lane lane in new LevelLanes(_model.LevelData.Size))
        {
            LevelBlockRange range = blocks.GetBlockRange(lane);
            foreach (LevelBlockIndex block in range)
            {
                // On whole pixels, equal numbers look equally bold.
                Vector2 center = SnapToPixels(_layout.ClueCenter(lane, range.IndexOf(block)));
                AddNumber(builder, blocks[block].Length, center, _model.CompletedBlocks[block] ? _done : color);
            }
        }
    }

    protected override void OnDisable()
    {
        foreach (TextLayout number in _numbers) number.Release();
        base.OnDisable();
    }

    void AddNumber(MeshBuilder builder, int number, Vector2 center, Color color)
    {
        _numbers[number].Build(GetGenerationSettings(Vector2.Zero) with { Text = number.Strm() });
        int first = builder.Colors.Count;
        builder.AddText(_numbers[number], pixelsPerUnit, center);
        builder.Colors.Edit()[first..].Fill(color);
    }
}
