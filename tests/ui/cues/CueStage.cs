using Lanternloft.Baker;
using Lanternloft.UI;

namespace Lanternloft.Tests.UI;

/// <summary>Notes what a sheet asks of the code beside it.</summary>
sealed class CueWitness : Component, ICueNotiReceiver, ICueDimHost
{
    public enum Param { Far, Tint, Line }

    [TemplateField, Plays(Params = typeof(Param))] public CuePlayer Cue { get; set; } = null!;

    public HoldCount Dim { get; } = new("Dim");

    public List<CueKey> Heard { get; } = [];

    public Action? OnHeard { get; set; }

    public IDisposable HoldDim() => Dim.Take();

    public void OnCueNoti(CueKey id)
    {
        Heard.Add(id);
        OnHeard?.Invoke();
    }
}

/// <summary>A baked template with the given sheet, and frames to play it in.</summary>
sealed class CueStage : Frames
{
    readonly TestBake _bake = new(new TemplateStep());

    public CueStage(string sheet, string more = "")
    {
        _bake.Write("colors.txt", "Ivory FFF8E9")
            .Write("templates/cues/Hop.cues", "Hop:\n 0 . y to 10 0.5s Linear")
            .Write("templates/Screen.cues", sheet)
            .Write("templates/Screen.xml", $"""
                <template>
                  <rect>
                    <CueWitness cue="."/>
                    <rect slot="A"><UISolid/></rect>
                    <rect slot="B" pos="30 40" scale="2"><Clickable/></rect>
                    <node slot="Inner" cues="Hop"/>
                    {more}
                  </rect>
                </template>
                """)
            .Bake();
        Root = _bake.Load<Template>("Screen").Instantiate(parent: null);
    }

    public SceneObject Root { get; }

    public CueWitness Witness => Root.Get<CueWitness>()!;

    public CuePlayer Player => Witness.Cue;

    public RectNode this[string slot] => Root.Get<Slots>()!.Get(slot).Rect!;

    public Task Play(string seq, float delay = 0) => Player.PlayAsync(CueKey.Of(seq), delay);

    /// <summary>Frames of an eighth of a second, which add up without rounding.</summary>
    public void Eighths(int count) => Step(count, seconds: 0.125);

    public void AssertHeard(params string[] names) => Assert.Equal(names.Select(CueKey.Of), Witness.Heard);

    public override void Dispose()
    {
        base.Dispose();
        _bake.Dispose();
    }
}
