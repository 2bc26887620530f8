namespace Lanternloft.Ads;

/// <summary>Why an ad was not loaded or not shown.</summary>
/// <param name="Domain">Who reported it: a network, or "client" for the game itself.</param>
public readonly record struct AdFailure(string Domain, int Code, string Message)
{
    const int MostLetters = 100;
    const string ClientDomain = "client";

    public string Message { get; } = Message.Length > MostLetters ? Message[..MostLetters] : Message;

    public bool IsClient => Domain == ClientDomain;

    public static AdFailure Client(string message) => new(ClientDomain, 0, message);

    public static AdFailure Client(Exception exception) => Client($"{exception.GetType().Name}: {exception.Message}");

    public override string ToString() => $"{Domain}:{Code} {Message}";
}
