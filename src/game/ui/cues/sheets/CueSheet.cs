using System.Diagnostics.CodeAnalysis;

namespace Lanternloft.UI;

/// <summary>The sequences of one <see cref="CuePlayer"/>, which the baker has fitted to its template. See docs/cues.md.</summary>
public sealed class CueSheet : Asset, IStoredAsset<CueSheet>
{
    /// <param name="Slot">The default stands for the player's own object.</param>
    public readonly record struct TargetMeta(SlotKey Slot, CueTargetType Type)
    {
        public bool OnPlayer => Slot == default;

        public override string ToString() => $"a {Type} at slot {Slot}";
    }

    KeyedCurve?[]? _easeCurves;

    public CueSeq[] Seqs { get; init; } = [];

    public TargetMeta[] Targets { get; init; } = [];

    public Sprite?[] Sprites { get; init; } = [];

    /// <summary>For each custom ease, its slope at the start and at the end.</summary>
    public Vector2[] EaseTangents { get; init; } = [];

    public IEnumerable<CueEntry> Entries => Seqs.SelectMany(seq => seq.Entries);

    public bool TryGetSeq(CueKey key, [NotNullWhen(true)] out CueSeq? seq)
    {
        foreach (CueSeq each in Seqs)
        {
            seq = each;
            if (each.Key == key) return true;
        }
        seq = null;
        return false;
    }

    /// <summary>In seconds. A sequence that is missing or has no fixed length is logged, and gives 0.</summary>
    public float LengthOf(CueKey key)
    {
        if (TryGetSeq(key, out CueSeq? seq) && seq.LengthTicks >= 0) return CueEntry.Seconds(seq.LengthTicks);

        L.E(seq is null
            ? $"{Name}: no seq with key {key}"
            : $"{Name}: seq {key} waits on work no timeline fixes, so it has no length a sheet can read", this);
        return 0;
    }

    public KeyedCurve EaseCurve(int index) => (_easeCurves ??= new KeyedCurve[EaseTangents.Length])[index] ??=
        new(new(0, 0, OutSlope: EaseTangents[index].X), new(1, 1, InSlope: EaseTangents[index].Y));

    public void Write(AssetWriter writer) => Write(writer, [.. Sprites.Select(sprite => sprite?.Name)]);

    public static CueSheet Read(AssetReader reader)
    {
        var sheet = new CueSheet
        {
            Seqs = reader.ReadList(() => CueSeq.Read(reader)),
            Targets = reader.ReadList(() => new TargetMeta(reader.ReadValue<SlotKey>(), reader.ReadValue<CueTargetType>())),
            Sprites = reader.ReadList(reader.ReadReference<Sprite>),
            EaseTangents = reader.ReadArray<Vector2>(),
        };
        if (sheet.Entries.Any(entry => entry.Kind == CueKind.Sfx)) FrameLoop.NextFrame(sheet.WarmSounds);
        return sheet;
    }

    /// <summary>For the baker, which knows sprites only by their names.</summary>
    internal void Write(AssetWriter writer, IReadOnlyCollection<string?> spriteNames)
    {
        writer.WriteList(Seqs, seq => seq.Write(writer));
        writer.WriteList(Targets, target =>
        {
            writer.WriteValue(target.Slot);
            writer.WriteValue(target.Type);
        });
        writer.WriteList(spriteNames, writer.WriteReference);
        writer.WriteArray<Vector2>(EaseTangents);
    }

    void WarmSounds()
    {
        if (IsDestroyed) return;

        foreach (CueEntry entry in Entries.Where(entry => entry.Kind == CueKind.Sfx)) SfxPlayer.Preload(entry.Sfx);
    }
}
