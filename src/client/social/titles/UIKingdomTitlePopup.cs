/*
 * Shows the crown in a slot of its own and the titles in their sections. `Open` waits for the
 * reply of `RequestHolders` and opens nothing without it. `ShowHolders` takes the holders from
 * `KingdomTitleManager`, not from a parameter, so the same method serves the opening and each
 * later update.
 */
namespace Verdanth;

/// <summary>Window that shows the king with the crown's bonuses, and all other titles with their holders.</summary>
public sealed class UIKingdomTitlePopup : UIPopupBase
{
    [Required]
    private UIORVEKButton _btnInfo;

    [Required]
    private Label _txtmKingCondition;

    [Required]
    private UIKingdomTitleNode _kingSlot;

    [Required]
    private UIBaseItemList _categoryItemList;

    private static KingdomTitleManager Titles => KingdomTitleManager.Instance;

    public static async Task Open()
    {
        if (await UIManager.Instance.AskBeforeOpening("UIKingdomTitlePopup", KingdomTitleManager.RequestHolders))
            _ = UIManager.Instance.OpenPopupAsync<UIKingdomTitlePopup>("UIKingdomTitlePopup", static popup => popup.ShowHolders());
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _btnInfo.OnClick.Listen(_disposables, static () => UIManager.Instance.OpenPopupAsync("UIKingdomTitleHelpPopup"));
        // Taking a title away from a card's menu requests the holders again, and the redraw comes
        // through this signal.
        Titles.OnKingdomTitleTierData.Listen(_disposables, _ => ShowHolders());
    }

    private void ShowHolders()
    {
        var categories = KingdomTitleManager.Categories;
        _categoryItemList.AddOrUpdateItems<UIKingdomTitleCategory>(categories.Count, (i, section) => section.SetData(categories[i]));
        // Without a row of the crown's tier, the slot and the text below stay as they were.
        if (KingdomTitleManager.GetTierData(EKingdomTitleTier.K0) is not [var crown, ..])
            return;
        _kingSlot.SetData(crown);
        // One held title of the council is enough. A king with no council gets "KingAllBuff", a
        // king with one councillor "KingDivisionBuff"; without a king the council doesn't matter.
        var hasCouncil = KingdomTitleManager.GetTierData(EKingdomTitleTier.K1).Exists(static row => Titles.GetHolder(row) is not null);
        _txtmKingCondition.Text = (Titles.GetHolder(crown), hasCouncil) switch
        {
            (null, _) => StringUtil.FormatUI("NotCurrentKing"),
            (_, false) => StringUtil.FormatUI("KingAllBuff"),
            (_, true) => StringUtil.FormatUI("KingDivisionBuff"),
        };
    }
}
