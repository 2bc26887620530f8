using Lanternloft.Content;
using Lanternloft.Features;
using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.UI;

namespace Lanternloft.Devtools;

/// <summary>Each music box by itself, to be played with: locked, under way or finished, with its scenes.</summary>
public sealed class MusicBoxSheet : LeafedSheet
{
    static readonly OrgelKey[] _keys = [.. OrgelUtils.TraverseOrgelKeys()];

    [TemplateField] OrgelActor _box = null!;
    [TemplateField] Clickable _fewer = null!, _more = null!, _place = null!, _finish = null!;
    [TemplateField] OrnamentPlaceFx _placeFx = null!;
    [TemplateField] NonogramLevelGraphic _picture = null!;
    [TemplateField] Template _completeFx = null!;
    [TemplateField, Plays(typeof(Seq))] CuePlayer _cue = null!;

    OrgelKey _key;
    int _completed = OrgelState.LevelCount;
    bool _busy;

    enum Seq { Place }

    protected override int Count => _keys.Length;

    protected override void OnAwake()
    {
        _fewer.OnClick += _ => Fill(Math.Max(0, _completed - 1));
        _more.OnClick += _ => Fill(Math.Min(OrgelState.LevelCount, _completed + 1));
        _place.OnClick += _ => PlayAloneAsync(PlaceAsync).Forget();
        _finish.OnClick += _ => PlayAloneAsync(FinishAsync).Forget();
        _box.OnClickOrnament += _box.SetSelected;
    }

    protected override string Show(int number)
    {
        _key = _keys[number];
        Fill(_completed);
        return $"{_key}";
    }

    void Fill(int completedLevels)
    {
        _completed = completedLevels;
        OrgelState state = MusicBoxSamples.StateOf(_key, completedLevels);
        _box.FillContent(state, MusicBoxSamples.Load(_key), clickable: true, setOrnamentVisibility: true);
        _box.SetSpringLive(state.IsCompleted);
        if (state.IsCompleted) _box.RunOrnamentWave();
        else _box.SetSelected(OrgelUtils.LevelFromIdx((byte)completedLevels));
    }

    async Task PlayAloneAsync(Func<Task> scene)
    {
        if (_busy) return;

        _busy = true;
        try
        {
            await scene();
        }
        finally
        {
            _busy = false;
        }
    }

    /// <summary>The next ornament is won.</summary>
    async Task PlaceAsync()
    {
        OrgelLevel level = OrgelUtils.LevelFromIdx((byte)(_completed % OrgelState.LevelCount));
        _completed = level.Idx() + 1;
        OrgelState state = OrgelState.CreateUnlocked(_key);
        for (OrgelLevel won = OrgelLevel.First; won <= level; won++) state.SetCompleted(won);
        _box.FillContent(state, MusicBoxSamples.Load(_key), clickable: true, setOrnamentVisibility: true);

        Node home = _placeFx.Node.Parent!;
        Node place = _box.SetUpOrnamentForLongtake(level, out RenderTexture ornament, out Vector2 pivot);
        _placeFx.Node.SetParent(place);
        _placeFx.Node.LocalPosition = default;
        _placeFx.AcquireSilhouetteRenderTexture(ornament, pivot);
        _picture.SetLevel(_key.CalcLevel(level), preferEasy: false);

        await _cue.PlayAsync(Seq.Place);
        _box.RevealOrnamentWithOutlineFade(level);
        _placeFx.Node.SetParent(home);
    }

    async Task FinishAsync()
    {
        OrgelState state = OrgelState.CreateUnlocked(_key);
        state.SetProgressAllCompleted();
        _box.FillContent(state, MusicBoxSamples.Load(_key), clickable: true, setOrnamentVisibility: true);
        _box.SetSpringLive(false);
        _box.SetUpForCompleteLongtake();
        OrgelCompleteFx fx = _box.AdoptCompleteFx(_completeFx.Instantiate(_box.Node, active: false));
        fx.Spring += () =>
        {
            _box.RunOrnamentWave();
            _box.SetSpringLive(true);
        };
        await _box.PlayCompleteFxAsync(fx);
        _box.DestroyCompleteFx();
        _completed = OrgelState.LevelCount;
    }
}
