using DataCenter;

namespace Verdanth;

/// <summary>
/// A tooltip that lists the player's running buffs, and closes when the last one ends; or the buffs that a kingdom title gives to a city.
/// </summary>
public sealed class UITooltipBuffList : UITooltip
{
    [Required]
    private UIBaseItemList _buffItemList;

    [Required]
    private ScrollRectViewPortMaxSizeFitter _scrollRectSizeFitter;
    private long? _cityBuffEffects;

    /// <summary>
    /// Shows the player's running buffs. With `cityBuffEffects` it shows the buffs of a city's kingdom title instead: each bit stands for
    /// an effect at the city.
    /// </summary>
    public static void Show(SceneObject anchor, long? cityBuffEffects = null) =>
        ShowTooltip<UITooltipBuffList>("ToolTip_BuffListContext", anchor, tooltip => tooltip._cityBuffEffects = cityBuffEffects);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (_cityBuffEffects is { } effects)
        {
            var titles = BuffManager
                .GetKingdomTitleBuffDatas(effects)
                .Where(static row => row.BuffType == EBuffType.KingdomTitle)
                .ToArray();
            _buffItemList.AddOrUpdateItems<UITooltipBuffListItem>(titles.Length, (index, item) => item.SetData(titles[index]));
            return;
        }
        BuffManager.Instance.BuffChanged.Listen(_disposables, ShowOwnBuffs);
        ShowOwnBuffs();
    }

    private void ShowOwnBuffs()
    {
        var buffs = BuffManager.Instance.GetHUDDisplayBuffList();
        _buffItemList.AddOrUpdateItems<UITooltipBuffListItem>(buffs.Count, (index, item) => item.SetData(buffs[index]));
        FrameLoop.AtEnd(_scrollRectSizeFitter.UpdateSize);
        if (buffs.Count == 0)
            Close();
    }
}
