namespace Lanternloft.GameRules;

public enum QuestType : byte { MissionAccept, MissionComplete, NewCat, Totem, Treasure }

/// <summary>The main story, or the wishes of the premium cats beside it.</summary>
public enum QuestLineType : byte { Main, Side }

/// <summary>Something the player could do next. The first argument is a cat, the second a mission's sub-index.</summary>
public readonly record struct QuestKey(QuestType QuestType, int Arg0, int Arg1)
{
    CatType Cat => (CatType)Arg0;

    public static QuestKey CreateMissionAccept(MissionKey key) => new(QuestType.MissionAccept, key.Cat.Val(), key.Idx.Val());
    public static QuestKey CreateMissionComplete(MissionKey key) => new(QuestType.MissionComplete, key.Cat.Val(), key.Idx.Val());
    public static QuestKey CreateNewCat(CatType cat) => new(QuestType.NewCat, cat.Val(), 0);
    public static QuestKey CreateTotem(CatType cat) => new(QuestType.Totem, cat.Val(), 0);
    public static QuestKey CreateTreasure(CatType cat) => new(QuestType.Treasure, cat.Val(), 0);

    public MissionKey GetMissionKey() => new(Cat, (MissionSubIndex)Arg1);
    public CatType ToNewCat() => Cat;
    public CatType ToTotem() => Cat;
    public CatType ToTreasure() => Cat;

    public bool IsMissionAccept(out MissionKey key)
    {
        key = QuestType == QuestType.MissionAccept ? GetMissionKey() : default;
        return QuestType == QuestType.MissionAccept;
    }

    public bool IsNewCat(out CatType cat) => Is(QuestType.NewCat, out cat);
    public bool IsTreasure(out CatType cat) => Is(QuestType.Treasure, out cat);
    public bool IsTotem(out CatType cat) => Is(QuestType.Totem, out cat);
    public bool IsTotem() => IsTotem(out _);

    public override string ToString() => $"{QuestType}:{Arg0}:{Arg1}";

    bool Is(QuestType type, out CatType cat)
    {
        cat = Cat;
        return QuestType == type;
    }
}
