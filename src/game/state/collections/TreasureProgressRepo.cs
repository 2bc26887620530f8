using Google.FlatBuffers;
using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>The cats whose treasure photo is being assembled, with the pieces placed so far.</summary>
public sealed class TreasureProgressRepo
{
    readonly Dictionary<CatType, byte> _data = [];

    public CatMask Owners => new([.. _data.Keys]);

    public static TreasureProgressRepo Create(UserDataRoot root)
    {
        var repo = new TreasureProgressRepo();
        foreach (var (owner, pieceCount) in root.TreasureProgressModel)
            if (StoredValue.IsCat(owner, out CatType cat)) repo.ForceSetProgress(cat, pieceCount);
        return repo;
    }

    public int Flat(FlatBufferBuilder b)
    {
        Span<TreasureProgressModelV13> treasures = stackalloc TreasureProgressModelV13[_data.Count];
        int count = 0;
        foreach (var (cat, pieceCount) in _data) treasures[count++] = new((byte)cat, pieceCount);
        return b.PutStructs<TreasureProgressModelV13>(treasures);
    }

    public bool AnyProgress() => _data.Count > 0;
    public bool InProgress(CatType owner) => _data.ContainsKey(owner);
    public bool InProgress(CatType owner, out byte pieceCount) => _data.TryGetValue(owner, out pieceCount);
    public byte GetProgress(CatType owner) => _data[owner];
    public int SumPieceCount() => _data.Values.Sum(pieces => pieces);

    public void Start(CatType owner) => _data.Add(owner, 0);
    public void IncProgress(CatType owner) => _data[owner]++;
    public void End(CatType owner) => _data.Remove(owner);

    public void ForceSetProgress(CatType catType, byte pieceCount) => _data[catType] = pieceCount;
    public void Clear() => _data.Clear();
}
