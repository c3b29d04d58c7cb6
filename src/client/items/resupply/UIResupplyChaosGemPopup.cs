using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>Says how many gems the player has, and leads to the shop's page of gems.</summary>
public sealed class UIResupplyChaosGemPopup : UIPopupBase
{
    [Required]
    private UIORVEKButton _purchaseBtn = null!;
    private Label? _ownedText;

    public static void Open() => UIManager.Instance.OpenPopupAsync("UIResupplyGemPopup");

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _titleText.SetTextSafe(StringTable.GetUIPopupTitleString("UIResupplyPrePopup_Gem"));
        var gems = MyCharacterContextManager.Instance.GetResourceAmount(ECurrencyType.Gem);
        _ownedText.SetTextSafe(StringUtil.FormatUI("YouHave", gems.ToThousandSeperated()));
        _purchaseBtn.OnClick.Listen(_disposables, OnPackageShopClicked);
    }

    private void OnPackageShopClicked()
    {
        if (ContentsManager.Instance.TellLock(EContentsType.PackageStore))
            return;
        Close();
        ScreenShortcuts.Package(UIPackageScene.GemPageId);
    }
}
