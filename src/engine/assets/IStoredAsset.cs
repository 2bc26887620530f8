namespace Lanternloft.Engine;

/// <summary>An asset that can lie in a bundle. The baker calls <see cref="Write"/>, the game <see cref="Read"/>.</summary>
public interface IStoredAsset<T> where T : Asset, IStoredAsset<T>
{
    /// <summary>Whether <see cref="Read"/> may run off the main thread, which is worth it for slow decoding.</summary>
    static virtual bool ReadsOnWorker => false;

    /// <summary>Writes everything but the name, which the bundle keeps.</summary>
    void Write(AssetWriter writer);

    /// <exception cref="InvalidDataException">The bytes make no sense.</exception>
    static abstract T Read(AssetReader reader);
}
