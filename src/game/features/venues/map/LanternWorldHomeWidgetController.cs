using Lanternloft.Services;
using Lanternloft.State;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>The home's key to the world map.</summary>
public sealed partial class LanternWorldHomeWidgetController : Component
{
    [TemplateField] SceneObject _container = null!;
    [TemplateField] Clickable _clickable = null!;

    [Inject] UserData _userData;
    [Inject] ILanternWorldStarter _starter;

    protected override void OnAwake() => _clickable.OnClick += _ => _starter.StartAsync().Forget();

    protected override void OnEnable() => _container.SetActive(LanternWorldAccess.IsOpenQuietly(_userData));
}
