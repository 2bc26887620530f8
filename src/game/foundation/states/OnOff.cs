namespace Lanternloft.Foundation;

/// <summary>The states of a widget that has only two.</summary>
public enum OnOff
{
    Off = 0,
    On = 1,
}

public static class OnOffExtensions
{
    public static OnOff ToOnOff(this bool isOn) => isOn ? OnOff.On : OnOff.Off;
}
