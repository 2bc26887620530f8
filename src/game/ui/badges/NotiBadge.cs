namespace Lanternloft.UI;

public enum NotiBadgeKeySource : uint
{
    /// <summary>The group that is set on the badge.</summary>
    SerializedGroup,

    /// <summary>The provider that is set on the badge.</summary>
    SerializedRef,

    /// <summary>The nearest provider at or above the badge.</summary>
    Parent,
}

/// <summary>Fills its rectangle with a dot if there is something new when it is enabled, until that is consumed.</summary>
public sealed partial class NotiBadge : Component, IDeferredOwner<RectNode>
{
    [TemplateField] NotiBadgeKeySource _keySource = NotiBadgeKeySource.SerializedRef;
    [TemplateField] NotiBadgeGroup _keySourceGroup;
    [TemplateField] INotiBadgeKeyProvider? _keySourceRef;
    [TemplateField] bool _clippable;
    [TemplateField] Clickable? _consumeOnClick;

    [Inject] NotiBadgeMgr? _mgr;

    NotiBadgeKey _key;
    DeferredInstance<RectNode>? _visual;
    bool _listeningConsume;

    void IDeferredOwner<RectNode>.OnRaised(RectNode dot)
    {
        dot.Stretch();
        if (_clippable) Clippable.MakeTreeGraphicClippable(dot.SceneObject);
    }

    internal void HideDot() => _visual?.Hide();

    protected override void OnEnable()
    {
        // The gallery shows templates without injecting them.
        if (_mgr is null) return;

        _key = ResolveKey();
        if (!_mgr.Check(_key))
        {
            HideDot();
            return;
        }

        (_visual ??= new(Address.NotiBadge, Node, this, di: null, Lifetime)).Show();
        _mgr.ListenConsume(_key, this);
        _listeningConsume = true;
        _consumeOnClick?.OnClick += Consume;
    }

    protected override void OnDisable()
    {
        if (!_listeningConsume.ToFalse()) return;

        _mgr!.UnlistenConsume(_key.Group, this);
        _consumeOnClick?.OnClick -= Consume;
    }

    NotiBadgeKey ResolveKey() => _keySource switch
    {
        NotiBadgeKeySource.SerializedGroup => NotiBadgeKey.FromGroup(_keySourceGroup),
        NotiBadgeKeySource.SerializedRef =>
            _keySourceRef?.GetKey() ?? throw new InvalidOperationException($"Badge '{Name}' names no provider of its key."),
        NotiBadgeKeySource.Parent => this.RequireUpwards<INotiBadgeKeyProvider>().GetKey(),
        _ => throw new ArgumentOutOfRangeException(nameof(_keySource)),
    };

    void Consume(Clickable clicked) => _mgr!.Consume(_key);
}
