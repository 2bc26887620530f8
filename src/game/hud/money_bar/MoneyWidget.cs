using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.HUD;

/// <summary>Stands on the root of every counter of the money bar.</summary>
public interface IMoneyWidget
{
    /// <summary>Where earnings fly to.</summary>
    Node Attractor { get; }
}

public interface IPencilViewWidget
{
    PencilWidgetViewMode ViewMode { set; }
}

/// <summary>Shows the display value of one currency. Without injection, as in the gallery, it stays as it was authored.</summary>
public sealed partial class MoneyWidget : Component, IMoneyWidget
{
    [TemplateField] CurrencyType _currencyType;
    [TemplateField] UICounter _counter = null!;

    DisplayValue? _displayValue;

    [TemplateField] public Node Attractor { get; set; } = null!;

    protected override void OnEnable()
    {
        if (_displayValue is null) return;

        _counter.Value = _displayValue.Value;
        _displayValue.OnChanged += Show;
    }

    protected override void OnDisable() => _displayValue?.OnChanged -= Show;

    void DI_Constructor(DisplayValues displayValues) => _displayValue = displayValues[_currencyType];

    void Show(int value, int change) => _counter.Value = value;
}
