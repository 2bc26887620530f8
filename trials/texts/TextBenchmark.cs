using System.Text;
using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.Text;
using static Lanternloft.Text.TextKeyShortcuts;

namespace Lanternloft.Trials;

sealed class TextBenchmark : IBenchmark
{
    public IEnumerable<Figure> Measure()
    {
        TextVarResolver.SetMaster(new TextVarMaster());
        int turn = 0;
        double change = Timing.MillisecondsOf(() =>
        {
            LangSwitcher.Reset(LangUtils.Ordered[++turn % LangUtils.Ordered.Count]);
            foreach (CatType cat in CatUtils.All)
            {
                TextResolver.Resolve(Form(TK(Lines.Sample.CatName)).Var_CatName(cat));
                TextResolver.Resolve(cat.DiaryDescription());
            }
        });
        LangSwitcher.Reset(Lang.English);
        yield return new("Texts: another language's pack and 72 of its lines", change, "ms", "under 50 ms");

        var text = new StringBuilder();
        long bytes = Allocations.Of(() => TextResolver.Append(text.Clear(), TextForm.Formatted(TK(Lines.Sample.Plural), ++turn)));
        yield return new("Texts: a line with a changing number and its plural", bytes, "bytes", "0");
    }
}
