using Lanternloft.Dialogues;
using Lanternloft.GameRules;

namespace Lanternloft.Tower;

public sealed class TowerCatFramer(TowerActor tower) : ICatFramer
{
    public CatFrame Frame(CatType cat)
    {
        if (!tower.TryGetBox(cat, out BoxActor? box) || !box.CatActor.IsAlive())
            throw new InvalidOperationException($"{cat} has no actor on the tower");

        CatPoseType pose = box.CatActor.AnimationController.Pose;
        Vector3 focus = box.CatActor.Node.ToWorld(CatZoomFraming.FocusOffset(cat, pose).To3());
        return new CatFrame(focus, CatZoomFraming.TopScreenFraction(cat, pose));
    }
}
