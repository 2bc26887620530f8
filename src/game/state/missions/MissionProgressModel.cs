using Google.FlatBuffers;
using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>The one mission that is in progress on the main or on the side track.</summary>
public sealed class MissionProgressModel(CatType requester, MissionSubIndex subIndex)
{
    static readonly MissionKey _none = new(CatUtils.NoCat, default);

    MissionKey _key = new(requester, subIndex);

    public MissionProgressModel() : this(_none.Cat, _none.Idx) { }

    public MissionProgressModel(MissionProgressModelV8 flat) : this()
    {
        CatType cat = StoredValue.CatOrNone(flat.Requester);
        if (cat.IsValid()) SetInProgress(cat, StoredValue.AtMost(flat.SubIndex, MissionKey.Last(cat).Idx));
    }

    public bool InProgress => _key.Cat.IsValid();

    public static MissionProgressModel Newb() => new();

    public int Flat(FlatBufferBuilder b) => new MissionProgressModelV8((byte)_key.Cat, (byte)_key.Idx).Flat(b);

    public bool IsInProgress(CatType cat) => _key.Cat == cat;
    public bool IsInProgress(MissionKey key) => _key == key;

    public bool TryGetMissionKey(out MissionKey key)
    {
        key = InProgress ? _key : default;
        return InProgress;
    }

    public MissionKey ForceGetMissionKey() => InProgress ? _key : throw new InvalidOperationException("현재 미션이 진행 중이지 않습니다.");
    public MissionSubIndex ForceGetSubIndex() => _key.Idx;

    public void SetInProgress(MissionKey key) => _key = key;
    public void SetInProgress(CatType requester, MissionSubIndex subIndex) => _key = new(requester, subIndex);
    public void SetToNotInProgress() => _key = _none;
}
