using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Devtools;

/// <summary>Sets the clip player or the world's cat beside it going: a cat in a pose, or one sequence over and over.</summary>
public sealed class CatSpecimen : Component
{
    [TemplateField] CatType _cat;
    [TemplateField] CatPoseType _pose;
    [TemplateField] SwfSequenceId[] _sequences = [];

    /// <summary>Takes the place of the cat's.</summary>
    [TemplateField] SwfClip? _clip;

    protected override void OnStart()
    {
        SceneObject.Get<CatFigure>()?.Show(_cat, _pose);
        if (SceneObject.Get<UISwfPlayer>() is not { } player) return;

        if (_sequences is []) player.Show(_cat, _pose);
        else player.PlaySequences(_clip ?? CatClipCache.Get(_cat), Repeat());
    }

    IEnumerator<SwfSequenceId> Repeat()
    {
        for (int i = 0; ; i++) yield return _sequences[i % _sequences.Length];
    }
}
