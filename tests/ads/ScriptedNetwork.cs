using Lanternloft.Ads;

namespace Lanternloft.Tests.Ads;

/// <summary>Shows no ad, but says the words of its script from another thread. A number waits that many seconds.</summary>
sealed class ScriptedNetwork(string script) : IAdNetwork, INetworkAd
{
    public AdMediationType Mediation => AdMediationType.Gma;
    public bool IsReachable => true;
    public bool IsPresenting { get; private set; }
    public bool CanShow => true;

    public bool AnswersLoads { get; init; } = true;
    public int Loads { get; private set; }
    public List<IAdListener> Listeners { get; } = [];

    public string UnitIdOf(AdType adType) => "scripted";

    public void Load(AdType adType, Action<INetworkAd> loaded, Action<AdFailure> failed)
    {
        Loads++;
        if (AnswersLoads) Elsewhere(() => loaded(this));
    }

    public void Show(IAdListener listener)
    {
        if (script == "throw") throw new InvalidOperationException("The network is broken.");

        Listeners.Add(listener);
        RunAsync(listener).Forget();
    }

    static void Elsewhere(Action call)
    {
        var thread = new Thread(call.Invoke);
        thread.Start();
        thread.Join();
    }

    async Task RunAsync(IAdListener listener)
    {
        foreach (string word in script.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            if (double.TryParse(word, out double seconds)) await Wait.RealSeconds(seconds);
            else if (word is "up" or "down") IsPresenting = word == "up";
            else Elsewhere(Callback(word, listener));
        }
    }

    static Action Callback(string word, IAdListener listener) => word switch
    {
        "open" => listener.OnOpened,
        "reward" => listener.OnRewarded,
        "close" => listener.OnClosed,
        "fail" => () => listener.OnFailed(new("scripted", 1, "No luck")),
        _ => throw new ArgumentException($"A network cannot '{word}'.", nameof(word)),
    };
}
