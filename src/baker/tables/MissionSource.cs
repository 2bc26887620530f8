using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Baker;

sealed class MissionSource
{
    readonly TextTable _text;

    public MissionSource(BakeContext context, InteriorTable furniture)
    {
        _text = TableStep.Read(context, "missions");
        var missions = _text.KeyedBy("mission", TextRow.AllMissions, why: "; each cat has four, and the first one five");
        Table = new(missions.Select(mission => Read(mission.Key, mission.Row, furniture)));
    }

    public MissionTable Table { get; }

    public TextRow RowOf(MissionKey mission) => _text.Rows[(int)mission.ToCanonicalKey()];

    static MissionInfo Read(MissionKey key, TextRow row, InteriorTable furniture)
    {
        row.RequireText("wish");

        InteriorMask required = default;
        foreach (int index in row.Numbers("requires", 0, furniture[key.Cat].Count - 1))
            required.Set((InteriorIndex)index);
        return new(key.Cat, key.Idx, required);
    }
}
