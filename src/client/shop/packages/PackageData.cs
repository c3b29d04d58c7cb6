using DataCenter;
using R3;
using PackageRow = DataCenter.Package.DataNode;

namespace Verdanth;

/// <summary>One package: its row, its price in the store, and how often the player has bought it.</summary>
public sealed class PackageData(PackageRow row)
{
    public PackageRow PackageNode => row;
    public int TemplateId => row.TemplateId;
    public string Id => row.Id;
    public string Name => StringTable.GetPackageNameString(Id) ?? Id;

    public Signal OnPurchaseDataUpdated { get; } = new();

    public PackagePurchaseData PurchaseData
    {
        get;
        set
        {
            field = value;
            OnPurchaseDataUpdated.Raise();
        }
    } = new();

    /// <summary>The price in the platform's store; null until the store has told it.</summary>
    public ReactiveProperty<string?> StorePrice { get; } = new();

    public int PurchaseAmount => PurchaseData.purchaseAmount;
    public EPackagePurchaseLimitType LimitType => row.PackagePurchaseLimitNode?.LimitType ?? EPackagePurchaseLimitType.None;
    public int RequiredVipLevel => row.AvailableConditionNode?.VipLevel ?? 0;

    /// <summary>How many times the package can still be bought, as a text.</summary>
    public string RemainCount =>
        row.PackagePurchaseLimitNode?.LimitAmount is { } limit
            ? $"{Math.Max(0, limit - PackageRules.Bought(row, PurchaseData, TimeUtil.Now))}"
            : "∞";

    /// <summary>The first of the package's goods, a box that holds the contents.</summary>
    public DataCenter.Package.GoodsNode? BoxGoods => row.GoodsList.FirstOrDefault();

    /// <summary>The package's box in the player's bag; null unless it was bought and not opened yet.</summary>
    public ItemNormal? OwnedBox => BoxGoods is { } goods ? InventoryManager.Instance.GetItemListById(goods.StuffId).FirstOrDefault() : null;

    /// <summary>Opens the package's box. That unlocks a subscription, a fund or a pass.</summary>
    public async Task<bool> UseOwnedBox() => OwnedBox is { } box && await InventoryManager.Instance.UseItem(box, 1);
}
