using Lanternloft.Tower;
using Lanternloft.UI;
using Lanternloft.World;

namespace Lanternloft.Features;

/// <summary>Fur or moths drift in the cat's own room, and the camera stays on it.</summary>
public static class ChoreGameCleanRoom
{
    const float LookSeconds = 0.3f;

    public static async Task RunAsync(ChoreGameActivity activity, BoxActor box, Cameraman cameraman, InputLock inputLock)
    {
        activity.Keep(cameraman.Acquire(new FramingCameraHandler(CameraMove.Answer, LookSeconds, new(Y: box.WPos.Y))));
        using (inputLock.Lock()) await Wait.Seconds(LookSeconds, activity.Lifetime);

        for (int i = 0; i < activity.Model.Requirement; i++)
        {
            Sprite picture = activity.PickSprite();
            var dust = new SceneObject("ChoreItem", box.Node);
            dust.Add<SpriteRenderer>().Sprite = picture;
            dust.Add<ChoreItemDust>();
            activity.Scatter(dust, picture);
        }
    }
}
