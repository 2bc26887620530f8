namespace Lanternloft.UI;

public interface IBackKeyReceiver
{
    /// <summary>The key was pressed.</summary>
    /// <returns>Whether it is dealt with; otherwise the receiver below is asked.</returns>
    bool InvokeByInput();

    /// <summary>A back button on the screen, or code, asks to go back.</summary>
    void InvokeByIntention();

    /// <summary>Asks the nearest receiver at or above the component to go back.</summary>
    static void InvokeNearestByIntention(Component from)
    {
        switch (from.SceneObject.GetUp<IBackKeyReceiver>())
        {
            case null: L.E("No IBackKeyReceiver found.", from); break;
            case Component { IsActive: false }: L.E("IBackKeyReceiver is not active and enabled.", from); break;
            case var receiver: receiver.InvokeByIntention(); break;
        }
    }
}

/// <summary>Stands in the back key's stack while it is enabled, above all that were enabled before it.</summary>
public sealed class BackKeyReceiver : Component, IBackKeyReceiver
{
    BackKeyDispatcher? _dispatcher;
    IBackKeyDelegate? _delegate;

    /// <summary>Whether its panel has the keyboard: no other lies above it, and the back key is not locked.</summary>
    public bool HasKeyboard => _dispatcher is null || (_dispatcher.IsTop(this) && !_dispatcher.CheckBlocked());

    public void Attach(BackKeyDispatcher dispatcher) => _dispatcher = dispatcher;

    public void Connect(IBackKeyDelegate handler)
    {
        _delegate = handler;
        if (IsActive) _dispatcher?.Push(this);
    }

    public void Disconnect()
    {
        _dispatcher?.Remove(this);
        _delegate = null;
    }

    /// <summary>Changes who answers, and keeps the place in the stack.</summary>
    public void Replace(IBackKeyDelegate handler) => _delegate = handler;

    /// <summary>Without a delegate it lets the key pass.</summary>
    public bool InvokeByInput()
    {
        if (IsActive) return _delegate?.Invoke() ?? false;

        L.E("Must be active and enabled to receive back key input.", this);
        return false;
    }

    public void InvokeByIntention()
    {
        if (_dispatcher is null) L.E("Not connected to dispatcher.", this);
        else if (!_dispatcher.CheckBlocked()) _delegate?.Invoke();
    }

    protected override void OnEnable() => _dispatcher?.Push(this);

    protected override void OnDisable() => _dispatcher?.Remove(this);
}

/// <summary>Makes the <see cref="Clickable"/> beside it do what the back key does.</summary>
public sealed class BackKeyButton : Component, IClickableClickHandler
{
    void IClickableClickHandler.OnClick(Clickable clickable, UIPointerData pointer) =>
        IBackKeyReceiver.InvokeNearestByIntention(this);
}
