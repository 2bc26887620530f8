using Lanternloft.Content;
using Lanternloft.Devtools;
using Lanternloft.GameRules;
using Lanternloft.Text;

namespace Lanternloft.Tests.Devtools;

[Collection(typeof(SharedState))]
public sealed class LongestValuesTests
{
    [Theory]
    [InlineData(TextUsage.MonthNameLong, (int)Month.May, "September")]
    [InlineData(TextUsage.Time, 90, "59m 59s")]
    [InlineData(GameUsage.CatName, (int)CatType.Rock, "Mr.\u00A0Ledger")]
    [InlineData(GameUsage.CatName, (int)CatType.Ghost, "Count Beet")]
    [InlineData(GameUsage.BoxKeyName, (int)CatType.Ghost, "Key-Shaped Parcel")]
    [InlineData(TextUsage.Identity, 3, "3")]
    public void A_text_is_tried_with_the_longest_thing_of_the_same_kind(TextUsage usage, int shown, string longest) =>
        Assert.Equal(longest, TextResolver.Resolve(LongestValues.PutInto(TextForm.Var(usage, shown))));
}
