using DataCenter;
using PackageRow = DataCenter.Package.DataNode;

namespace Verdanth;

// A purchase is paid in the platform's store, which gives a receipt for the server. The store keeps the receipt until the server has
// accepted it, or has refused it for good. So the goods of an interrupted purchase still arrive later, and only once.
public sealed partial class PackageManager
{
    private static IStore Store => BWKelvarManager.Instance.Kelvar.Store;

    public void PurchaseShopPackage(ShopPackageDataContext context) =>
        InternalPurchase(
            context.PackageData,
            () =>
            {
                context.SavePackageReddot();
                RequestPackageShopData().Forget();
            }
        );

    public void PurchaseSpecialPackage(SpecialPackageDataContext context) => InternalPurchase(context.PackageData, Special.InitPages);

    public void PurchaseVipPackage(VipPackageDataContext context) =>
        InternalPurchase(
            context.PackageData,
            () =>
            {
                context.SavePackageReddot();
                VipPackageProcessor.ReserveLocalPushSchedule();
            }
        );

    public void PurchaseCRMPackage(CRMPackageDataContext context, Action? onSuccess) => InternalPurchase(context.PackageData, onSuccess);

    public void PurchaseDailyGodPackage(DailyGodPackageDataContext context) => InternalPurchase(context.PackageData, null);

    public void PurchaseBattlePassPackage(PackageData package, Action? onSuccess) => InternalPurchase(package, onSuccess);

    /// <summary>Sends the server the receipts that it has not confirmed yet. Does nothing while another purchase is under way.</summary>
    public void PurchaseRestore() => Locked(ERequestLockReason.Purchase, HandInUnfinished).Forget();

    /// <summary>
    /// Updates a package that was bought. The server's reply may come so late that the code which sent the receipt no longer waits for it.
    /// </summary>
    public void OnSC_PACKAGE_STORE_PURCHASE(SC_PACKAGE_STORE_PURCHASE message)
    {
        if (message.result != EResultCS.Success || GetPackageData(message.purchaseData.templateId) is not { } package)
            return;
        package.PurchaseData = message.purchaseData;
        CRM.RemoveOffersOf(package);
        ReddotManager.Instance.Refresh(ReddotTagHelper.PackageReddotTag);
        UIToastManager.Instance.ShowToastFormat("SuccessPurchasePackage", package.Name);
        SoundEventContainer.Play("shop_purchase");
    }

    private void InternalPurchase(PackageData package, Action? onSuccess)
    {
        if (HasRequestLock(ERequestLockReason.Purchase))
            return;
        if (PackageHelper.GetRefusal(package) is { } refusal)
            PackageHelper.ShowPurchaseFailAlert(refusal);
        else
            Purchase(package, onSuccess).Forget();
    }

    private async Task Purchase(PackageData package, Action? onSuccess)
    {
        if (await Locked(ERequestLockReason.Purchase, () => PayAndHandIn(package)))
            onSuccess?.Invoke();
    }

    private async Task<bool> PayAndHandIn(PackageData package)
    {
        var productId = package.PackageNode.ProductId;
        // A package that is paid for but not delivered yet is not paid for again.
        var isDelivered = IsUnfinished(productId) ? await HandInUnfinished() : await Buy(package);
        if (!GameStarter.GameWillExit && IsUnfinished(productId))
            UIToastManager.Instance.ShowToast("Purchase_Delayed");
        return isDelivered;
    }

    private static bool IsUnfinished(string productId) => Store.Unfinished.Any(receipt => receipt.ProductId == productId);

    private static async Task<bool> Buy(PackageData package)
    {
        var productId = package.PackageNode.ProductId;
        if (await Store.GetPrice(productId) is null)
        {
            UIToastManager.Instance.ShowToast("FailedTransaction_Network");
            return false;
        }
        return await Store.Buy(productId, package.Name) is { } receipt && await HandIn(package.PackageNode, receipt, isRestored: false);
    }

    // Returns false in any case: the purchases that it completes are not the one that a caller wants to make.
    private async Task<bool> HandInUnfinished()
    {
        var receipts = Store.Unfinished;
        foreach (var receipt in receipts)
            if (DataContext.Tables.Package.DataList.FirstOrDefault(row => row.ProductId == receipt.ProductId) is { } row)
                await HandIn(row, receipt, isRestored: true);
        if (receipts.Count > 0 && !GameStarter.GameWillExit)
            RequestPackageShopData().Forget();
        return false;
    }

    private static async Task<bool> HandIn(PackageRow row, StoreReceipt receipt, bool isRestored)
    {
        if (GameStarter.GameWillExit)
            return false;
        var request = new CS_PACKAGE_STORE_PURCHASE
        {
            templateId = row.TemplateId,
            stampToken = receipt.Proof,
            productId = receipt.ProductId,
            eventId = "",
        };
        var reply = await Net.Send<SC_PACKAGE_STORE_PURCHASE>(request, handlesErrors: true);
        // The platform's store can drop a receipt that the server has accepted now, or refuses as invalid or used before.
        if (reply?.result is EResultCS.Success or EResultCS.FailedTransactionSystem)
            Store.Finish(receipt);
        // A receipt that is handed in again was mostly used before: then its goods have arrived, and the player need not know.
        if (reply?.result == EResultCS.FailedTransactionSystem && !isRestored)
            UIManager.Instance.ShowServerError(EResultCS.FailedTransactionSystem);
        return reply?.result == EResultCS.Success;
    }

    private static async Task FetchPrice(PackageData package) =>
        package.StorePrice.Value = await Store.GetPrice(package.PackageNode.ProductId);
}
