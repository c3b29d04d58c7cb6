using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// The mark over an enemy of a stage, as its slot names it. Once it has a portrait, that bears the mark; while others fight around it, it would lie
/// on them. It comes with the enemy's men, and not before them.
/// </summary>
public sealed class UITroopAdventureNPCTargetFloating : UITroopFloatingBase
{
    [Required]
    private Picture _imgTargetIcon = null!;

    /// <summary>With its disc; it makes way for who fights.</summary>
    [Required]
    private AlphaGroup _fade = null!;

    // A boss is taller than other leaders.
    private static readonly Vector2 AboveBoss = new(0, 44);

    // Of its middle, so that all of its disc is seen.
    private const float BelowEdge = 24;

    private string? Mark => Data is { } troop ? AdventureFieldStateMachine.Current?.Stage.Enemies.MarkOf(troop.ObjectId) : null;

    protected override bool CheckActive() => Mark is not null;

    // Its leader.
    protected override SceneObject? Followed => Floatable?.TroopAppearance is { AllTroopers: [var leader, ..] } ? leader.Owner : null;

    protected override Vector2 Settle(Vector2 point, float unit)
    {
        if (Data is { } troop && troop.ObjectId == AdventureFieldStateMachine.Current?.Stage.Enemies.Boss?.ObjectId)
            point += AboveBoss * unit;
        return point with { Y = MathF.Min(point.Y, Screen.Size.Y - BelowEdge * unit) };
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
