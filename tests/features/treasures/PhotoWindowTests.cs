using Lanternloft.Content;
using Lanternloft.Features;
using Lanternloft.GameRules;

namespace Lanternloft.Tests.Features;

[Collection(typeof(SharedState))]
public sealed class PhotoWindowTests : IDisposable
{
    static readonly TreasureKey _p = TreasureKey.Unflat(0), _q = TreasureKey.Unflat(1), _r = TreasureKey.Unflat(2);

    readonly HomeStage _stage = new();
    readonly Dictionary<TreasureKey, TaskCompletionSource<TreasurePhotoNeeds>> _loads = [];
    readonly List<Texture> _released = [];
    readonly PhotoWindow _window;

    public PhotoWindowTests()
    {
        // A second load of one key would throw here.
        _window = new(needs =>
        {
            _loads.Add(needs.Key, new());
            return _loads[needs.Key].Task;
        });
        AssetRef<Texture>.Released += _released.Add;
    }

    [Fact]
    public void It_keeps_what_is_wanted_and_tells_of_what_was_missed()
    {
        List<TreasureKey> landed = [];
        _window.Landed += landed.Add;
        _window.MoveAsync([_p, _q]).Forget();
        Task moved = _window.MoveAsync([_p, _r]);
        Assert.Same(Texture.White, _window.Photo(_r));

        Texture p = Land(_p), q = Land(_q), r = Land(_r);
        _stage.Finish(moved);
        Assert.Equal([_r], landed);
        Assert.Equal([q], _released);
        Assert.Same(p, _window.Photo(_p));

        _window.Clear();
        Assert.Equal([q, p, r], _released);
    }

    [Fact]
    public void A_failure_is_told_once_the_other_photos_have_come()
    {
        Task moved = _window.MoveAsync([_p, _q]);
        _loads[_p].SetException(new InvalidDataException());
        _stage.Step();
        Assert.False(moved.IsCompleted);

        Texture q = Land(_q);
        Assert.Throws<InvalidDataException>(() => _stage.Finish(moved));
        Assert.Same(q, _window.Photo(_q));
        _window.Clear();
    }

    public void Dispose()
    {
        AssetRef<Texture>.Released -= _released.Add;
        _stage.Dispose();
    }

    Texture Land(TreasureKey key)
    {
        Task<TreasurePhotoNeeds> real = Needs.LoadAsync(new TreasurePhotoNeeds(key));
        TreasurePhotoNeeds loaded = _stage.Finish(real);
        _loads[key].SetResult(loaded);
        _stage.Step();
        return loaded.Photo!;
    }
}
