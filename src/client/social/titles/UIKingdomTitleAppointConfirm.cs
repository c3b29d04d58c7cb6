using DataCenter;
using TitleRow = DataCenter.KingdomTitle.DataNode;

namespace Verdanth;

/// <summary>
/// Asks the player before a title is given. The first button gives it free of charge, the second for gems, and the third cancels.
/// </summary>
public sealed class UIKingdomTitleAppointConfirm : UIPopupBase
{
    [Required]
    private UIKingdomTitleK1Count _count;

    [Required]
    private Picture _icon;

    private int? _price;

    public static string PriceText(int gems) =>
        gems > 0
            ? GemButton.Text("KingdomTitle_Appoint", gems)
            : GemButton.Text("KingdomTitle_Appoint", StringUtil.FormatUI("KingdomTitleNeedGemCostFree"));

    /// <summary>Sets the title to give. Only titles of the council have a price.</summary>
    public void SetData(TitleRow row, int? price)
    {
        _price = price;
        _icon.Sprite = KingdomTitleManager.GetKingdomTitleIcon(row);
        OverrideDesc = StringUtil.SafeFormat(
            StringTable.GetUIPopupTextString("UIKingdomTitleAppointConfirm"),
            KingdomTitleManager.GetKingdomTitleName(row)
        );
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _count.Show(_price is not null);
        _button1!.Button.SetActiveSafe(_price is null);
        _button2!.Button.SetActiveSafe(_price is not null);
        _button2.Button!.Text = PriceText(_price ?? 0);
    }
}
