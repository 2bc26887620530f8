using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Tests.Content;

[Collection(typeof(SharedState))]
public sealed class CatTests : IDisposable
{
    // A shape's outline lies a little outside of its paint.
    const float OutlineSlack = 0.04f;

    readonly Frames _frames = new();

    public void Dispose() => _frames.Dispose();

    [Fact]
    public void Every_cat_rests_below_its_speech_bubble_and_on_its_seat()
    {
        string[] misfits =
        [
            .. from cat in CatUtils.All
               from pose in CatPoseConfig.Instance.PoseDefs
               let box = CatClipCache.Get(cat)!.GetSequence(pose.SequenceIds[0]).Bounds
               where box.Max.Y > CatHeadHeights.Y(cat, pose.Type) + OutlineSlack || box.Min.Y < -0.2f || box.Size.X > 5
               select $"{cat} {pose.Type} {box.Front}",
        ];

        Assert.True(misfits is [], string.Join('\n', misfits));
    }

    [Fact]
    public void Every_cat_has_its_thumbnails_and_all_that_the_game_asks_it_to_do()
    {
        SwfSequenceId[] asked =
        [
            new(0xBD257A52), new(0xBD2E3513), CatSequenceUtils.SitReaction,
            .. CatPoseConfig.Instance.PoseDefs.SelectMany(pose => pose.SequenceIds),
        ];

        Assert.All(CatUtils.All, cat => Assert.DoesNotContain(asked, id => CatClipCache.Get(cat)!.GetSequence(id).IsInvalid));
        Assert.All(CatPoseConfig.Instance.PoseDefs, pose => Assert.Equal(pose.SequenceIds.Length, pose.Weights.Length));
        Assert.All(Enum.GetValues<CatThumbVariant>(),
            variant => Assert.Equal($"Cat_Diver_Thumb{variant}", CatThumbGraphic.LoadTex(CatType.Diver, variant)!.Name));
    }

    [Fact]
    public void Locations_are_worked_out_from_cat_and_slot()
    {
        AssetLocation[] locations =
        [
            CatAssetLocator.CatDiary(CatType.Unicorn), CatAssetLocator.Locate(new(CatType.Diver, TreasureIndex.Third)),
            CatAssetLocator.PremiumCat_ProductPicture(CatType.Diver),
            CatAssetLocator.OutlineMesh((BoxStuffKey)new InteriorKey(207)),
        ];

        Assert.Equal([(0x0800, 0x0303), (0x0800, 0x2307), (0x1823, 5), (0x3002, 7)],
            locations.Select(location => ((int)location.BundleId, (int)location.AssetIndex)));
    }

    [Fact]
    public void A_cat_is_loaded_once_however_often_it_is_asked_for()
    {
        B.Reset();
        var cache = new CatAssocAssetCache<SwfClip>(AssetBundleMajor.CatClip, clip => clip.Atlas);
        int loads = B.Loads;
        Assert.False(cache.IsLoaded(CatType.Rock));

        cache.Queue(CatType.Rock);
        _frames.Finish(cache.LoadAsync(new(CatType.Rock, CatType.Nerd)));

        Assert.Equal((true, false), (cache.IsLoaded(CatType.Nerd), cache.Queue(CatType.Rock)));
        Assert.Equal(("Cat_Rock_Clip", loads + 2), (cache.Get(CatType.Rock)!.Name, B.Loads));
    }

    [Fact]
    public void A_cat_without_art_ends_the_wait_and_is_logged_once()
    {
        using var log = new LogCapture();
        var cache = new CatAssocAssetCache<SwfClip>((AssetBundleMajor)60, clip => clip.Atlas);

        _frames.Finish(cache.LoadAsync(new(CatType.Rock)));

        Assert.Null(cache.Get(CatType.Rock));
        Assert.True(cache.LoadAsync(new(CatType.Rock)).IsCompletedSuccessfully);
        Assert.Single(log.Messages);
    }

    [Fact]
    public void A_pose_is_picked_from_the_mask_by_its_weight()
    {
        var config = new CatPoseConfig { PoseDefs = CatPoseConfig.Instance.PoseDefs, Weights = [5, 0, 3, 1] };
        for (int i = 0; i < 50; i++)
        {
            Assert.Equal(CatPoseType.Bread, config.PickRandom(CatPoseMask.Lie | CatPoseMask.Bread).Type);
            Assert.Equal(CatPoseType.Lie, config.PickRandom_NoWeight(CatPoseMask.Lie).Type);
        }
    }

    [Fact]
    public void A_second_poke_starts_afresh_and_ends_at_rest()
    {
        HeldClock.Init();
        Node cat = new SceneObject("Cat").Node;
        var rest = new Vector3(-2, 2, 1);
        CatFx.Poke(cat, rest);
        _frames.Pass(0.1);

        CatFx.Poke(cat, rest);
        Assert.Equal((new Vector3(-1.88f, 1.88f, 1), 1), (cat.LocalScale, TweenManager.Count));

        _frames.Pass(0.3);
        Assert.Equal(rest, cat.LocalScale);
    }

    [Theory]
    [InlineData(false, 5)]
    [InlineData(true, 1)]
    public void Hearts_rise_and_are_gone_after_five_seconds(bool isShort, int count)
    {
        if (isShort) CatFx.PlayHeart_Short(new(3, 4));
        else CatFx.PlayHeart_Normal(new(3, 4));
        _frames.StepUntil(() => Scenes.Find<ParticleSystem>() is not null);
        ParticleSystem hearts = Scenes.Find<ParticleSystem>()!;

        _frames.Pass(1);
        Assert.Equal((new Vector3(3, 4, 0.5f), count), (hearts.Node.Position, hearts.Particles.Length));

        _frames.Pass(4.1);
        Assert.False(hearts.IsAlive());
    }
}
