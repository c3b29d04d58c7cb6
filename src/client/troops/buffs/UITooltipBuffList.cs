using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>Lists the player's running boosts and closes with the last, or else what its title gives a city.</summary>
public sealed class UITooltipBuffList : UITooltip
{
    [Required]
    private UIBaseItemList _buffItemList = null!;
    private long? _cityBuffEffects;

    /// <summary>The player's own, unless a city's effects are given.</summary>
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
        if (buffs.Count == 0)
            Close();
    }
}
