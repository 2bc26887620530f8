using Lanternloft.Content;

namespace Lanternloft.Ads;

/// <summary>Passes the play's moments on to a house banner, whose cat looks on. Any other network's does not listen.</summary>
public sealed class BannerAudience
{
    public event Action<PlayMoment>? Saw;

    public void Tell(PlayMoment moment) => Saw?.Invoke(moment);
}
