namespace Lanternloft.Foundation;

/// <summary>A marker that templates may carry. It does nothing.</summary>
public sealed class TemplateProxy : Component;

/// <inheritdoc cref="TemplateProxy"/>
public sealed class TemplateProxyAssetProvider : Component;
