namespace Lanternloft.UI;

/// <summary>Plays effects on a pool of voices, within the caps and cooldowns of their definitions.</summary>
public sealed class SfxPlayerImpl(AudioGroup audioOut, SceneObject sourceContainer)
{
    readonly List<SourceSlot> _slots = [];
    readonly Dictionary<SfxDef, double> _lastPlayedAt = [];
    readonly List<WaitingPlay> _waiting = [];

    public void Play(SfxDef sfx, float volumeMul = 1, float pitchMul = 1, SfxFades fades = default)
    {
        if (!sourceContainer.IsAlive()) return;

        var play = new WaitingPlay(sfx.Pick(), volumeMul, pitchMul, fades);
        int waiting = CountWaiting(play.Def);
        if (waiting == 0 && !IsCoolingDown(play.Def)) Start(play);
        else if (waiting < play.Def.Queue) _waiting.Add(play);
    }

    internal void Update()
    {
        if (!sourceContainer.IsAlive()) return;

        for (int i = 0; i < _waiting.Count; i++)
        {
            if (IsCoolingDown(_waiting[i].Def)) continue;

            Start(_waiting[i]);
            _waiting.RemoveAt(i--);
        }
        foreach (SourceSlot slot in _slots) slot.Update();
    }

    bool IsCoolingDown(SfxDef sfx) => _lastPlayedAt.TryGetValue(sfx, out double last) && HeldClock.Now - last < sfx.Cooldown;

    int CountWaiting(SfxDef sfx)
    {
        int count = 0;
        foreach (WaitingPlay play in _waiting)
            if (play.Def == sfx) count++;
        return count;
    }

    void Start(WaitingPlay play)
    {
        SfxDef sfx = play.Def;
        if (sfx.Cooldown > 0) _lastPlayedAt[sfx] = HeldClock.Now;
        if (sfx.MaxVoices > 0) MakeRoomFor(sfx);
        FreeSlot().Start(sfx, sfx.SampleVolume() * play.VolumeMul, sfx.SamplePitch() * play.PitchMul, play.Fades);
    }

    void MakeRoomFor(SfxDef sfx)
    {
        SourceSlot? oldest = null;
        int sounding = 0;
        foreach (SourceSlot slot in _slots)
        {
            if (slot.Def != sfx || slot.Stolen || slot.IsFree) continue;

            sounding++;
            if (oldest is null || slot.PlayedAt < oldest.PlayedAt) oldest = slot;
        }
        if (sounding >= sfx.MaxVoices) oldest!.Steal();
    }

    SourceSlot FreeSlot()
    {
        foreach (SourceSlot slot in _slots)
            if (slot.IsFree) return slot;

        _slots.Add(new SourceSlot(SilentSource.Add(sourceContainer, audioOut)));
        return _slots[^1];
    }

    readonly record struct WaitingPlay(SfxDef Def, float VolumeMul, float PitchMul, SfxFades Fades);
}
