namespace Lanternloft.UI;

/// <summary>
/// Hands the best recipes that the motor can play to the platform once, and then plays them by number. It never throws.
/// </summary>
public static class AndroidHaptics
{
    const char Unplayable = '-';

    static IHaptics? _motor;
    static string? _tierCode;

    public static bool IsSupported => TierCode?.AsSpan().ContainsAnyExcept(Unplayable) ?? false;

    /// <inheritdoc cref="AndroidHapticPlan.TierCode"/>
    public static string? TierCode => TryDefine() ? _tierCode : null;

    /// <summary>Called once, at boot.</summary>
    public static void Start()
    {
        (_motor, _tierCode) = (Platform.Haptics, null);
        try
        {
            _motor.Start();
        }
        catch (Exception error)
        {
            GiveUp(error);
        }
    }

    public static void Play(TapticFeedbackType type)
    {
        if (type == TapticFeedbackType.None || TierCode is not { } code) return;
        if (code[type - TapticFeedbackType.Light] == Unplayable) return;

        try
        {
            _motor?.Play((int)type);
        }
        catch (Exception error)
        {
            L.E(error);
        }
    }

    /// <summary>False while the platform cannot say what its motor does; it is asked again the next time.</summary>
    public static bool TryDefine()
    {
        if (_tierCode is not null) return true;

        try
        {
            if (AndroidVibratorCaps.TryFromWire(_motor?.Capabilities(), out AndroidVibratorCaps caps))
                _tierCode = DefineAll(caps);
        }
        catch (Exception error)
        {
            GiveUp(error);
        }
        return _tierCode is not null;
    }

    static string DefineAll(AndroidVibratorCaps caps) => string.Concat(AndroidHapticPlan.Types
        .Zip(AndroidHapticPlan.TierCode(caps), (type, letter) => Define(type, caps) ? letter : Unplayable));

    static bool Define(TapticFeedbackType type, AndroidVibratorCaps caps)
    {
        if (AndroidHapticPlan.Select(type, caps) is not { } recipe) return false;

        try
        {
            _motor!.Define((int)type, (int)recipe.Tier, AndroidHapticPlan.Rank(type), recipe.LengthMs, recipe.MinGapMs,
                recipe.WireInts(), recipe.WireFloats());
            return true;
        }
        catch (Exception error)
        {
            L.E($"Define failed - type={type} tier={recipe.Tier} {error}");
            return false;
        }
    }

    static void GiveUp(Exception error)
    {
        L.E(error);
        _motor = null;
    }
}
