using Lanternloft.World;

namespace Lanternloft.App;

/// <summary>Knows the handler of each kind of return to the home.</summary>
public sealed class HomeEnterProvider : IHomeEnterProvider
{
    // TODO: add a row for each of the other returns once the screen that it leads to exists.
    public IHomeEnter Provide(HomeEnterType enterType) => enterType switch
    {
        HomeEnterType.Empty => new HomeEnter_Empty(),

        // TODO: give each of these returns from a puzzle its own handler once the tower exists.
        HomeEnterType.MainLevel or HomeEnterType.InteriorShop or HomeEnterType.NewCat or HomeEnterType.WaitForUpdate
            or HomeEnterType.PremiumCatGathering => new HomeEnter_Empty(),
        _ => throw new ArgumentOutOfRangeException(nameof(enterType), enterType, "This return to the home has no handler."),
    };
}

/// <summary>The home is simply there again.</summary>
public sealed class HomeEnter_Empty : IHomeEnter
{
    public Task EnterAsync() => Task.CompletedTask;
}
