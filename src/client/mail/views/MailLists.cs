using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>Fills the short lists of mails. Each is emptied first; icons explain themselves on a tap.</summary>
public static class MailLists
{
    public static void Fill<TData, TItem>(this UIBaseItemList list, IEnumerable<TData> data, Action<TData, TItem> show)
        where TItem : UIBase
    {
        list.RemoveItemAll();
        foreach (var one in data)
            list.AddItem<TItem>(item => show(one, item));
    }

    public static void ShowStuffs(this UIBaseItemList list, IEnumerable<StuffData> stuffs) =>
        list.Fill<StuffData, UIStuffIcon>(
            stuffs,
            static (stuff, icon) => icon.SetData(stuff, UIStuffIconContextParams.ShowTooltipOnly).Apply()
        );

    /// <summary>Leaves out those of which there is nothing, unless they are wanted too.</summary>
    public static void ShowCurrencies(this UIBaseItemList list, IEnumerable<CurrencyData> currencies, bool withNothing = false) =>
        list.Fill<CurrencyData, UIStuffIcon>(
            currencies.Where(one => withNothing || one.amount > 0),
            static (one, icon) => icon.SetDataByCurrency(one.type, one.amount, UIStuffIconContextParams.ShowTooltipOnly).Apply()
        );

    /// <summary>The face alone, or with a level above 0. Hidden for a commander without a row.</summary>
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
