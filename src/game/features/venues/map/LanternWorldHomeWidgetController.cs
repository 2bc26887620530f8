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

    protected override void OnAwake() => _clickable.OnClick += _ => _starter?.StartAsync().Forget();

    protected override void OnEnable()
    {
        // The gallery shows it without a player.
        if (_userData is not null) _container.SetActive(LanternWorldAccess.IsOpenQuietly(_userData));
    }
}
