using System.Diagnostics.CodeAnalysis;
using Lanternloft.App;
using Lanternloft.HUD;
using Lanternloft.State;
using Lanternloft.Text;
using Lanternloft.UI;
using Lanternloft.World;

namespace Lanternloft.Devtools;

/// <summary>
/// A home for a throw-away player that has nothing in it but buttons, each of which starts one flow of the game.
/// </summary>
public sealed class Sandbox : Component
{
    [TemplateField] RectNode _buttons = null!;
    [TemplateField] Template _button = null!;

    [UnconditionalSuppressMessage("Trimming", "IL2026", Justification = "No class of the game is ever trimmed.")]
    static IEnumerable<SandboxFlow> Flows => typeof(Sandbox).Assembly.GetTypes()
        .Where(type => type.IsClass && type.IsAssignableTo(typeof(ISandboxShelf)))
        .OrderBy(type => type.Name, StringComparer.Ordinal)
        .SelectMany(type => ((ISandboxShelf)Activator.CreateInstance(type)!).Flows);

    public static IEnumerable<string> Names => Flows.Select(flow => flow.Name);

    /// <param name="started">The names of flows to start at once.</param>
    public static void Open(params string[] started)
    {
        var scopes = LaunchScopes.Bare();
        scopes.OpenHome(UserData.Newb(Chrono.Now()));
        scopes.Home.Resolve<Hud>().SetHomeUp(true);

        // The home may have been built anew behind the veil.
        scopes.App.Resolve<ScreenTransition>().ExitStarted += () => scopes.Home.Resolve<Hud>().SetHomeUp(true);

        var sandbox = BuiltIn.Instantiate<Sandbox>(nameof(Sandbox), scopes.App.Resolve<UICanvas>().Content);
        sandbox.Node.SetFirst();
        scopes.Home.Resolve<HomeVisibilityList>().Add(sandbox.SceneObject);
        foreach (SandboxFlow flow in Flows)
        {
            sandbox.AddButton(flow.Name, () => flow.Start(scopes.Home));
            if (started.Contains(flow.Name)) flow.Start(scopes.Home).Forget();
        }
    }

    internal void AddButton(string name, Func<Task> start)
    {
        SceneObject button = Obj.Instantiate(_button, _buttons);
        button.Name = name;
        button.GetDown<LText>(Search.Any)!.SetLiteral(name);
        button.Get<Clickable>()!.OnClick += _ => start().Forget();
    }
}
