namespace Lanternloft.Text;

/// <summary>The sheets of texts. A name that ends in 0000 is the first of a family, whose others follow it by number.</summary>
public enum TextsetId : uint
{
    NonogramLevelName_0000 = 0x906ae6d5,
    NonogramThemeName_0000 = 0xee217564,
}
