using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Dialogues;

/// <summary>The answers below the question of a dialogue box. They stay until they are hidden.</summary>
public sealed class ChoiceRow : Component
{
    enum Seq { Enter }

    const float StaggerSec = 0.12f;

    /// <summary>The first button, of which the others are copies.</summary>
    [TemplateField, Plays(typeof(Seq))] CuePlayer _choice = null!;

    readonly List<CuePlayer> _moreChoices = [];

    public async Task<int> PromptAsync(TextKey[] choices, CancellationToken ct)
    {
        for (int i = 1; i < choices.Length; i++)
        {
            _moreChoices.Add(Obj.Instantiate(_choice, _choice.Node.Parent));
            _moreChoices[^1].SceneObject.Name = $"Choice{i + 1}";
        }

        CuePlayer[] buttons = [_choice, .. _moreChoices];
        await Task.WhenAll(buttons.Select((button, i) => DealAsync(button, choices[i], i * StaggerSec))).UntilCut(ct);
        return await ChoicePick.WaitAsync([.. buttons.Select(button => button.SceneObject.Get<Clickable>()!)], ct);
    }

    public void HideChoices()
    {
        _choice.SetGOActive(false);
        foreach (CuePlayer button in _moreChoices) Obj.DeactivateAndDestroy(button.SceneObject);
        _moreChoices.Clear();
    }

    static Task DealAsync(CuePlayer button, TextKey answer, float delay)
    {
        button.SceneObject.GetDown<LText>(Search.Any)!.SetText(answer);
        button.SetGOActive(true);
        button.SceneObject.Get<Clickable>()!.SetInteractable(false);
        button.PlayPrerollPose(Seq.Enter);
        return button.PlayAsync(Seq.Enter, delay);
    }
}
