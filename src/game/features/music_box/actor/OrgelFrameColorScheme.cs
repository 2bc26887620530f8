namespace Lanternloft.Features;

/// <summary>What a month tints the floor and the glass of its music boxes with.</summary>
public sealed class OrgelFrameColorScheme : DataAsset
{
    [TemplateField] public Color24 FloorFace, FloorShade, FloorSP, DomeInner;
    [TemplateField] public float DomeInnerAlpha = 1;
    [TemplateField] public Color24 DomeShade, DomeOuter, DomeSP;
}
