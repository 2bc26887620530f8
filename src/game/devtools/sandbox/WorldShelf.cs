using Lanternloft.GameRules;
using Lanternloft.UI;
using Lanternloft.World;

namespace Lanternloft.Devtools;

public sealed class WorldShelf : ISandboxShelf
{
    const float VeiledSeconds = 1;

    int _grade, _look;

    public IEnumerable<SandboxFlow> Flows =>
    [
        new("Veil", di => VeilAsync(di, ScreenTransitionStyle.Default)),
        new("Crown veil", di => VeilAsync(di, ScreenTransitionStyle.ForNonogramGrade(AscensionGrade.G1 + (byte)(_grade++ % 3)))),
        new("Leaf veil", di => VeilAsync(di, ScreenTransitionStyle.Otherland)),
        new("Guide", GuideAsync),
        new("Voice", di => di.Resolve<DivineMessagePlayer>().PlayAsync(TK(Lines.Sample.Paragraph), ducking: true)),
        Act("Reload", di => di.Resolve<HomeReloader>().ReloadNow(HomeEntryKind.Reorder)),
        Act("Bars", di => LetterboxBars.Of(di.Resolve<UICanvas>()).Show(LetterboxLooks.All[++_look % LetterboxLooks.All.Count], false)),
        Act("Filter", _ => ColorBlindMode.Enabled = !ColorBlindMode.Enabled),
    ];

    static SandboxFlow Act(string name, Action<DiContainer> act) => new(name, di =>
    {
        act(di);
        return Task.CompletedTask;
    });

    static async Task VeilAsync(DiContainer di, ScreenTransitionStyle style)
    {
        using (await di.Resolve<ScreenTransition>().EnterAsync(style)) await Wait.Seconds(VeiledSeconds);
    }

    static async Task GuideAsync(DiContainer di)
    {
        Node sandbox = Scenes.Find<Sandbox>()!.Node;
        PointerGuideLayer guide = await di.Resolve<PointerGuider>().CreateAsync(sandbox.FindDeep("Veil")!);
        guide.KeepPointerClear(0);
        guide.SetTappable(false);
        await Wait.Seconds(1.5, guide.Lifetime);

        const float Sec = PointerGuideLayer.PointerFadeSec;
        await guide.HopToAsync(sandbox.FindDeep("Guide")!, PointerGuideFit.Frame, Sec, Sec, guide.Lifetime);
        guide.SetTappable(true);
    }
}
