namespace Lanternloft.Features;

/// <summary>A button that shows a rolling ball of yarn in place of its words while its work is under way.</summary>
public sealed class CloudButton : Component
{
    [TemplateField] SceneObject _face = null!, _spinner = null!;

    public bool IsWorking
    {
        get => _spinner.ActiveSelf;
        set
        {
            _spinner.SetActive(value);
            _face.SetActive(!value);
        }
    }

    public Undo Work()
    {
        IsWorking = true;
        return new(() =>
        {
            if (this.IsAlive()) IsWorking = false;
        });
    }
}
