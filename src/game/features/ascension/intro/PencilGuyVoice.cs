using Lanternloft.Dialogues;
using Lanternloft.GameRules;

namespace Lanternloft.Features;

public enum PencilGuyPose : byte { Default, Closed, Rainbow }

/// <summary>Makes the pencil guide's commands for a scene in which he stands alone on one side.</summary>
public readonly record struct PencilGuyVoice(ScenarioChannel Side)
{
    public static PencilGuyVoice Home => new(ScenarioChannel.Right);

    public Cmd.Text Line(ushort line, bool cleanup = true, bool autoFinish = false) => new(line, Side, cleanup, autoFinish);

    public Cmd.DialogCharPose Pose(PencilGuyPose pose) => new(Side, (int)pose);

    public DialogForm Form(DialogPlacement placement, int sortingOrder = DialogForm.UsualSortingOrder) =>
        Form(NpcKey.PencilGuy, placement, sortingOrder);

    public DialogForm Form(DialogSpeaker speaker, DialogPlacement placement, int sortingOrder = DialogForm.UsualSortingOrder) =>
        DialogForm.Solo(Side, speaker, placement, sortingOrder);
}
