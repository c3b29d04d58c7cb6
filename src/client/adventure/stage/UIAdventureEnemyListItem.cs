/*
 * Shows one enemy slot as a row whose soldier count is polled each frame. SetData binds the slot
 * and draws it at once; later frames redraw only when the count differs. A tap selects the troop
 * or moves the camera to it, and the highlight is set from outside through OnSelectEvent.
 */
namespace Verdanth;

/// <summary>An enemy in the list, with the soldiers that it has left. A tap selects it on the field.</summary>
public sealed class UIAdventureEnemyListItem : UIWidget
{
    [Required]
    private SceneObject _selectedFx,
        _bossMark;

    [Required]
    private Label _name,
        _troopCountText;

    [Required]
    private Picture _commanderPortraitSimple;

    [Required]
    private UIORVEKButton _button;

    [Required]
    private AlphaGroup _look;

    private long _shownCount;

    public TroopSlot Slot { get; private set; } = null!;

    public void SetData(TroopSlot slot)
    {
        Slot = slot;
        // Differs from the count of a full or empty troop, so the OnFrame call below redraws even
        // if the new slot has as many soldiers as the old.
        _shownCount = -1;
        _selectedFx.Active = false;
        _bossMark.Active = slot.Enemy!.IsBoss;
        _name.Text = slot.FieldObjectTroop?.GetName();
        _commanderPortraitSimple.Sprite = TroopFaces.OfCommander(NPCTroopsSettingData.LeaderOf(slot));
        OnFrame();
    }

    public void OnSelectEvent(bool isSelected) => _selectedFx.Active = isSelected;

    protected override void SubscribeEvents()
    {
        base.SubscribeEvents();
        _button.OnClick.Listen(_subscriptions, OnClickTroop);
    }

    protected override void OnFrame()
    {
        var count = Slot?.FieldObjectTroop?.CurrentSoldierCount ?? 0;
        if (count == _shownCount)
            return;
        _shownCount = count;
        _troopCountText.Text = count.ToThousandSeperated();
        _look.Alpha = count > 0 ? 1 : 0.45f;
    }

    private void OnClickTroop()
    {
        if (Slot.FieldObjectTroop is not FieldObjectNpcTroop troop)
            return;
        // Without a current stage the state is null, which also takes this branch.
        if (AdventureFieldStateMachine.Current?.GetCurrState() != EAdventureFieldState.Prepare)
        {
            CameraManager.Instance.MoveToTargetAndSelectWithBoundary(troop).Forget();
            return;
        }
        FieldObjectTouchManager.Instance.UnSelectFieldObject(troop);
        // The scene's selection handler opens the enemy's panel only while this is true, so it is
        // set before selecting and cleared afterwards.
        troop.IsSelectFromSlot = true;
        FieldObjectTouchManager.Instance.SelectFieldObject(troop);
        troop.IsSelectFromSlot = false;
    }
}
