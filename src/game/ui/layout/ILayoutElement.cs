namespace Lanternloft.UI;

/// <summary>Of several components on one object that tell a size, the first with the highest priority is asked.</summary>
public interface ILayoutPriority
{
    int layoutPriority => 0;
}

public interface ILayoutElementH : ILayoutPriority
{
    float preferredWidth { get; }

    /// <summary>Called children first, before any width is set.</summary>
    void CalculateLayoutInputHorizontal() { }
}

public interface ILayoutElementV : ILayoutPriority
{
    float preferredHeight { get; }

    /// <summary>Called children first, once all widths are final.</summary>
    void CalculateLayoutInputVertical() { }
}

/// <summary>Tells both sizes, as a text does.</summary>
public interface IUILayoutElement : ILayoutElementH, ILayoutElementV;
