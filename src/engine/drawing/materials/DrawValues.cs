namespace Lanternloft.Engine;

/// <summary>Everything that one draw is made with. A property is looked for in the order of the parameters, then in the shader.</summary>
/// <param name="Own">What the renderer itself says, such as its texture.</param>
readonly record struct DrawValues(DrawProps? Own, DrawProps? Props, Material Material)
{
    /// <summary>Values for all shaders. They count where nothing above has one.</summary>
    public static DrawProps Globals { get; } = new();

    public ShaderValue this[ShaderProp prop] => TryGet(prop, out ShaderValue value) ? value : Material.Shader.Defaults.Get(prop);

    public int IntOr(ShaderProp prop, int missing) => TryGet(prop, out ShaderValue value) ? (int)value.Numbers.M11 : missing;

    bool TryGet(ShaderProp prop, out ShaderValue value) =>
        (Own is not null && Own.TryGet(prop, out value))
        || (Props is not null && Props.TryGet(prop, out value))
        || Material.Values.TryGet(prop, out value)
        || Globals.TryGet(prop, out value);
}
