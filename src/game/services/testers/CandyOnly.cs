namespace Lanternloft.Services;

/// <summary>Shows its objects on a tester's device, and destroys them on every other.</summary>
public sealed class CandyOnly : Component
{
    [TemplateField] SceneObject[] _gameObjects = [];

    protected override void OnAwake()
    {
        bool isTester = CandyCheck.IsApproved();
        foreach (SceneObject target in _gameObjects.Where(target => target.IsAlive()))
        {
            if (isTester) target.SetActive(true);
            else target.Destroy();
        }
    }
}
