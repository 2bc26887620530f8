namespace Lanternloft.UI;

/// <summary>Sets sizes and places. Controllers are called parents first, and all widths come before any height.</summary>
public interface IUILayoutController
{
    void SetLayoutHorizontal() { }

    void SetLayoutVertical() { }
}

/// <summary>Lays out its children, so a change in one of them is a change of its own layout.</summary>
public interface IUILayoutGroup : IUILayoutController;

/// <summary>Sizes its own object, before the object's other controllers run.</summary>
public interface IUILayoutSelfController : IUILayoutController;
