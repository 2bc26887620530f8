using Lanternloft.State;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>Draws the eye to the difficulty key while it is enabled, until the hard pictures are opened.</summary>
public sealed partial class DifficultyFocus : Component
{
    [TemplateField, Plays(typeof(Seq))] CuePlayer _cue = null!;

    [Inject] UserPref _pref;

    enum Seq { Enter, Rest }

    protected override void OnEnable() => _cue.PlayAsync(Seq.Enter).Quietly().Forget();

    protected override void OnUpdate()
    {
        if (_pref.NonogramHardModeUnlocked.Value) Enabled = false;
    }

    protected override void OnDisable()
    {
        _cue.Stop();
        _cue.PlayInstant(Seq.Rest);
    }
}
