namespace Lanternloft.Foundation;

/// <summary>
/// An asset on its way. It always ends, and where there is no asset to give, with none and a line in the log. Callbacks run in
/// the order in which they were added, and at once when it is already done.
/// </summary>
public interface IAssetOp<T> where T : Asset
{
    /// <summary>Why the asset or its bundle could not be read. An asset that merely does not exist is no error.</summary>
    Exception? Error { get; }

    /// <summary>True once the operation is done.</summary>
    bool TryGetResult(out T? result);

    /// <summary>Finishes the load, callbacks included, inside this call.</summary>
    T? WaitForCompletion();

    void AddOnComplete(Action<T?> callback);

    void AddOnComplete(Action<T?, object> callback, object payload) => AddOnComplete(result => callback(result, payload));

    void AddOnComplete(Action<T?, int> callback, int payload) => AddOnComplete(result => callback(result, payload));

    void AddOnComplete(Action<T?, object, int> callback, object payloadObj, int payloadInt) =>
        AddOnComplete(result => callback(result, payloadObj, payloadInt));

    void AddOnComplete(Action<IAssetOp<T>, T?, object> callback, object payload) =>
        AddOnComplete(result => callback(this, result, payload));

    void AddOnComplete(Action<IAssetOp<T>, T?, object, int> callback, object payloadObj, int payloadInt) =>
        AddOnComplete(result => callback(this, result, payloadObj, payloadInt));
}
