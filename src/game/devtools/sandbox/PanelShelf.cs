using Lanternloft.GameRules;
using Lanternloft.HUD;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Devtools;

/// <summary>Popups, a screen, the kinds of dialog, and the spinner.</summary>
public sealed class PanelShelf : ISandboxShelf
{
    public IEnumerable<SandboxFlow> Flows =>
    [
        new("Popups", di => di.Resolve<PopupStack>().OpenAsync(AddressUtils.Of("SamplePopup"))),
        new("Screen", di => di.Resolve<ActivityManager>().OpenAsync(AddressUtils.Of("SampleScreen"))),
        new("Dialogs", di => AskEachKindAsync(di.Resolve<ModalOpener>())),
        new("Spinner", di => Wait.Seconds(2.5).AsTask().WithSpinner(di.Resolve<Spinner>())),
    ];

    static async Task AskEachKindAsync(ModalOpener modals)
    {
        ModalForm offer = Form("A bright idea", "Miso thinks she knows where the next square goes. Shall we ask her?");
        await modals.PromptAsync(offer.YesGold_NoLater(new Gold(45)), AddressUtils.Of("SamplePicture"));
        await modals.NotEnoughPencil_Route();
        await modals.PromptAsync(Form("Start again?", "All the squares you have filled will be rubbed out.")
            .Yes(TextForm.Literal("Rub out")).No(TextForm.Literal("Keep going")).YesGivesUp());
        await modals.PromptAsync(ModelOpenerUtils.StorageFull());
        await modals.PromptAsync(ModelOpenerUtils.NotSaved());

        string rules = string.Join("\n\n", Enumerable.Range(1, 9).Select(rule => $"<b>Rule {rule}.</b> The cat was here first."));
        await modals.PromptAsync(Form("House rules", "").Markup(rules).Scroll().HideNo());
    }

    static ModalForm Form(string title, string text) => new(TextForm.Literal(title), TextForm.Literal(text));
}
