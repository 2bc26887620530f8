using Lanternloft.Text;
using Lanternloft.UI;
using Lanternloft.Views;

namespace Lanternloft.Dialogues;

/// <summary>Deals out the answers to a close-up's question, one by one, and waits for the player's pick.</summary>
public sealed class ChoiceSelector : Component
{
    const float DealSec = 0.3f, PageMargin = 44;

    /// <summary>The paper under the question and its answers.</summary>
    [TemplateField] RectNode _page = null!;

    [TemplateField] LText _questionText = null!;
    [TemplateField] Clickable[] _choices = [];

    public async Task<int> PromptChoicesAsync(ushort question, ushort[] choices, TextsetId textset, CancellationToken ct)
    {
        _questionText.SetText(TextKey.Line(textset, question));
        foreach (Clickable cell in _choices) cell.SetGOActive(false);

        Clickable[] cells = _choices[..choices.Length];
        foreach ((Clickable cell, ushort line) in cells.Zip(choices))
        {
            cell.SceneObject.Slots<DialogZoom_ChoiceCellSlots>().Text.SetText(TextKey.Line(textset, line));
            cell.SetInteractable(false);
        }

        RectNode last = cells[^1].Rect!;
        _page.SizeDelta = _page.SizeDelta with { Y = last.LocalRect.Height / 2 + PageMargin - last.AnchoredPosition.Y };

        foreach (Clickable cell in cells)
        {
            await PauseAsync(ct);
            cell.SetGOActive(true);
            SfxPlayer.LoadAndPlay(Address.Sfx_Bbong);
        }

        // Whoever taps quickly through the lines must not answer by accident.
        await PauseAsync(ct);
        return await ChoicePick.WaitAsync(cells, ct);
    }

    async Task PauseAsync(CancellationToken ct)
    {
        await Wait.Seconds(DealSec, ct);
        Lifetime.ThrowIfCancellationRequested();
    }
}
