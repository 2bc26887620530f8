using System.Collections;

namespace Lanternloft.Foundation;

public static class AssetOpUtils
{
    public static bool IsDone<T>(this IAssetOp<T> op) where T : Asset => op.TryGetResult(out _);

    public static IEnumerator ToFrameRoutine<T>(this IAssetOp<T> op) where T : Asset
    {
        while (!op.IsDone()) yield return null;
    }
}
