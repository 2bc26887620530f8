using System.Collections;
using System.Diagnostics.CodeAnalysis;
using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Tower;

/// <summary>The rooms from the bottom up, with the move-in box above them. Rooms are only ever added.</summary>
public sealed class TowerActor : Component, IReadOnlyList<BoxActor>
{
    [TemplateField] BoxFactory _boxFactory = null!;

    readonly List<BoxActor> _boxes = [];
    readonly Dictionary<CatType, BoxActor> _boxOfCat = [];

    [TemplateField] public MoveInBoxActor MoveInBox { get; private set; } = null!;

    /// <summary>It is no child of the tower, but is shown and hidden with it.</summary>
    public Node Roof { get; private set; } = null!;

    public Node SkinRoof => Roof[0];

    public Template BoxFrame => _boxFactory.BoxFrame;

    public CatMask BoxMask { get; private set; }

    public int Count => _boxes.Count;

    public IEnumerable<CatActor> Cats => _boxes.Select(box => box.CatActor).Where(cat => cat.IsAlive());

    public BoxActor this[int floor] => _boxes[floor];

    public BoxActor this[CatType cat] => _boxOfCat[cat];

    public bool HasBox(CatType cat) => BoxMask[cat];

    public bool TryGetBox(CatType cat, [NotNullWhen(true)] out BoxActor? box) => _boxOfCat.TryGetValue(cat, out box);

    public BoxActor AddBox(BoxDef def, int floor, CatModel catModel)
    {
        BoxActor box = _boxFactory.Instantiate(def, Node, catModel.InteriorInven.GetMask(), catModel.TreasureInven.Count);
        box.Node.SetLPosY(TowerGeometry.CalculateBoxLocalY(floor));
        _boxes.Add(box);
        _boxOfCat.Add(catModel.Type, box);
        BoxMask |= catModel.Type;
        box.SpawnCatActor(catModel);
        return box;
    }

    /// <summary>It blocks unless the cats' rooms and clips were loaded before.</summary>
    public void AddBoxes(CatRepo catRepo)
    {
        foreach (var (floor, cat) in catRepo.Index())
        {
            BoxDef def = BoxDefCache.Get(cat.Type)
                ?? throw new InvalidOperationException($"The room of {cat.Type} is missing or damaged.");
            AddBox(def, floor, cat);
        }
    }

    public BoxActor AddNewBoxOnTop(BoxDef def, CatModel catModel)
    {
        BoxActor box = AddBox(def, Count, catModel);
        box.SetUpCatActorTransformForNewlyMovedIn();
        return box;
    }

    public void ShowMoveInBox() => MoveInBox.SetGOActive(true);

    public void HideMoveInBox() => MoveInBox.SetGOActive(false);

    public void RepositionMoveInBox() => MoveInBox.Node.SetLPosY(TowerGeometry.CalculateBoxLocalY(Count));

    public void RegisterRoof(Node roof)
    {
        Roof = roof;
        roof.SetGOActive(SceneObject.ActiveSelf);
    }

    public void RepositionRoof() => Roof.SetWPosXY(Node.ToWorld(new(0, TowerGeometry.CalculateRoofLocalY(Count + 1), 0)).XY());

    public void SetOut(CatType cat, VenueId venue, bool catsHidden) =>
        this[cat].SetOut(_boxFactory.OutingSign(venue), catsHidden);

    public void ShuffleAllCatAnchors()
    {
        foreach (BoxActor box in _boxes) box.CatController.ResetPossibleAnchorsAndReattachToRandomAnchor();
    }

    /// <summary>It may lie below the first floor or above the last.</summary>
    public int BoxIndexOfWorldY(float worldY) =>
        TowerGeometry.CalculateUnclampedBoxIndexOfLocalY(Node.ToLocal(new(0, worldY, 0)).Y);

    public BoxActor GetNearestBox(float worldY) => _boxes[NearestFloor(worldY)];

    /// <param name="floorPadding">How many floors it may lie above or below that height.</param>
    public BoxActor GetRandomBoxInRange(float worldY, float floorPadding)
    {
        float padding = floorPadding * TowerGeometry.BoxHeight;
        return _boxes[Rng.Shared.Int(NearestFloor(worldY - padding), NearestFloor(worldY + padding) + 1)];
    }

    public CatMask CatsBetween(float minWorldY, float maxWorldY)
    {
        CatMask cats = default;
        int last = Math.Min(BoxIndexOfWorldY(maxWorldY), Count - 1);
        for (int floor = Math.Max(BoxIndexOfWorldY(minWorldY), 0); floor <= last; floor++) cats.Set(_boxes[floor].CatType);
        return cats;
    }

    public List<BoxActor>.Enumerator GetEnumerator() => _boxes.GetEnumerator();

    IEnumerator<BoxActor> IEnumerable<BoxActor>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    protected override void OnEnable() => ShowRoof(true);

    protected override void OnDisable() => ShowRoof(false);

    void ShowRoof(bool isShown)
    {
        if (Roof.IsAlive()) Roof.SetGOActive(isShown);
    }

    int NearestFloor(float worldY) => Math.Clamp(BoxIndexOfWorldY(worldY), 0, Count - 1);
}
