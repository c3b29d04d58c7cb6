using System.Text.RegularExpressions;
using DataCenter;
using static Verdanth.ECauseReason;
using static Verdanth.EPurchaseFailureReason;
using PagePackageRow = DataCenter.PagePackage.PackageNode;

namespace Verdanth;

/// <summary>Tells whether a package can be bought, and what its views show of it. The server checks every purchase again.</summary>
public static partial class PackageHelper
{
    public static bool CanPurchase(PackageData package) => GetRefusal(package) is null;

    /// <summary>
    /// Returns the first reason why the package cannot be bought: it is not on sale now, it is sold out, or the VIP level or an earlier
    /// package is missing. Null when it can be bought.
    /// </summary>
    public static PurchaseRefusal? GetRefusal(PackageData package) =>
        CheckTerm(package) ?? CheckCount(package) ?? CheckVip(package) ?? CheckStepUp(package);

    public static EPackageState GetPackageState(PackageData package) =>
        GetRefusal(package)?.Cause switch
        {
            null => EPackageState.Available,
            ExceededPurchase => EPackageState.Purchased,
            _ => EPackageState.Unavailable,
        };

    public static EUIStateByPackage GetUIStateByPackage(ShopPackageDataContext context)
    {
        var looks = context.PagePackageNode.UIStateByPackageNode;
        return GetPackageState(context.PackageData) switch
        {
            EPackageState.Available => looks.Available,
            EPackageState.Purchased => looks.Purchased,
            _ => looks.Unavailable,
        };
    }

    public static bool CanShow(ShopPackageDataContext context) => GetUIStateByPackage(context) != EUIStateByPackage.Hide;

    public static EUIButtonState ToUIButtonState(EUIStateByPackage state) =>
        state == EUIStateByPackage.Show ? EUIButtonState.Normal : EUIButtonState.Dimmed;

    /// <summary>Returns the package that must be sold out before this one; null for the first of a chain, or for one outside any.</summary>
    public static PackageData? PreviousStepOf(PackageData package) =>
        PreviousIdOf(package) is { } id ? PackageManager.Instance.GetPackageData(id) : null;

    /// <summary>Returns what is in the package's box, the gifts for the alliance first.</summary>
    public static List<UIStuffIcon.DataParam> ToPackageGoodsStuffs(PackageData package) =>
        PackageRules.BoxOf(DataContext.Tables, package.BoxGoods?.StuffId) is { } box
            ?
            [
                .. StuffUtil.CopyAllianceGiftToBoxData(box.AllianceGiftDataList.OrderBy(static one => one.Index)),
                .. ToParams(box.BoxDataList.OrderBy(static one => one.Index)),
            ]
            : [];

    public static List<UIStuffIcon.DataParam> ToParams(IEnumerable<IStuff> rows) =>
        [.. rows.Select(static row => new UIStuffIcon.DataParam(row))];

    /// <summary>
    /// Returns what this player gets for the rows: a commander whom the player has already becomes statues, as many as `CommanderFeature` in
    /// the realm gives.
    /// </summary>
    public static List<UIStuffIcon.DataParam> ToPlayersParams(IEnumerable<IStuff> rows, Predicate<string> hasCommander) =>
        [
            .. ToParams(rows)
                .Select(one =>
                    one.Type == EStuffType.Commander
                    && hasCommander(one.Id)
                    && DataContext.Tables.CommanderBasic.GetDataNode(one.Id) is { } commander
                        ? new(EStuffType.Item, commander.StatueDataNode.StuffId, commander.OverlapRewardStatueAmount)
                        : one
                ),
        ];

    public static IEnumerable<StuffData> ToRecords(IEnumerable<UIStuffIcon.DataParam> goods) =>
        goods
            .Select(static one => Stuff.ToRecord(DataContext.Tables.CustomLoaders.Loaders, one.Type, one.Id, one.Amount))
            .OfType<StuffData>();

    /// <summary>Returns the number with this index from the page's row; empty when the row has none.</summary>
    public static string GetUINumberValue(int index, PagePackageRow row) => NumberOf(index, row) ?? "";

    /// <summary>
    /// Puts the row's numbers into a text: "{1}" becomes the number with the index 1. Braces without such a number stay as they are.
    /// </summary>
    public static string ConvertStepUpString(string? text, PagePackageRow row) =>
        Placeholder().Replace(text ?? "", found => NumberOf(int.Parse(found.Groups[1].ValueSpan), row) ?? found.Value);

    public static void ShowPurchaseFailAlert(PurchaseRefusal refusal)
    {
        if (refusal.Cause == RequiredVipLevel)
            UIManager.Instance.Ask("UIPopupWarningVIPLevel", static () => UIVipPopup.OpenFromAnywhere().Forget());
        else if (Enum.TryParse<EResultCS>(refusal.Reason.ToString(), out var result))
            UIManager.Instance.ShowServerError(result);
    }

    private static PurchaseRefusal? CheckTerm(PackageData package) =>
        PackageRules.IsInTerm(package.PackageNode, TimeUtil.Now, TimeUtil.ServerTime) ? null : new(FailedTransaction_Unavailable, TermOver);

    private static PurchaseRefusal? CheckCount(PackageData package) =>
        PackageRules.IsSoldOut(package.PackageNode, package.PurchaseData, TimeUtil.Now)
            ? new(FailedPurchasePackageSoldOut, ExceededPurchase)
            : null;

    private static PurchaseRefusal? CheckVip(PackageData package) =>
        MyCharacterContextManager.Instance.Vip.VipLevel < package.RequiredVipLevel
            ? new(FailedTransaction_Unavailable, RequiredVipLevel)
            : null;

    private static PurchaseRefusal? CheckStepUp(PackageData package)
    {
        if (PreviousIdOf(package) is null)
            return null;
        if (PreviousStepOf(package) is not { PurchaseAmount: > 0 } previous)
            return new(FailedTransaction_Unavailable, PreviousStepConditionUnmet);
        return GetPackageState(previous) == EPackageState.Purchased
            ? null
            : new(FailedPurchasePackageWrongStepUp, PreviousStepConditionUnmet);
    }

    private static string? PreviousIdOf(PackageData package) =>
        package.PackageNode.AvailableConditionNode?.StepUpPackageNode?.PreviousPackageId is { Length: > 0 } id ? id : null;

    private static string? NumberOf(int index, PagePackageRow row) => row.UINumbersList.FirstOrDefault(one => one.Index == index)?.Number;

    [GeneratedRegex(@"\{([0-9]{1,9})\}")]
    private static partial Regex Placeholder();
}
