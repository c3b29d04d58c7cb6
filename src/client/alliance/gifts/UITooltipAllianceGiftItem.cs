/*
 * Fills one row of the chance tooltip with the thing and the chance that UITooltipAllianceGiftInfo
 * has worked out.
 */
using DataCenter;

namespace Verdanth;

/// <summary>One thing that a gift may hold, with its chance.</summary>
public sealed class UITooltipAllianceGiftItem : UIWidget
{
    private Picture? _icon;
    private Label? _nameText,
        _amountText;

    public void SetData(IStuff thing, double percent)
    {
        _icon.SetSpriteSafe(StuffUtil.GetIcon(thing.StuffType, thing.StuffId));
        _nameText.SetTextSafe($"{StuffUtil.GetName(thing.StuffType, thing.StuffId)} × {thing.StuffAmount}");
        // The chance is already in percent; 0.1234567 is passed on as 0.12346.
        _amountText.SetTextSafe(StringUtil.FormatUI("VipStoreDiscount", Math.Round(percent, 5)));
    }
}
