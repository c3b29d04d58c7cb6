using DataCenter;

namespace Verdanth;

/// <summary>How many of the king's appointments to the council are used up, with a button that explains the limit.</summary>
public sealed class UIKingdomTitleK1Count : UIWidget
{
    [Required]
    private Label _txtmLimitDesc;

    [Required]
    private UIORVEKButton _btnTooltip;

    public void Show(bool isShown)
    {
        Owner.Active = isShown;
        _txtmLimitDesc.Text = StringUtil.FormatUI(
            "KingdomTitleK1AppointCount",
            KingdomTitleManager.Instance.KingdomTitleK1AppointCount,
            KingdomTitleManager.K1AppointLimit
        );
    }

    protected override void CheckBindings()
    {
        base.CheckBindings();
        _btnTooltip.OnClick.Listen(Life, Explain);
    }

    private void Explain() =>
        UITooltip.ShowTooltip<UITooltipTextOnly>(
            "ToolTip_KingdomTitleK1AppointLimit",
            _btnTooltip.Owner,
            static tooltip => tooltip.SetText(StringTable.GetUIString("KingdomTitleK1AppointLimitTooltip"))
        );
}
