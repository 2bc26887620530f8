using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Content;

/// <summary>What a cat does in one pose: sequences of its clip, and how likely each is.</summary>
public sealed class CatPoseDef
{
    [TemplateField] public CatPoseType Type { get; init; }
    [TemplateField] public SwfSequenceId[] SequenceIds { get; init; } = [];
    [TemplateField] public byte[] Weights { get; init; } = [];

    public SwfSequenceId SampleSequence() => SequenceIds[Sampler.FromWeights(Weights)];
}

/// <summary>The poses and how likely each is, both in the order of <see cref="CatPoseType"/>.</summary>
public sealed class CatPoseConfig : DataAsset
{
    public static CatPoseConfig Instance => field ??= B.LoadSync<CatPoseConfig>(Address.CatPoseConfig)
        ?? throw new InvalidOperationException("The poses of the cats are not among the baked assets.");

    [TemplateField] public CatPoseDef[] PoseDefs { get; init; } = [];
    [TemplateField] public byte[] Weights { get; init; } = [];

    public CatPoseDef this[CatPoseType pose] => PoseDefs.First(def => def.Type == pose);

    public CatPoseDef PickRandom(CatPoseMask poses)
    {
        Span<byte> weights = stackalloc byte[Weights.Length];
        for (int i = 0; i < weights.Length; i++) weights[i] = poses.ToBitField()[i] ? Weights[i] : default;
        return PoseDefs[Sampler.FromWeights(weights)];
    }

    public CatPoseDef PickRandom_NoWeight(CatPoseMask poses) => PoseDefs[poses.ToBitField().Random()];
}
