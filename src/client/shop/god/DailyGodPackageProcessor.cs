/*
 * Builds the page's data once from two table rows, then lets the server's messages change it
 * through `PageData`, which raises its own update signal. `Initialize` has to run first: while
 * `PageData` is null, the messages change no page data.
 */
namespace Verdanth;

/// <summary>Owns the shop's page "Commander of the Day", and takes the server's messages for it.</summary>
public sealed class DailyGodPackageProcessor : PackageProcessorBase
{
    public const string PageId = "Page_DailyGod";

    /// <summary>Null when the tables have no rows for the page.</summary>
    public DailyGodPageData? PageData { get; private set; }

    public override void Initialize()
    {
        if (Tables.PagePackage.GetDataNode(PageId) is { } page && Tables.PackageHub.GetDataNode(("DailyGod", PageId)) is { } hub)
            PageData = new DailyGodPageData(hub, page);
    }

    public void OnSC_PACKAGE_DAILY_GOD_ENTER_PAGE(SC_PACKAGE_DAILY_GOD_ENTER_PAGE data)
    {
        // An index that matches no row keeps the god shown so far and raises no update.
        if (Tables.PackageDailyGod.DataList.FirstOrDefault(row => row.Order == data.currentGodIndex) is { } god)
            PageData?.SetDailyGodData(god);
    }

    public void OnSC_PACKAGE_DAILY_GOD_LAST_DAILY_FREE_REWARD_TIME(SC_PACKAGE_DAILY_GOD_LAST_DAILY_FREE_REWARD_TIME data) =>
        PageData?.UpdateLastDailyFreeRewardTime(data.lastDailyFreeRewardTime);

    public void OnSC_PACKAGE_DAILY_GOD_MILEAGE_REWARD_FORCE(SC_PACKAGE_DAILY_GOD_MILEAGE_REWARD_FORCE data)
    {
        UIManager.Instance.OpenPopupAsync<UIMileageChangePopupBase>(
            "MileageChangePopup",
            popup => popup.SetData(data.spendPointAmount, data.reward)
        );
        // The owned mileage is computed on each read, so listeners only have to be told to read it
        // again.
        PageData?.TellUpdated();
    }
}
