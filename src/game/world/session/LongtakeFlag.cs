using System.Runtime.CompilerServices;
using Lanternloft.HUD;
using Lanternloft.State;
using Lanternloft.UI;

namespace Lanternloft.World;

/// <summary>Held by celebrations and other long sequences, during which the rest of the home must keep still.</summary>
public sealed partial class LongtakeFlag : IDisposable
{
    readonly HoldCount _holds = new(nameof(LongtakeFlag));

    [InjectOptional] InterruptionBarrier? _interruptionBarrier;
    [InjectOptional] WorldTapMask? _tapMask;
    [InjectOptional] Hud? _hud;
    [InjectOptional] AchievementToastLock? _achievementToastLock;
    [InjectOptional] QuitPopupLock? _quitPopupLock;
    [InjectOptional] CameraScrollLock? _cameraScrollLock;

    HoldBag? _effects;

    public LongtakeFlag() => _holds.Changed += Apply;

    /// <summary>Raised when <see cref="IsHeld"/> changes.</summary>
    public event Action? Changed;

    public bool IsHeld => _holds.Any;

    public Hold Lock([CallerMemberName] string member = "", [CallerFilePath] string file = "") => _holds.Take(member, file);

    public void Dispose()
    {
        _holds.Dispose();
        _effects?.Dispose();
    }

    public override string ToString() => _holds.ToString();

    void Apply()
    {
        try
        {
            _effects?.Dispose();
            _effects = IsHeld ? TakeEffects() : null;
        }
        finally
        {
            Changed.InvokeEach();
        }
    }

    HoldBag TakeEffects()
    {
        using var effects = new HoldBag();
        if (_interruptionBarrier is not null) effects.Add(_interruptionBarrier.Scoped());
        if (_tapMask is not null) effects.Add(_tapMask.Narrowed(LayerBits.WorldCanvas));
        if (_hud is not null) effects.Add(_hud.HideHome());
        if (_achievementToastLock is not null) effects.Add(_achievementToastLock.Lock());
        if (_quitPopupLock is not null) effects.Add(_quitPopupLock.Lock());
        if (_cameraScrollLock is not null) effects.Add(_cameraScrollLock.Lock());
        return effects.Keep();
    }
}

/// <summary>Holds the <see cref="LongtakeFlag"/> while it is enabled.</summary>
public sealed partial class LongtakeFlagBhv : Component
{
    [Inject] LongtakeFlag _longtakeFlag;

    Hold? _longtake;

    protected override void OnEnable() => _longtake = _longtakeFlag.Lock();

    protected override void OnDisable() => _longtake?.Dispose();
}
