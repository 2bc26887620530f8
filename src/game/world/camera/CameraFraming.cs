namespace Lanternloft.World;

/// <summary>How much of the world must be in view, whatever the shape of the window.</summary>
public readonly record struct CameraSize
{
    /// <summary>The world reaches that far to either side of the tower's middle.</summary>
    public const float HomeHalfWidth = 9;

    readonly float _halfWidth, _orthoSize;

    CameraSize(float halfWidth, float orthoSize) => (_halfWidth, _orthoSize) = (halfWidth, orthoSize);

    public static CameraSize Home => Across(HomeHalfWidth);

    public static CameraSize Across(float halfWidth) => new(halfWidth, 0);

    public static CameraSize Tall(float orthoSize) => new(0, orthoSize);

    public CameraSize AtLeastTall(float orthoSize) => new(_halfWidth, MathF.Max(orthoSize, _orthoSize));

    public CameraSize ZoomedIn(float magnification) => new(_halfWidth / magnification, _orthoSize / magnification);

    /// <returns>The orthographic size.</returns>
    public float Resolve(float aspect) => MathF.Max(CameraExtensions.OrthoSizeToBe(_halfWidth, aspect), _orthoSize);

    /// <inheritdoc cref="Resolve(float)"/>
    public float Resolve(Camera camera) => Resolve(camera.Aspect);

    public override string ToString() => _halfWidth == 0 ? $"Tall({_orthoSize})"
        : _orthoSize == 0 ? $"Across({_halfWidth})"
        : $"Across({_halfWidth}).AtLeastTall({_orthoSize})";
}

/// <summary>A wish for the camera's place and size. What is left out stays as it is.</summary>
/// <param name="Within">How far from the middle the view may reach; without it, to the edge of the world.</param>
public readonly record struct CameraFraming(float? X = null, float? Y = null, CameraSize? Size = null, float? Within = null)
{
    public static CameraFraming At(Vector2 pos, CameraSize? size) => new(pos.X, pos.Y, size);

    public CameraAim Resolve(Camera camera)
    {
        float? orthoSize = Size?.Resolve(camera);
        return new CameraAim(X is { } x ? Bound(x, orthoSize ?? camera.OrthographicSize, camera.Aspect) : null, Y, orthoSize);
    }

    public float Bound(float x, float orthoSize, float aspect)
    {
        float room = (Within ?? CameraSize.HomeHalfWidth) - orthoSize * aspect;
        return room > 0 ? Math.Clamp(x, -room, room) : 0;
    }

    public override string ToString() => $"(x={X}, y={Y}, size={Size}, within={Within})";
}

/// <summary>A framing as it comes out in the present window.</summary>
public readonly record struct CameraAim(float? X, float? Y, float? OrthoSize)
{
    /// <summary>The aim after that share of the way from another to this one.</summary>
    public CameraAim From(CameraAim from, float t)
    {
        t = Math.Clamp(t, 0, 1);
        return new CameraAim(Mix(from.X, X), Mix(from.Y, Y), Mix(from.OrthoSize, OrthoSize));

        float? Mix(float? start, float? end) => start is null ? end : start + (end - start) * t;
    }

    public void Apply(Camera camera)
    {
        Vector3 at = camera.Node.Position;
        camera.Node.Position = new Vector3(X ?? at.X, Y ?? at.Y, at.Z);
        if (OrthoSize is { } size) camera.OrthographicSize = size;
    }

    public override string ToString() => $"(x={X}, y={Y}, orthoSize={OrthoSize})";
}
