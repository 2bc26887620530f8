using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Nonogram;

/// <summary>The cat below the board. It is glad of a finished lane, starts at a mistake, and answers a tap.</summary>
public sealed class BottomCat : Component, IUIPointerClick
{
    // Lanes finish in quick succession near the end, and the cat is not to draw the eye from the board.
    const double SecondsBetweenCheers = 6;
    const float StartHeight = 26, StartSeconds = 0.35f;

    static readonly SwfSequenceId _lookAround = SwfSequenceId.Of("Sit_Look");

    [TemplateField] UISwfPlayer _player = null!;

    SwfClip? _clip;
    TweenTracker _start;
    double _cheersAgainAt;
    int _mistakeFrame = -1;

    public static IEnumerable<SwfSequenceId> ForeverSit()
    {
        while (true) yield return CatPoseConfig.Instance[CatPoseType.Sit].SampleSequence();
    }

    /// <summary>It listens for as long as the bus lasts.</summary>
    public void Watch(CatType cat, NonogramEventBus bus)
    {
        _clip = CatClipCache.Get(cat);
        _player.PlaySequences(_clip, ForeverSit());
        bus.AfterMistake += (_, _) => Startle();
        bus.AfterFillCellWithStroke += (_, _, isLaneOrMistake) =>
        {
            if (isLaneOrMistake && _mistakeFrame != Clocks.Frame) Cheer();
        };
    }

    public void Rejoice() => Interject(CatSequenceUtils.SitReaction);

    public void OnPointerClick(UIPointerData pointer)
    {
        CatFx.Poke(Node, Vector3.One);
        Rejoice();
    }

    void Cheer()
    {
        if (Clocks.Now < _cheersAgainAt) return;

        _cheersAgainAt = Clocks.Now + SecondsBetweenCheers;
        Rejoice();
    }

    void Startle()
    {
        _mistakeFrame = Clocks.Frame;
        _start.Complete();
        _start = _player.Node.TweenPunchPosition(new(0, StartHeight), StartSeconds, vibrato: 6, elasticity: 0).Track();
        Interject(_lookAround);
    }

    void Interject(SwfSequenceId sequence)
    {
        if (_player.CurrentSequence != sequence) _player.PlaySequences(_clip, ForeverSit().Prepend(sequence));
    }
}
