namespace Lanternloft.Engine;

/// <summary>The assets that need no catalogue: they lie in bundle 0 under their plain names.</summary>
public static class BuiltIn
{
    /// <summary>A miss is logged and gives none.</summary>
    public static T? Get<T>(string path) where T : Asset => throw new NotImplementedException();

    /// <summary>Like <see cref="Get"/>, but a miss is not logged.</summary>
    public static T? Find<T>(string path) where T : Asset => throw new NotImplementedException();

    /// <summary>Drops the assets that nothing holds. Bundles hold theirs for good, so there are none.</summary>
    public static void Sweep()
    {
    }
}
