using System.Text;

namespace Lanternloft.Engine;

/// <summary>A file that the engine does not look into.</summary>
public sealed class RawAsset(byte[] bytes) : Asset, IStoredAsset<RawAsset>
{
    public byte[] Bytes => bytes;

    /// <summary>The bytes read as UTF-8.</summary>
    public string Text => field ??= Encoding.UTF8.GetString(bytes).TrimStart('\uFEFF');

    public void Write(AssetWriter writer) => writer.WriteArray(bytes);

    public static RawAsset Read(AssetReader reader) => new(reader.ReadArray<byte>());
}
