using Lanternloft.Foundation;
using Lanternloft.State;

namespace Lanternloft.Baker;

static class ChoreSource
{
    public static ChoreTable Read(BakeContext context)
    {
        TextTable table = TableStep.Read(context, "chores");
        var chores = new List<ChoreInfo>();
        foreach (TextRow row in table.Rows)
        {
            var type = row.Name<ChoreType>("type");
            byte subKey = (byte)chores.Count(chore => chore.ChoreType == type);
            row.Require(row["sub_key"] == $"{subKey}", $"The sub_key {subKey} is due here.");

            var icon = row.Name<Address>("address", row["icon"]);
            Address[] items = row.Names<Address>("items", "address");
            chores.Add(new(type, subKey, icon, [.. items]));
        }

        foreach (ChoreType type in Enum.GetValues<ChoreType>().Except(chores.Select(chore => chore.ChoreType)))
            context.Error(table.End, $"There is no chore of the type {type}, which a cat may ask for.");
        return new(chores);
    }
}
