using Lanternloft.GameRules;

namespace Lanternloft.Awards;

/// <summary>The award of pencils as a popup of its own.</summary>
public sealed class MoneyAwardLongtake : Component
{
    [TemplateField] MoneyAwardSequence _sequence = null!;

    /// <summary>The backdrop.</summary>
    [TemplateField] SceneObject _env = null!;

    public async Task PlayAsync(Sprite? productSprite, Pencil pencilAmount)
    {
        _env.SetActive(true);
        await _sequence.PlayAsync(pencilAmount, productSprite);
        this.ThrowIfDestroyed();
        _env.SetActive(false);
    }
}
