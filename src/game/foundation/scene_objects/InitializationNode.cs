namespace Lanternloft.Foundation;

public interface IInitializable
{
    void Initialize();
}

/// <summary>Initialises its targets once, in their order: when it wakes, or earlier if it is asked to.</summary>
public sealed class InitializationNode : Component, IInitializable
{
    [TemplateField] IInitializable?[] _targets = [];

    OneWayToggle _done;

    public void Initialize()
    {
        if (!_done.Set()) return;

        foreach (IInitializable? target in _targets)
            if (!target.IsNullish()) target.Initialize();
    }

    protected override void OnAwake() => Initialize();
}
