namespace Lanternloft.Engine;

/// <summary>
/// Marks a field or property, of any visibility, that templates, clones and clips may set. In XML <c>_fillColor</c> and
/// <c>FillColor</c> are both written <c>fillColor</c>. A field is written directly, a property through its setter, which then
/// also runs on sleeping copies: it must not count on other fields or on injection.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class TemplateFieldAttribute : Attribute;
