using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Nonogram;

public interface ICrossKeyDelegate
{
    void HandlePressed(Coord delta);

    void HandleReleased();
}

/// <summary>The four-way key, which W, A, S and D press too. One arm is down at a time: the one that was pressed last.</summary>
public sealed class CrossKey : Component, IClickablePressedHandler, IClickableReleasedHandler
{
    [TemplateField] Clickable _button = null!;

    /// <summary>In the order of <see cref="DirUtils.All"/>, each named by its direction's letter.</summary>
    [TemplateField] UIButtonGraphic[] _arms = [];

    ICrossKeyDelegate? _delegate;
    TouchManager? _touch;
    Dir? _pressed;
    bool _isDownByKey;

    public static Key KeyOf(Dir dir) => dir switch { Dir.L => Key.A, Dir.R => Key.D, Dir.B => Key.S, _ => Key.W };

    public void Bind(ICrossKeyDelegate handler, TouchManager touch) => (_delegate, _touch) = (handler, touch);

    void IClickablePressedHandler.OnPressed(Clickable clickable, UIPointerData pointer)
    {
        if (ArmOf(pointer) is { } dir) Press(dir, byKey: false);
    }

    void IClickableReleasedHandler.OnReleased(Clickable clickable, UIPointerData pointer)
    {
        if (ArmOf(pointer) == _pressed) Release();
    }

    protected override void OnUpdate()
    {
        if (_isDownByKey && _pressed is { } held && !(RawInput.KeyHeld(KeyOf(held)) && GameInput.Reaches(_button, _touch)))
            Release();

        foreach (Dir dir in DirUtils.All)
            if (RawInput.KeyDown(KeyOf(dir)) && GameInput.Reaches(_button, _touch)) Press(dir, byKey: true);
    }

    protected override void OnDisable() => Release();

    static Dir? ArmOf(UIPointerData pointer) => pointer.pressRaycast.target is { } arm ? DirUtils.Parse(arm.Name) : null;

    void Press(Dir dir, bool byKey)
    {
        Release();
        (_pressed, _isDownByKey, _arms[dir.Idx()].IsPressed) = (dir, byKey, true);
        _delegate?.HandlePressed(new Coord(dir));
    }

    void Release()
    {
        if (_pressed is not { } dir) return;

        (_pressed, _isDownByKey, _arms[dir.Idx()].IsPressed) = (null, false, false);
        _delegate?.HandleReleased();
    }
}
