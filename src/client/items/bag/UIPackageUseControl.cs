/*
 * Shows what one kind of box holds, and uses up one box of the stack shown last for each tap on
 * the button. SetData hands over that stack; until then a tap does nothing.
 */
namespace Verdanth;

/// <summary>The bag's panel of what a box holds, with a button that opens one.</summary>
public sealed class UIPackageUseControl : UIWidget
{
    [Required]
    private UIORVEKButton _useButton;

    [Required]
    private UIStuffIcon _stuffIcon;

    [Required]
    private UIBaseItemList _packageItemList;
    private ItemNormal? _item;

    public void SetData(ItemNormal box)
    {
        _item = box;
        _stuffIcon.SetDataByItemNormal(box.Row, box.Amount).Apply();
        var contents = box.RewardsList;
        _packageItemList.AddOrUpdateItems<UIStuffIcon>(
            contents.Count,
            (i, icon) => icon.SetData(contents[i], UIStuffIconContextParams.ShowTooltipOnly).Apply()
        );
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        // Forgets a box that was set earlier, so SetData has to run after this for the button to
        // work.
        _item = null;
        _useButton.OnClick.Listen(_disposables, OnUse);
    }

    private void OnUse()
    {
        if (_item is not null)
            InventoryManager.Instance.UseItem(_item, 1).Forget();
    }
}
