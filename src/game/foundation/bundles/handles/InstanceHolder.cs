namespace Lanternloft.Foundation;

/// <summary>Owns one generated object: replacing or clearing it destroys the old one at once.</summary>
public struct InstanceHolder<T> where T : EngineObject
{
    public T? Instance { get; private set; }

    public void Set(T? instance)
    {
        if (instance == Instance) return;

        if (Instance.IsAlive()) Instance.DestroyNow();
        Instance = instance;
    }

    public void Clear() => Set(null);
}
