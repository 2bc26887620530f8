namespace Lanternloft.State;

public static class SaveSlotExtensions
{
    /// <summary>The saved player, or else a new one, for whom an unreadable save is set aside first.</summary>
    /// <param name="logEvent">Takes the name of an analytics event.</param>
    public static UserData LoadOrNewb(this ISaveSlot save, Action<string>? logEvent = null)
    {
        UserData? saved = null;
        SafeIO.Attempt(() => saved = save.Read());
        if (saved is not null) return saved;

        if (save.SetAside()) logEvent?.Invoke("Save_Unreadable");
        return UserData.Newb(GameDate.Today());
    }
}
