using DataCenter;

namespace Verdanth;

/// <summary>Fills short lists in mails. A tap on a reward's or currency's icon shows its tooltip.</summary>
public static class MailLists
{
    /// <summary>Removes the list's items, and makes a new one for each of the data.</summary>
    public static void MakeAnew<TData, TItem>(this UIBaseItemList list, IEnumerable<TData> data, Action<TData, TItem> show)
        where TItem : UIBase
    {
        list.RemoveItemAll();
        foreach (var one in data)
            list.AddItem<TItem>(item => show(one, item));
    }

    public static void ShowStuffs(this UIBaseItemList list, IEnumerable<StuffData> stuffs) =>
        list.MakeAnew<StuffData, UIStuffIcon>(
            stuffs,
            static (stuff, icon) => icon.SetData(stuff, UIStuffIconContextParams.ShowTooltipOnly).Apply()
        );

    /// <summary>Shows amounts of currencies. Amounts of 0 are left out unless `includeZero` is true.</summary>
    public static void ShowCurrencies(this UIBaseItemList list, IEnumerable<CurrencyData> currencies, bool includeZero = false) =>
        list.MakeAnew<CurrencyData, UIStuffIcon>(
            currencies.Where(one => includeZero || one.amount > 0),
            static (one, icon) => icon.SetDataByCurrency(one.type, one.amount, UIStuffIconContextParams.ShowTooltipOnly).Apply()
        );

    /// <summary>
    /// Shows a commander's portrait, with the level if that is above 0. Hidden when the data table has no such commander.
    /// </summary>
    public static void ShowCommander(this UIStuffIconCommanderPortrait portrait, int templateId, int level = 0)
    {
        var row = DataContext.Tables.CommanderBasic.GetDataNodeByIndex(templateId);
        portrait.SetActiveSafe(row is not null);
        if (row is null)
            return;
        portrait.SetDataByCommander(row, loadFullImage: false);
        portrait.Level = level;
        portrait.ShowLevelUI = level > 0;
        portrait.ShowGradeUI = false;
        portrait.Apply();
    }
}
