using Lanternloft.GameRules;

namespace Lanternloft.World;

/// <summary>What the home does when the player comes back to it.</summary>
public enum HomeEnterType : byte
{
    Empty, MainLevel, InteriorShop, NewCat, NonogramGalleryInner, OrgelEvent, WaitForUpdate, PremiumCatGathering,
    IAPPurchased, NonogramVenue,
}

/// <summary>What a return is about: a level, a cat, or any object that its handler knows.</summary>
public readonly record struct HomeEnterArg
{
    public HomeEnterArg(int value) => Int = value;

    public HomeEnterArg(object value) => Obj = value;

    public HomeEnterArg(CatType cat) => Int = (byte)cat;

    public HomeEnterArg(NonogramMainLevel level) => Int = level.Flat();

    public int Int { get; }

    public object? Obj { get; }

    public static explicit operator CatType(HomeEnterArg arg) => (CatType)(byte)arg.Int;

    public static explicit operator NonogramMainLevel(HomeEnterArg arg) => NonogramMainLevel.Unflat(arg.Int);

    public override string ToString() => Obj?.ToString() ?? $"{Int}";
}

/// <summary>Plays one kind of return to the home.</summary>
public interface IHomeEnter
{
    /// <summary>Called when the return is reserved, which is a good time to begin loading.</summary>
    void Prepare(HomeEnterArg arg) { }

    /// <summary>Ends as soon as the screen that the player comes from may go.</summary>
    Task EnterAsync();
}

/// <summary>A return that may know where the camera should look.</summary>
public interface IHomeEnter_FocusTargetMixIn
{
    bool ResolveFocusTarget(out CameraTarget target);
}

/// <summary>A return that opens a full screen of its own. The world is shown only once that covers it.</summary>
public interface IHomeEnter_WorldNotVisibleAtStartMixIn;

public interface IHomeEnterProvider
{
    IHomeEnter Provide(HomeEnterType enterType);
}

/// <summary>Keeps the return that a leaving screen has asked for until the home is entered.</summary>
public sealed class HomeEnterHolder(IHomeEnterProvider enterProvider)
{
    IHomeEnter? _reservedEnter;

    /// <summary>The last reservation wins. If its handler cannot be made, the player still gets home.</summary>
    public void Reserve(HomeEnterType enterType, HomeEnterArg arg = default)
    {
        try
        {
            _reservedEnter = enterProvider.Provide(enterType);
        }
        catch (Exception error)
        {
            L.E(error);
            _reservedEnter = enterProvider.Provide(HomeEnterType.Empty);
            return;
        }
        _reservedEnter.Prepare(arg);
    }

    public IHomeEnter Fetch()
    {
        IHomeEnter enter = _reservedEnter ?? enterProvider.Provide(HomeEnterType.Empty);
        _reservedEnter = null;
        return enter;
    }
}
