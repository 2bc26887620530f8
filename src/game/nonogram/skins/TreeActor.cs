using Lanternloft.UI;

namespace Lanternloft.Nonogram;

/// <summary>The crown of a tree in a backdrop. Tapped, it shakes the part that it belongs to and sheds some petals.</summary>
public sealed class TreeActor : Component, IUIPointerClick
{
    [TemplateField] ParticleSystem[] _emitters = [];
    [TemplateField] int _emitCountMin, _emitCountMax;

    public void OnPointerClick(UIPointerData pointer)
    {
        SfxPlayer.LoadAndPlay(Address.Sfx_NonogramSkin_CherryBlossom_Bush);
        SceneObject.GetUp<IdleMotion>()?.Shake();
        for (int left = Rng.Shared.Int(_emitCountMin, _emitCountMax); left > 0; left--)
            _emitters[left % _emitters.Length].Emit(1);
    }
}
