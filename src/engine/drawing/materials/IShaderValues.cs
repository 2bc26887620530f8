namespace Lanternloft.Engine;

/// <summary>What materials and draw props have in common. Properties that a shader lacks are kept and ignored.</summary>
public interface IShaderValues
{
    void Set(ShaderProp prop, in ShaderValue value);

    /// <summary>Zeros and no texture for a property that has no value.</summary>
    ShaderValue Get(ShaderProp prop);
}

public static class ShaderValues
{
    extension(IShaderValues values)
    {
        public float GetFloat(ShaderProp prop) => values.Get(prop).Numbers.M11;

        public Vector4 GetVector(ShaderProp prop) => values.Get(prop).Numbers.X;

        public Color GetColor(ShaderProp prop)
        {
            Vector4 channels = values.GetVector(prop);
            return new(channels.X, channels.Y, channels.Z, channels.W);
        }

        public Texture? GetTexture(ShaderProp prop) => values.Get(prop).Texture;
    }
}
