using DataCenter;

namespace Verdanth;

/// <summary>
/// Says how many gems the player has, also in pouches in the bag, and leads to the shop's page of gems. Until the temple opens the shop, it
/// leads to the tasks that pay gems.
/// </summary>
public sealed class UIResupplyChaosGemPopup : UIPopupBase
{
    [Required]
    private UIORVEKButton _purchaseBtn;
    private Label? _ownedText;

    public static void Open() => UIManager.Instance.OpenPopupAsync("UIResupplyGemPopup");

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _titleText.SetTextSafe(StringTable.GetUIPopupTitleString("UIResupplyPrePopup_Gem"));
        var gems = MyCharacterContextManager.Instance.GetResourceAmount(ECurrencyType.Gem);
        var inBag = InventoryManager
            .Instance.GetItemListByRewardInfo(EStuffType.Currency, nameof(ECurrencyType.Gem_Free))
            .Sum(static pouch => pouch.Amount * pouch.Row.RewardTypeInfoNode!.StuffAmount);
        var owned = StringUtil.FormatUI("YouHave", gems.ToThousandSeperated());
        _ownedText.SetTextSafe(inBag > 0 ? $"{owned}<br>{StringUtil.FormatUI("Resupply_GemsInBag", inBag.ToThousandSeperated())}" : owned);
        var isShopOpen = ContentsManager.Instance.TryCheckUnlock(EContentsType.PackageStore);
        if (!isShopOpen)
            _descText.SetTextSafe(StringUtil.FormatUI("Resupply_NoShopYet", ContentsManager.TempleLevelOf(EContentsType.PackageStore)));
        _purchaseBtn.Text = StringUtil.FormatUI(isShopOpen ? "Resupply_ToShop" : "Resupply_ToTasks");
        _purchaseBtn.OnClick.Listen(_disposables, isShopOpen ? OnPackageShopClicked : OnTasksClicked);
    }

    private void OnPackageShopClicked()
    {
        Close();
        ScreenShortcuts.Package(UIPackageScene.GemPageId);
    }

    private void OnTasksClicked()
    {
        Close();
        UIManager.Instance.OpenPopupAsync("Quest");
    }
}
