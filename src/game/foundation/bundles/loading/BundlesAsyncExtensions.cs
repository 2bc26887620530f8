using System.Runtime.CompilerServices;

namespace Lanternloft.Foundation;

public static class BundlesAsyncExtensions
{
    /// <summary>Ends with the asset, with none where it does not exist, or with the operation's error.</summary>
    public static Task<T?> ToTask<T>(this IAssetOp<T>? op) where T : Asset
    {
        if (op is null) throw new InvalidOperationException("Attempting to use an invalid operation handle");

        var end = new TaskCompletionSource<T?>();
        op.AddOnComplete(asset =>
        {
            if (op.Error is { } error) end.SetException(error);
            else end.SetResult(asset);
        });
        return end.Task;
    }

    public static TaskAwaiter<T?> GetAwaiter<T>(this IAssetOp<T> op) where T : Asset => op.ToTask().GetAwaiter();
}
