namespace Lanternloft.Features;

/// <summary>How an ornament moves when it is touched, by the way it is held.</summary>
public enum OrgelOrnamentAnimType : byte { None, Boing, Rotate, Scale }

public readonly record struct OrgelOrnament
{
    [TemplateField] public SceneObject Object { get; init; }

    [TemplateField] public OrgelOrnamentAnimType AnimType { get; init; }
}
