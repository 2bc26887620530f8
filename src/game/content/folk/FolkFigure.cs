using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Content;

/// <summary>Keeps one of the folk alive on a canvas: it breathes and blinks, and talks while its lines are typed.</summary>
public sealed class FolkFigure : Component
{
    public static readonly SwfSequenceId Idle = SwfSequenceId.Of("Idle"), Talk = SwfSequenceId.Of("Talk");

    static readonly SwfSequenceId _wave = SwfSequenceId.Of("Wave");

    [TemplateField] UISwfPlayer _player = null!;
    [TemplateField] SwfClip? _clip;

    IAssetOp<SwfClip>? _loading;
    SwfSequenceId? _gesture;
    SwfSequenceId _rest = Idle, _talk = Talk;

    /// <summary>Its mouth moves while this types.</summary>
    [TemplateField] public TypeWriter? Voice { get; set; }

    public SwfSequenceId Doing => _player.CurrentSequence;

    SwfSequenceId Wanted => Voice is { IsTyping: true } ? _talk : _rest;

    /// <summary>Becomes somebody else, and shows nobody until that one has loaded.</summary>
    public void Show(IAssetOp<SwfClip> load)
    {
        (_loading, _clip, _gesture) = (load, null, null);
        Restart();
        load.AddOnComplete(clip =>
        {
            if (IsDestroyed || load != _loading) return;

            _clip = clip;
            Restart();
        });
    }

    /// <summary>From now on it rests and talks in the sequences whose names begin so, such as "TearfulIdle".</summary>
    public void SetMood(string mood)
    {
        (_rest, _talk) = (SwfSequenceId.Of(mood + "Idle"), SwfSequenceId.Of(mood + "Talk"));
        if (IsActive) Restart();
    }

    public void Wave() => Play(_wave);

    /// <summary>Does one of its own sequences once, such as the carpenter's "Hammer".</summary>
    public void Play(SwfSequenceId gesture)
    {
        _gesture = gesture;
        if (IsActive) Restart();
    }

    /// <summary>Does that sequence from now on, in place of standing idle.</summary>
    public void Stay(SwfSequenceId sequence) => Play(_rest = sequence);

    protected override void OnEnable() => Restart();

    protected override void OnUpdate()
    {
        if (_clip is not null && Doing != Wanted && (Doing == _rest || Doing == _talk)) Restart();
    }

    void Restart() => _player.PlaySequences(_clip, Sequences());

    IEnumerator<SwfSequenceId> Sequences()
    {
        while (true)
        {
            SwfSequenceId next = _gesture ?? Wanted;
            _gesture = null;
            yield return next;
        }
    }
}
