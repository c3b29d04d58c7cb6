using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>The rewards that rows name, as icons show them.</summary>
public static class QuestRewards
{
    /// <summary>Worked out at each reading, since the player's civilization may be told later. What it has no entry for is left out.</summary>
    public static IEnumerable<UIStuffIcon.DataParam> Of(IEnumerable<IStuff> rows)
    {
        foreach (var row in rows)
        {
            if (row.StuffType != NetworkMessage.EStuffType.CivilizationReward)
                yield return new(row.StuffType, row.StuffId, row.StuffAmount, UIStuffIconContextParams.ShowTooltipOnly);
            else if (OfCivilization(row.StuffId) is { } own)
                yield return new(own.StuffType, own.StuffId, row.StuffAmount, UIStuffIconContextParams.ShowTooltipOnly);
        }
    }

    /// <summary>One icon for each of the rewards.</summary>
    public static void ShowRewards(this UIBaseItemList? list, IEnumerable<UIStuffIcon.DataParam> rewards)
    {
        var all = rewards.ToArray();
        list.OrNull()?.AddOrUpdateItems<UIStuffIcon>(all.Length, (index, icon) => icon.SetData(all[index]).Apply());
    }

    /// <summary>Lets the icons fly to their places in the HUD. Points have none.</summary>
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
