using System.Collections;
using System.Diagnostics.CodeAnalysis;
using Google.FlatBuffers;
using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>The residents of the tower, from the base floor up. Each cat lives there at most once.</summary>
public sealed class CatRepo : IReadOnlyList<CatModel>
{
    readonly List<CatModel> _list = [];
    readonly byte[] _indexMap = new byte[CatUtils.All.Count];   // only meaningful for the cats in the mask

    public CatRepo(params IEnumerable<CatModel> cats)
    {
        foreach (CatModel cat in cats) Add(cat);
    }

    public CatMask Mask { get; private set; }
    public int Count => _list.Count;
    public int CountRegular => Mask.Regulars.Count;

    public CatModel this[int floor] => _list[floor];
    public CatModel this[CatType cat] => _list[this.GetFloor(cat)];

    public static CatRepo Newb(GameDate date) => new(CatModel.New(CatType.Normal, date));

    public static CatRepo Create(UserDataRoot root)
    {
        var repo = new CatRepo();
        foreach (CatModelV18 flat in root.CatModel)
        {
            if (!StoredValue.IsCat(flat.Type, out CatType cat)) continue;

            if (repo.Has(cat)) L.E($"The save holds the cat {cat} twice; the second is skipped.");
            else repo.Add(new(flat));
        }
        return repo;
    }

    public int Flat(FlatBufferBuilder b)
    {
        Span<CatModelV18> cats = stackalloc CatModelV18[Count];
        for (int floor = 0; floor < Count; floor++) cats[floor] = _list[floor].ToStored();
        return b.PutStructs<CatModelV18>(cats);
    }

    public bool HasProgressBeyond(CatRepo other) =>
        !other.Mask.Contains(Mask) || _list.Any(cat => cat.HasProgressBeyond(other[cat.Type]));

    public bool Has(CatType cat) => cat.IsKnown() && Mask[cat];
    public bool NotHas(CatType cat) => !Has(cat);
    public bool HasAllRegularCats() => Mask.Contains(CatUtils.RegularMask);

    /// <returns>The cat's floor, or -1 when it has not moved in.</returns>
    public int IndexOf(CatType cat) => Has(cat) ? _indexMap[(byte)cat] : -1;

    public bool TryIndexOf(CatType cat, out int index) => (index = IndexOf(cat)) >= 0;

    public bool TryGet(CatType cat, [NotNullWhen(true)] out CatModel? model) => (model = Has(cat) ? this[cat] : null) is not null;

    public void Add(CatModel cat) => Insert(Count, cat);

    public void Insert(int index, CatModel cat)
    {
        if (Has(cat.Type)) throw new InvalidOperationException($"Duplicate cat in repo: {cat}");

        _list.Insert(index, cat);
        Reindex();
    }

    public void Remove(CatType cat)
    {
        if (!TryIndexOf(cat, out int floor))
        {
            L.E($"failed: {cat} not found.");
            return;
        }
        _list.RemoveAt(floor);
        Reindex();
    }

    public void Move(CatType cat, int floor)
    {
        // Checked first, or the cat would be taken out and never put back.
        ArgumentOutOfRangeException.ThrowIfNegative(floor);
        ArgumentOutOfRangeException.ThrowIfGreaterThanOrEqual(floor, Count);

        CatModel model = this[cat];
        Remove(cat);
        Insert(floor, model);
    }

    public bool DebugTryAddCat(CatType cat) => DebugTryAddCat(cat, out _);

    public bool DebugTryAddCat(CatType cat, out CatModel model)
    {
        bool isNew = NotHas(cat);
        model = DebugAddCat(cat);
        return isNew;
    }

    public CatModel DebugAddCat(CatType cat) => Has(cat) ? this[cat] : this.AddNew(cat, date: default);

    public void DebugAddAll()
    {
        foreach (CatType cat in CatUtils.RegularsOrdered) DebugAddCat(cat);
        foreach (CatType cat in CatUtils.PremiumMask) DebugAddCat(cat);
    }

    public List<CatModel>.Enumerator GetEnumerator() => _list.GetEnumerator();
    IEnumerator<CatModel> IEnumerable<CatModel>.GetEnumerator() => GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    void Reindex()
    {
        Mask = default;
        for (int floor = 0; floor < Count; floor++)
        {
            Mask |= _list[floor].Type;
            _indexMap[(byte)_list[floor].Type] = (byte)floor;
        }
    }
}
