using Engine;

namespace Verdanth;

/// <summary>The mark over an enemy of a stage, as its slot names it. Once it has a portrait, that bears the mark.</summary>
public sealed class UITroopAdventureNPCTargetFloating : UITroopFloatingBase
{
    [Required]
    private Picture _imgTargetIcon = null!;

    private string? Mark => Data is { } troop ? AdventureFieldStateMachine.Current?.Stage.Enemies.MarkOf(troop.ObjectId) : null;

    protected override bool CheckActive() => Mark is not null;

    protected override void UpdateProperty() => _imgTargetIcon.Sprite = FieldSprites.Get(Mark);
}
