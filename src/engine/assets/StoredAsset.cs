using System.Reflection;

namespace Lanternloft.Engine;

/// <summary>The content of one bundle entry: what the asset is, what it needs, and what its own class wrote.</summary>
sealed record StoredAsset(string Name, Type Class, AssetLink[] Links, ArraySegment<byte> Body)
{
    /// <summary>Whether the asset can be made without the main thread, which alone loads other assets.</summary>
    public bool ReadsOnWorker => Links is [] && Call<bool>(nameof(AllowsWorker));

    public void Write(Stream entry)
    {
        using var header = new AssetWriter();
        header.Write(Name);
        header.Write(ClassNames.Of(Class));
        header.WriteCount(Links.Length);
        foreach (var link in Links)
        {
            header.Write(link.Bundle);
            header.Write(link.Entry);
        }
        entry.Write(header.ToArray());
        entry.Write(Body);
    }

    public static StoredAsset Read(byte[] entry)
    {
        using var header = new AssetReader("", entry);
        string name = header.ReadString();
        Type assetClass = ClassNames.Find(header.ReadString(), typeof(Asset));
        var links = new AssetLink[header.ReadCount()];
        for (int i = 0; i < links.Length; i++)
            links[i] = new(header.ReadUInt16(), header.ReadString());
        return new(name, assetClass, links, new ArraySegment<byte>(entry)[^header.Remaining..]);
    }

    /// <param name="references">One for each of the <see cref="Links"/>.</param>
    public Asset Make(Asset?[] references)
    {
        using var reader = new AssetReader(Name, Body, references);
        var asset = Call<Asset>(nameof(ReadAs), reader);
        asset.Name = Name;
        AssetLoad.CountMade();
        return asset;
    }

    // A static interface member can only be reached through a type argument, and here the type is known only by name.
    TResult Call<TResult>(string method, params object[] arguments)
    {
        Type contract = Class.GetInterface(typeof(IStoredAsset<>).Name)
            ?? throw new InvalidDataException($"A {Class.Name} cannot be read from a bundle.");
        return (TResult)typeof(StoredAsset).GetMethod(method, BindingFlags.NonPublic | BindingFlags.Static)!
            .MakeGenericMethod(contract.GenericTypeArguments)
            .Invoke(null, BindingFlags.DoNotWrapExceptions, null, arguments, null)!;
    }

    static T ReadAs<T>(AssetReader reader) where T : Asset, IStoredAsset<T> => T.Read(reader);

    static bool AllowsWorker<T>() where T : Asset, IStoredAsset<T> => T.ReadsOnWorker;
}
