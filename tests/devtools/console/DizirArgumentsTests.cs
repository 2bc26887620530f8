using Lanternloft.Devtools;
using Lanternloft.GameRules;

namespace Lanternloft.Tests.Devtools;

public sealed class DizirArgumentsTests
{
    [Theory]
    [InlineData("Track", "hard", "Hard")]
    [InlineData("Track", "1", "Hard")]
    [InlineData("Grade", " g2 ", "G2")]
    [InlineData("Key", "0302", "0302")]
    [InlineData("Small", " 12 ", "12")]
    [InlineData("Ratio", "1.5", "1.5")]
    [InlineData("Truth", "TRUE", "True")]
    [InlineData("Words", "", "")]
    public void A_word_becomes_the_value_of_its_parameter(string command, string word, string value) =>
        Assert.Equal(value, FormattableString.Invariant($"{DizirArguments.Read(Samples.Find(command), [word]).Single()}"));

    [Theory]
    [InlineData("Track", "Orgel", "NonogramMainTrack (Normal, Hard)")]
    [InlineData("Track", "2", "NonogramMainTrack (Normal, Hard)")]
    [InlineData("Grade", "7", "AscensionGrade (None, G1, G2, G3)")]
    [InlineData("Grade", "G1, G2", "AscensionGrade (None, G1, G2, G3)")]
    [InlineData("Key", "1305", "OrgelKey (MMOO, e.g. 0302)")]
    [InlineData("Key", "302", "OrgelKey (MMOO, e.g. 0302)")]
    [InlineData("Key", " 302", "OrgelKey (MMOO, e.g. 0302)")]
    [InlineData("Small", "-1", "UInt16")]
    [InlineData("Small", "70000", "UInt16")]
    [InlineData("Small", "x", "UInt16")]
    [InlineData("Ratio", "1e99", "Single")]
    [InlineData("Truth", "yes", "Boolean")]
    public void A_word_that_does_not_fit_is_refused_with_what_would(string command, string word, string type)
    {
        var refusal = Assert.Throws<DizirArgsException>(() => DizirArguments.Read(Samples.Find(command), [word]));
        Assert.Equal($"value: '{word}' is not a {type}", refusal.Message);
    }

    [Fact]
    public void Arguments_go_by_place_and_only_the_last_ones_may_be_left_out()
    {
        Dizir two = Samples.Find("Two");

        Assert.Equal([7, "x"], DizirArguments.Read(two, ["7"]));
        Assert.Equal("Two needs count, a Int32", Assert.Throws<DizirArgsException>(() => DizirArguments.Read(two, [])).Message);
        Assert.Equal("Two takes 2 argument(s), got 3",
            Assert.Throws<DizirArgsException>(() => DizirArguments.Read(two, ["1", "2", "3"])).Message);
        Assert.Equal([null], DizirArguments.Read(Samples.Find("Track"), []));
    }

    sealed class Samples
    {
        public static Dizir Find(string name) => DizirGroups.Of(typeof(Samples)).Single(dizir => dizir.Name == name);

        [Dizir("S", "")] public void Track(NonogramMainTrack? value = null) => _ = value;
        [Dizir("S", "")] public void Grade(AscensionGrade value) => _ = value;
        [Dizir("S", "")] public void Key(OrgelKey value) => _ = value;
        [Dizir("S", "")] public void Small(ushort value) => _ = value;
        [Dizir("S", "")] public void Ratio(float value) => _ = value;
        [Dizir("S", "")] public void Truth(bool value) => _ = value;
        [Dizir("S", "")] public void Words(string value) => _ = value;
        [Dizir("S", "")] public void Two(int count, string value = "x") => _ = (count, value);
    }
}
