namespace Lanternloft.World;

/// <summary>Scales the sprite beside it, a child of a camera, over all that the camera sees.</summary>
public sealed class CameraViewCover : Component
{
    const float Bleed = 1.05f;

    Camera? _camera;
    Vector2 _spriteSize, _fitted;

    public void Follow(Camera camera)
    {
        Sprite sprite = SceneObject.Get<SpriteRenderer>()?.Sprite
            ?? throw new InvalidOperationException($"'{Name}' has a CameraViewCover, but no sprite to cover the view with.");
        (_camera, _spriteSize, _fitted) = (camera, sprite.Bounds.Size.XY(), Vector2.Zero);
        Fit();
    }

    protected override void OnLateUpdate() => Fit();

    void Fit()
    {
        if (!_camera.IsAlive()) return;

        var view = new Vector2(_camera.OrthographicSize, _camera.Aspect);
        if (view == _fitted) return;

        _fitted = view;
        float height = 2 * _camera.OrthographicSize * Bleed;
        Node.SetScaleXY1(new Vector2(height * _camera.Aspect, height) / _spriteSize);
    }
}
