namespace Lanternloft.Ads;

/// <summary>What the game needs of an ad network. It is called on the main thread, and may answer on any.</summary>
public interface IAdNetwork
{
    AdMediationType Mediation { get; }

    bool IsReachable { get; }

    /// <summary>One of its ads is on the screen. A network that cannot tell says no.</summary>
    bool IsPresenting { get; }

    string UnitIdOf(AdType adType);

    void Load(AdType adType, Action<INetworkAd> loaded, Action<AdFailure> failed);
}

/// <summary>A loaded ad, good for one showing.</summary>
public interface INetworkAd
{
    /// <summary>False once it has gone stale.</summary>
    bool CanShow { get; }

    void Show(IAdListener listener);
}

/// <summary>Hears of one showing, on any thread. It copes with calls that come in the wrong order, twice or never.</summary>
public interface IAdListener
{
    void OnOpened();

    void OnRewarded();

    void OnClosed();

    void OnFailed(AdFailure failure);
}
