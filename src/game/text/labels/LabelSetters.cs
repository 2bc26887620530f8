namespace Lanternloft.Text;

/// <summary>Short ways to give a label a value.</summary>
public static class LabelSetters
{
    extension(LText label)
    {
        /// <summary>Allocates nothing, so a counter may call it in every frame.</summary>
        public void SetText(int number) => label.SetText(new TextForm(number));

        /// <summary>Shows the text as it stands, tags and all. This is the way for whatever a player typed or pasted.</summary>
        public void SetLiteral(string text) => label.SetText(TextForm.Literal(text));
    }
}
