using DataCenter;

namespace Verdanth;

/// <summary>Turns the rewards in the tables' rows into icons.</summary>
public static class QuestRewards
{
    /// <summary>
    /// Returns the rewards as icons show them. Those that depend on the player's civilization are looked up at each reading, since it may
    /// be told later; those without an entry for it are left out.
    /// </summary>
    public static IEnumerable<UIStuffIcon.DataParam> Of(IEnumerable<IStuff> rows)
    {
        foreach (var row in rows)
        {
            if (row.StuffType != NetworkMessage.EStuffType.CivilizationReward)
                yield return new(row, UIStuffIconContextParams.ShowTooltipOnly);
            else if (OfCivilization(row.StuffId) is { } own)
                yield return new(own.StuffType, own.StuffId, row.StuffAmount, UIStuffIconContextParams.ShowTooltipOnly);
        }
    }

    /// <summary>Shows an icon for each reward.</summary>
    public static void ShowRewards(this UIBaseItemList? list, IEnumerable<UIStuffIcon.DataParam> rewards)
    {
        var all = rewards.ToArray();
        list.OrNull()?.AddOrUpdateItems<UIStuffIcon>(all.Length, (index, icon) => icon.SetData(all[index]).Apply());
    }

    /// <summary>Lets the icons fly to their counters on the main screen. Points have no counter there.</summary>
    public static void PlayTrails(this UIBaseItemList? list)
    {
        foreach (var icon in list.OrNull()?.GetItems<UIStuffIcon>() ?? [])
            if (icon.StuffType != NetworkMessage.EStuffType.Point)
                icon.PlayTrailEffect();
    }

    private static DataCenter.CivilizationReward.StuffNode? OfCivilization(string id) =>
        DataContext
            .Tables.CivilizationReward.GetDataNode(id)
            ?.GetRewardNode(MyCharacterContextManager.Instance.OriginalCivilizationType)
            ?.StuffNode;
}
