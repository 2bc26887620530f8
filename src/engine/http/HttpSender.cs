namespace Lanternloft.Engine;

/// <summary>What a class takes in place of calling <see cref="Http.Send"/>, so that a test can answer for the server.</summary>
public delegate Task<HttpReply> HttpSender(HttpCall call, CancellationToken cancel = default);
