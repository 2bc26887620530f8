using Lanternloft.Content;

namespace Lanternloft.Tower;

/// <summary>Beside a room's wall. It asks for the room's sharp picture while a camera is too near for the plain one.</summary>
public sealed class BoxSharpener : Component
{
    const float UnnoticedEnlargement = 1.1f;

    MeshRenderer _wall = null!;

    public BoxAtlas? Atlas { get; set; }

    protected override void OnAwake() => _wall = SceneObject.Get<MeshRenderer>()!;

    protected override void OnUpdate()
    {
        if (_wall.IsVisible && _wall.PixelsPerUnit > BoxAtlas.PlainPixelsPerUnit * UnnoticedEnlargement) Atlas?.Sharpen();
    }
}
