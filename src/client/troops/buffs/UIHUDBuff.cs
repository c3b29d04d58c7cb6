namespace Verdanth;

/// <summary>The icons of the running buffs on the main screen. A tap on any of them lists all.</summary>
public sealed class UIHUDBuff : UIWidget
{
    [Required]
    private UIBaseItemList _itemList;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        BuffManager.Instance.BuffChanged.Listen(_disposables, ShowBuffs);
        ShowBuffs();
    }

    private void ShowBuffs()
    {
        var buffs = BuffManager.Instance.GetHUDDisplayBuffList();
        _itemList.AddOrUpdateItems<UIStuffIcon>(
            buffs.Count,
            (index, icon) =>
            {
                icon.SetDataByBuff(buffs[index]).Apply();
                icon.OnClickedEvent = _ => UITooltipBuffList.Show(icon.Owner);
            }
        );
    }
}
