using Lanternloft.Baker;
using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Tests.Baker;

public sealed class TableStepTests : IDisposable
{
    readonly TestBake _bake = new(new TableStep());

    public TableStepTests()
    {
        string assets = Path.Combine(Folders.Assets, "../../assets");
        foreach (string file in new SourceTree(assets).Find(TableStep.Folder, ".txt"))
            _bake.Write(file, File.ReadAllText(Path.Combine(assets, file)));
    }

    public void Dispose() => _bake.Dispose();

    [Fact]
    public void A_changed_cell_reaches_the_game()
    {
        _bake.Bake();
        Edit("furniture/Rock", "2", "price", "33");

        Assert.Equal(1, _bake.Bake());
        Assert.Equal(33, TableContainer.Load(_bake.Baked).Interior[new InteriorKey(102)].Price.Val);
    }

    [Theory]
    [InlineData("furniture/Rock", "2", "index", "3", "The index '2' is due here")]
    [InlineData("furniture/Rock", "2", "order", "1", "The order 1 is taken twice")]
    [InlineData("furniture/Rock", "2", "price", "51", "from 8 to 50")]
    [InlineData("furniture/Rock", "2", "name", "Good Cushion", "already called")]
    [InlineData("furniture/Rock", "2", "place", "roof", "not one of")]
    [InlineData("furniture/Rock", "2", "picture", "", "The picture is missing")]
    [InlineData("furniture/Rock", "2", "picture", "a | b", "11 cells")]
    [InlineData("furniture/Rock", "2", "unlock", "Rok:0", "Did you mean 'Rock:0'?")]
    [InlineData("furniture/Rock", "2", "unlock", "Pilot:0", "too far from the missions of Rock")]
    [InlineData("furniture/Rock", "3", "unlock", "start", "before its parent 2 (Purring Amp)")]
    [InlineData("furniture/Rock", "3", "parent", "3", "has a parent of its own")]
    [InlineData("furniture/Rock", "3", "parent", "15", "from 0 to 14")]
    [InlineData("furniture/Holiday", "3", "unlock", "Shark:2", "too far from the missions of Holiday")]
    [InlineData("missions", "Normal:1", "requires", "1", "which is still locked")]
    [InlineData("missions", "Normal:2", "requires", "11", "nobody has asked for its parent")]
    [InlineData("missions", "Normal:0", "requires", "5", "which the tutorial buys")]
    [InlineData("missions", "Rock:0", "requires", "", "from 0 to 14")]
    [InlineData("missions", "Nerd:0", "mission", "Rock:4", "each cat has four, and the first one five")]
    [InlineData("cats", "Nerd", "opens_after", "Nerd:0", "the game would lock up")]
    [InlineData("cats", "Nerd", "opens_after", "Normal:0", "the cat who joins before it")]
    [InlineData("cats", "Shark", "opens_after", "Normal:0", "does not wait")]
    [InlineData("cats", "Nerd", "price", "256", "from 0 to 255")]
    [InlineData("cat_colors", "Nerd", "ribbon_back", "73538", "There is no colour")]
    [InlineData("gifts", "0", "matches", "Nerd, Nerd", "each once")]
    [InlineData("tower_skins", "Island", "unlock", "PremiumCatEvent Snow", "does not bring this skin")]
    [InlineData("board_skins", "Jungle", "price", "0", "has a price exactly when")]
    [InlineData("achievements", "7", "goals", "6, 11, 16", "all 17 pieces of Normal")]
    [InlineData("achievements", "0", "goals", "3, 3, 9", "higher than the one before")]
    [InlineData("premium_cats", "Snow", "theme", "6", "must lie in the sale")]
    [InlineData("chores", "CleanRoom", "icon", "ChoreItem_Fis", "Did you mean 'ChoreItem_Fish'?")]
    public void A_broken_rule_is_refused_at_its_line(string table, string key, string column, string cell, string reason)
    {
        SourcePlace place = Edit(table, key, column, cell);

        Assert.Contains(_bake.Run().Problems, problem => problem.Place == place && $"{problem}".Contains(reason));
    }

    [Theory]
    [InlineData("start", 0)]
    [InlineData("Normal:0", 17)]
    public void A_mission_must_unlock_some_pieces_but_not_too_many(string unlockOfAll, int count)
    {
        for (int piece = 0; piece < 17; piece++)
            Edit("furniture/Normal", $"{piece}", "unlock", unlockOfAll);

        string[] problems = _bake.Problems();
        Assert.Contains(problems, problem => problem.Contains($"Normal:0 unlocks {count} pieces"));
        Assert.Contains(problems, problem => problem.Contains("All pieces of Normal unlock with the missions of one cat"));
    }

    /// <summary>Changes one cell of the first row that begins with the key.</summary>
    SourcePlace Edit(string table, string key, string column, string cell)
    {
        string file = $"{TableStep.Folder}/{table}.txt";
        string[] text = File.ReadAllLines(Path.Combine(_bake.Sources, file));
        string[][] lines = [.. text.Select(line => line.Split('|', StringSplitOptions.TrimEntries))];
        int at = Array.FindIndex(lines, cells => cells[0] == key);
        lines[at][lines.First(cells => cells.Length > 1).IndexOf(column)] = cell;

        _bake.Write(file, string.Join('\n', lines.Select(cells => string.Join('|', cells))));
        return new(file, at + 1);
    }
}
