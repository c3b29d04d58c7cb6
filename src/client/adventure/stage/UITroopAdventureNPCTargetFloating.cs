using System.Numerics;

namespace Verdanth;

/// <summary>
/// The mark over an enemy of a stage. It is hidden while any enemy of the stage is fighting, while it would lie on portraits, and until the
/// enemy's figures are loaded.
/// </summary>
public sealed class UITroopAdventureNPCTargetFloating : UITroopFloatingBase
{
    [Required]
    private Picture _imgTargetIcon;

    // Fades the mark and the disc behind it.
    [Required]
    private AlphaGroup _fade;

    // How much higher the mark is over a boss, in canvas units. A boss is taller than other leaders.
    private static readonly Vector2 BossOffset = new(0, 44);

    // The least distance from the screen's top to the mark's middle, in canvas units, so that the whole disc is seen.
    private const float TopMargin = 24;

    private string? Mark => Data is { } troop ? AdventureFieldStateMachine.Current?.Stage.Enemies.MarkOf(troop.ObjectId) : null;

    protected override bool CheckActive() => Mark is not null;

    // The figure below the mark: the enemy troop's commander.
    protected override SceneObject? Followed => Floatable?.TroopAppearance is { AllTroopers: [var leader, ..] } ? leader.Owner : null;

    protected override Vector2 Settle(Vector2 point, float unit)
    {
        if (Data is { } troop && troop.ObjectId == AdventureFieldStateMachine.Current?.Stage.Enemies.Boss?.ObjectId)
            point += BossOffset * unit;
        return point with { Y = MathF.Min(point.Y, Screen.Size.Y - TopMargin * unit) };
    }

    protected override void OnLateFrame()
    {
        base.OnLateFrame();
        var isFight = AdventureFieldStateMachine.Current?.Stage.Enemies.Slots.Exists(static slot =>
            slot.FieldObjectTroop is { IsInBattle: true }
        );
        var isAlone = Floatable?.TroopAppearance?.ArePicturesComing() == true;
        _fade.Alpha = isFight == true || isAlone || FightCover.Current.MeasurePortraits(_fade.Owner.MakeRect().OnScreen) > 0 ? 0 : 1;
    }

    protected override void UpdateProperty() => _imgTargetIcon.Sprite = FieldSprites.Get(Mark);
}
