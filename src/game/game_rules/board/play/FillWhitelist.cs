namespace Lanternloft.GameRules;

/// <summary>Lets a tutorial restrict the player to certain cells. While it is not enabled, every cell is allowed.</summary>
public sealed class FillWhitelist
{
    readonly List<CellIndex> _whitelist = [];

    public bool IsEnabled { get; private set; }

    public bool Check(CellIndex cell) => !IsEnabled || _whitelist.Contains(cell);

    public FillWhitelist Add(CellIndex cell)
    {
        _whitelist.Add(cell);
        return this;
    }

    public void Clear() => _whitelist.Clear();

    public void SetEnabled(bool enabled) => IsEnabled = enabled;
}
