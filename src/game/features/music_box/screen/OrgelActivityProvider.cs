using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Features;

/// <summary>Chooses the music box that the event's screen opens on, and gives it its week.</summary>
public sealed class OrgelActivityProvider(UserData userData, OrgelServant servant, HomeStore homeStore, SaveFlag saveFlag)
    : IInstanceProvider
{
    OrgelEventModel Event => userData.OrgelEvent;

    public async Task<SceneObject> ProvideDeactivatedAsync(InstanceRequest request)
    {
        request.Args.TryGet(out OrgelActivityOpts? opts);
        DateTime now = Chrono.LocalNow();
        servant.UpdateFilbert(StandardTime.FromLocal(now));

        var today = OrgelDate.FromLocal(now);
        OrgelFinish? finish = OrgelAccess.ResolveFinished(Event, today, out bool recorded);
        if (recorded) saveFlag.SetDirty();
        if (opts?.CompletedLevel is null) Event.UpdateCurrent(today, finish);

        OrgelKey key = opts?.InitialOrgel ?? ResolveKey(now);
        B.Prewarm(request.Address);
        OrgelNeeds needs = await OrgelNeeds.LoadAsync(key).UntilCut(request.Lifetime);

        UnlockIfDue(key, today, finish);
        var model = new OrgelActivityModel(needs, now, userData.IsGemAccessible())
        {
            ComesFromPlay = opts is not null,
            CompletedLevel = opts?.CompletedLevel,
            PaysPencil = opts?.PaysPencil ?? false,
            Tutorial = ChooseTutorial(opts),
        };
        SceneObject screen = await request.LoadAndInstantiateAsync(new(model));
        Needs.Hold(screen, needs);
        return screen;
    }

    OrgelKey ResolveKey(DateTime now)
    {
        if (servant.ResolveOrgelKeyForNow(now) is { } key) return key;

        L.E($"Orgel key must be exist at this point: now={now}");
        return new(Month.August, OrgelOrd._1);
    }

    // No transaction tells that this must be saved.
    void UnlockIfDue(OrgelKey key, OrgelDate today, OrgelFinish? finish)
    {
        if (Event.Current is not null || Event.IsUnlocked(key) || key.Month != today.CalcMonth()
            || OrgelAccess.IsHeldByFinish(finish, key, today, out _)) return;

        Event.Unlock(key, today, replaceCurrent: true);
        saveFlag.SetDirty();
    }

    IntroPart ChooseTutorial(OrgelActivityOpts? opts)
    {
        if (homeStore.OrgelIntroSeen == IntroPart.Intro01 && Event.LastPlayed is null) return IntroPart.Intro02;

        return opts?.CompletedLevel is { } level && Event.Current is { } current
            && OrgelAccess.IsTutorialClear(homeStore, Event, current.State, level)
                ? IntroPart.Intro03
                : IntroPart.None;
    }
}
