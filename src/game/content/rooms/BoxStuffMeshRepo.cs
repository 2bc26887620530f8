using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Content;

/// <summary>Each piece as one mesh, its front over its back, for silhouettes and previews.</summary>
public static class BoxStuffMeshRepo
{
    static readonly Dictionary<BoxStuffKey, Mesh> _cache = [];

    public static Mesh Get(BoxStuffKey key)
    {
        if (_cache.TryGetValue(key, out Mesh? mesh)) return mesh;
        return BoxDefCache.Get(key.CatType) is { } box ? _cache[key] = Get_NoCache(box[key]) : Mesh.Empty;
    }

    /// <summary>Without a front it is the back mesh itself, and not the caller's to destroy.</summary>
    public static Mesh Get_NoCache(in BoxStuffDef stuff)
    {
        if (stuff.Front is null) return stuff.Back;

        var joined = new Mesh();
        joined.CombineMeshes(stuff.Back, stuff.Front, mergeSubMeshes: true);
        return joined;
    }
}
