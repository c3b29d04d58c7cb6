namespace Verdanth;

/// <summary>What a `UIStuffIcon` does besides showing: colour an amount that is short, explain itself, lead to more of what is short.</summary>
public readonly record struct UIStuffIconContextParams(bool UseColorProperty, bool ShowTooltip, bool ShowLackAmountPopup)
{
    public static readonly UIStuffIconContextParams UseColorAndShowTooltip = new(true, true, false);
    public static readonly UIStuffIconContextParams ShowTooltipOnly = new(false, true, false);
    public static readonly UIStuffIconContextParams UseColorOnly = new(true, false, false);
    public static readonly UIStuffIconContextParams ShowLackAmountPopupWithColor = new(true, false, true);
}
