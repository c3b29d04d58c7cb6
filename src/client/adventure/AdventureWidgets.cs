namespace Verdanth;

/// <summary>Helpers that the screens of the adventure share.</summary>
internal static class AdventureWidgets
{
    /// <summary>Shows the first `count` stars, and hides the others.</summary>
    public static void ShowFirst(this List<SceneObject> stars, int count)
    {
        for (var i = 0; i < stars.Count; i++)
            stars[i].Active = i < count;
    }

    /// <summary>Fills a list with rewards. With `hasTooltips`, a tap on a reward explains it.</summary>
    public static void ShowRewards(this UIBaseItemList list, IReadOnlyList<DataCenter.IStuff> rewards, bool hasTooltips = true) =>
        list.AddOrUpdateItems<UIStuffIcon>(
            rewards.Count,
            (i, icon) => icon.SetData(rewards[i], hasTooltips ? UIStuffIconContextParams.ShowTooltipOnly : default).Apply()
        );
}
