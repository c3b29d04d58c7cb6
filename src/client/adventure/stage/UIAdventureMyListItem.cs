/*
 * Shows a slot as locked, empty or filled, and turns taps into calls on the stored settings
 * object. The click handlers read `_settings` and `_slot` at the moment of the tap, so one
 * subscription serves whichever slot `SetData` stored last, and `SetData` has to run before the
 * first tap.
 */
namespace Verdanth;

/// <summary>One of the player's slots before the start: with a troop, empty, or locked.</summary>
public sealed class UIAdventureMyListItem : UIWidget
{
    [Required]
    private SceneObject _selectedFx,
        _emptySlot,
        _lockSlot,
        _organized;

    [Required]
    private UIORVEKButton _slotBtn,
        _removeBtn;

    [Required]
    private Picture _commander;

    [Required]
    private Label _name,
        _amount;

    private MyTroopsSettingData _settings = null!;
    private TroopSlot? _slot;

    /// <summary>Shows a slot. Null shows a locked one. With `isNext` the slot glows.</summary>
    public void SetData(MyTroopsSettingData settings, TroopSlot? slot, bool isNext)
    {
        (_settings, _slot) = (settings, slot);
        var troop = slot?.FieldObjectTroop;
        _selectedFx.Active = isNext;
        _lockSlot.Active = slot is null;
        _emptySlot.Active = slot is not null && troop is null;
        _organized.Active = troop is not null;
        _slotBtn.State = slot is null ? EUIButtonState.Disable : EUIButtonState.Normal;
        // For a locked or empty slot the picture, name and amount keep the values of the last
        // troop, since only the state objects above have changed.
        if (troop is null)
            return;
        _commander.Sprite = TroopFaces.Of(troop);
        _name.Text = troop.GetPrimaryCommanderData()?.Name;
        _amount.Text = troop.TotalSoldierCount.ToThousandSeperated();
    }

    protected override void SubscribeEvents()
    {
        base.SubscribeEvents();
        _slotBtn.OnClick.Listen(_subscriptions, () => _settings.Organize(_slot!));
        _removeBtn.OnClick.Listen(_subscriptions, () => _settings.RemoveTroop(_slot!));
    }
}
