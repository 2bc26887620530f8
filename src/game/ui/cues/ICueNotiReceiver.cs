namespace Lanternloft.UI;

/// <summary>Hears the notifications of the <see cref="CuePlayer"/> on its own object.</summary>
public interface ICueNotiReceiver
{
    void OnCueNoti(CueKey id);
}

/// <summary>Hears them as the members of an enum. The bake fails unless the sheet sends exactly these.</summary>
public interface ICueNotiReceiver<TNoti> : ICueNotiReceiver where TNoti : struct, Enum
{
    private static readonly Dictionary<CueKey, TNoti> _byKey = Enum.GetValues<TNoti>().ToDictionary(noti => (CueKey)noti);

    void OnCueNoti(TNoti noti);

    void ICueNotiReceiver.OnCueNoti(CueKey id) => OnCueNoti(_byKey.TryGetValue(id, out TNoti noti)
        ? noti
        : throw new ArgumentOutOfRangeException(nameof(id), id, $"{typeof(TNoti).Name} has no such notification."));
}
