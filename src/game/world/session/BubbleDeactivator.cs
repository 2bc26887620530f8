using Lanternloft.GameRules;

namespace Lanternloft.World;

/// <summary>Hides the cats' speech bubbles as long as its object is shown.</summary>
public sealed partial class BubbleDeactivator : Component
{
    [Inject] BubbleDeactivate _flag;

    Hold? _hidden;

    protected override void OnEnable() => _hidden = _flag.Hide();

    protected override void OnDisable() => _hidden?.Dispose();
}
