using Google.FlatBuffers;
using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>The premium cat that the player is befriending, and the task they have reached.</summary>
public sealed class PremiumCatEventModel(CatType engagingCat, PremiumCatTaskStage currentStage)
{
    const CatType Nobody = CatType.Normal;

    CatType _engagingCat = engagingCat;
    PremiumCatTaskStage _currentStage = currentStage;

    public PremiumCatEventModel(PremiumCatEventModelV11 flat) : this(Nobody, PremiumCatTaskStage._0)
    {
        if (flat.EngagingCat != (byte)Nobody && StoredValue.IsPremiumCat(flat.EngagingCat, out CatType cat))
            ForceStartEngaging(cat, StoredValue.AtMost(flat.CurrentStage, PremiumCatTaskStage.Complete));
    }

    public static PremiumCatEventModel Newb() => new(Nobody, PremiumCatTaskStage._0);

    public int Flat(FlatBufferBuilder b) => new PremiumCatEventModelV11((byte)_engagingCat, (byte)_currentStage).Flat(b);

    public bool IsEngaging() => _engagingCat != Nobody;
    public bool IsEngaging(CatType cat) => _engagingCat == cat;

    public bool IsEngaging(CatType cat, out PremiumCatTaskStage stage)
    {
        stage = IsEngaging(cat) ? _currentStage : PremiumCatTaskStage._0;
        return IsEngaging(cat);
    }

    public bool TryGetEngaging(out CatType catType, out PremiumCatTaskStage currentStage)
    {
        (catType, currentStage) = (_engagingCat, _currentStage);
        return IsEngaging();
    }

    public void StartEngage(CatType cat) => ForceStartEngaging(cat, PremiumCatTaskStage._0);

    public void AdvanceStageOrFinishEvent()
    {
        if (++_currentStage > PremiumCatTaskStage._4) ForceStopEngaging();
    }

    public void ForceStartEngaging(CatType cat, PremiumCatTaskStage stage) => (_engagingCat, _currentStage) = (cat, stage);
    public void ForceStopEngaging() => StartEngage(Nobody);
}
