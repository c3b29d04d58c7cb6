using Engine;

namespace Verdanth;

/// <summary>The mark over an enemy of a stage, as its slot names it.</summary>
public sealed class UITroopAdventureNPCTargetFloating : UITroopFloatingBase
{
    [Required]
    private Picture _imgTargetIcon = null!;

    private TroopSlot? Slot => AdventureFieldStateMachine.Current?.Stage.Enemies.Slots.Find(slot => slot.ObjectId == Data?.ObjectId);

    protected override bool CheckActive() => Slot is not null;

    protected override void UpdateProperty() => _imgTargetIcon.Sprite = FieldSprites.Get(Slot?.Enemy?.AdventureFloatingUIIcon);
}
