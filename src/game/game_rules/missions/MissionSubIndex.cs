namespace Lanternloft.GameRules;

/// <summary>A mission's place among those of its cat. Only the first cat has a fifth.</summary>
public enum MissionSubIndex : byte { _0, _1, _2, _3, _4 }

public static class MissionSubIndexUtils
{
    public static MissionSubIndex Last(CatType cat) => cat == CatType.Normal ? MissionSubIndex._4 : MissionSubIndex._3;
    public static int GetMissionCount(CatType cat) => Last(cat).MissionCompleteCountAfter();

    extension(MissionSubIndex subIndex)
    {
        public byte Val() => (byte)subIndex;
        public string Str() => subIndex.Val().ToString();
        public bool IsFirst() => subIndex == MissionSubIndex._0;
        public bool HasAcceptScenario() => subIndex.IsFirst();
        public int MissionCompleteCountAfter() => subIndex.Val() + 1;
    }
}
