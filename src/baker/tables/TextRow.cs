using System.Globalization;
using Lanternloft.GameRules;

namespace Lanternloft.Baker;

/// <summary>A row of a <see cref="TextTable"/>. A cell that cannot be read is reported and gives a stand-in.</summary>
sealed class TextRow(BakeContext context, SourcePlace place, string[] columns, string[] cells)
{
    public static readonly IReadOnlyList<MissionKey> AllMissions =
    [
        .. from cat in CatUtils.All
           from subIndex in Enumerable.Range(0, MissionSubIndexUtils.GetMissionCount(cat))
           select new MissionKey(cat, (MissionSubIndex)subIndex),
    ];

    static readonly Dictionary<string, MissionKey> _missionsByName = AllMissions.ToDictionary(mission => mission.ToString());

    public SourcePlace Place => place;

    public string this[string column] => columns.IndexOf(column) is >= 0 and var at
        ? cells[at]
        : throw new BakeException(new(place.File), $"The table has no column '{column}'.");

    public void Require(bool holds, string otherwise)
    {
        if (!holds) context.Error(place, otherwise);
    }

    public void RequireText(params ReadOnlySpan<string> filledColumns)
    {
        foreach (string column in filledColumns)
            Require(this[column] != "", $"The {column} is missing.");
    }

    public string OneOf(string column, params string[] words)
    {
        Require(words.Contains(this[column]), $"The {column} is '{this[column]}', not one of '{string.Join("', '", words)}'.");
        return this[column];
    }

    public int Number(string column, int least, int most) => Number(column, this[column], least, most);

    public int Number(string what, string text, int least, int most)
    {
        bool fits = int.TryParse(text, CultureInfo.InvariantCulture, out int number) && number >= least && number <= most;
        Require(fits, $"The {what} must be from {least} to {most}, not '{text}'.");
        return fits ? number : least;
    }

    public int[] Numbers(string column, int least, int most) =>
        [.. List(column).Select(text => Number(column, text, least, most))];

    public T Name<T>(string column) where T : struct, Enum => Name<T>(column, this[column]);

    public T Name<T>(string kind, string text) where T : struct, Enum
    {
        if (Enum.IsDefined(typeof(T), text)) return Enum.Parse<T>(text);

        context.Unknown(place, kind, text, Enum.GetNames<T>());
        return default;
    }

    public T[] Names<T>(string column, string kind) where T : struct, Enum =>
        [.. List(column).Select(text => Name<T>(kind, text))];

    public MissionKey Mission(string column)
    {
        if (!_missionsByName.TryGetValue(this[column], out MissionKey mission))
            context.Unknown(place, "mission", this[column], _missionsByName.Keys);
        return mission;
    }

    string[] List(string column) => this[column].Split(',', StringSplitOptions.TrimEntries);
}
