using Lanternloft.Content;
using Lanternloft.GameRules;

namespace Lanternloft.Features;

/// <param name="InitialOrgelKey">The box that is marked, and which the back key chooses.</param>
/// <param name="FromOrgelKey">The box that was shown before; its month comes first.</param>
public sealed record OrgelGalleryArgs(OrgelKey InitialOrgelKey, OrgelKey FromOrgelKey)
{
    /// <summary>Ends with the chosen box, or with none once the gallery has gone. It is there before the first tap.</summary>
    public TaskCompletionSource<OrgelNeeds?> YieldPromise { get; } = new();
}
