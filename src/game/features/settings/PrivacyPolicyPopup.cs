using Lanternloft.Services;
using Lanternloft.UI;

namespace Lanternloft.Features;

public enum PrivacyPolicyPopup_EventCode : uint
{
    PrivacyPolicy = 0x3a3fd7e8,
    PrivacyChoices = 0x7b713072,
}

/// <summary>Leads to the privacy policy, and to the choice of personalised ads.</summary>
public sealed partial class PrivacyPolicyPopup : Component, IEventHandler<PrivacyPolicyPopup_EventCode>
{
    [TemplateField] SceneObject _privacyChoicesButton = null!;

    [Inject] ModalOpener _modalOpener;

    public void OnEvent(EngineObject sender, PrivacyPolicyPopup_EventCode eventCode)
    {
        if (eventCode == PrivacyPolicyPopup_EventCode.PrivacyPolicy)
        {
            SceneObject.ExitNearest();
            LinkOpener.OpenPrivacyPolicy();
        }
        // TODO: run the privacy choices once consent exists.
        else _privacyChoicesButton.SetActive(_modalOpener is null);
    }
}
