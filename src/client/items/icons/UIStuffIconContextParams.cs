namespace Verdanth;

/// <summary>
/// What a `UIStuffIcon` does besides showing stuff: colour an amount that the player lacks, show a tooltip when tapped, and offer more of
/// what is missing.
/// </summary>
public readonly record struct UIStuffIconContextParams(bool UseColorProperty, bool ShowTooltip, bool ShowLackAmountPopup)
{
    public static readonly UIStuffIconContextParams UseColorAndShowTooltip = new(true, true, false);
    public static readonly UIStuffIconContextParams ShowTooltipOnly = new(false, true, false);
    public static readonly UIStuffIconContextParams UseColorOnly = new(true, false, false);
    public static readonly UIStuffIconContextParams ShowLackAmountPopupWithColor = new(true, false, true);
}
