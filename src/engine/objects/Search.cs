namespace Lanternloft.Engine;

/// <summary>Which components a query finds. In a template, "active" means active within the template's own tree.</summary>
public enum Search
{
    Any,

    /// <summary>The component is enabled.</summary>
    Enabled,

    /// <summary>Its object is active in the hierarchy.</summary>
    Active,

    ActiveAndEnabled,
}
