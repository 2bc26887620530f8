using System.Runtime.CompilerServices;

namespace Lanternloft.World;

/// <summary>Keeps all cats in their seats while anybody pins them, as a scene that has staged them does.</summary>
public sealed class CatAnchorShuffleFlag : IDisposable
{
    readonly HoldCount _pins = new(nameof(CatAnchorShuffleFlag));

    public static implicit operator bool(CatAnchorShuffleFlag flag) => flag._pins.Any;

    public Hold Pin([CallerMemberName] string member = "", [CallerFilePath] string file = "") => _pins.Take(member, file);

    public void Dispose() => _pins.Dispose();

    public override string ToString() => _pins.ToString();
}
