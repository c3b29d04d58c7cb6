using DataCenter;

namespace Verdanth;

/// <summary>The view of a troop that belongs to nobody.</summary>
public class MonsterTroop : BattleTroop
{
    // A single figure stands this many times as high as its ground reaches.
    private const float Tallness = 2.5f;

    public override bool DoesOccludeDeco => true;

    /// <summary>A finger on a single monster's body meets it, not only one at its feet.</summary>
    protected override System.Numerics.Vector2 Reach =>
        GetAppearanceType() == EAppearanceType.SingleMonster ? base.Reach with { X = GetRadius() * Tallness } : base.Reach;

    /// <summary>Bosses are one large figure, their commander's.</summary>
    public override EAppearanceType GetAppearanceType() => EAppearanceType.SingleMonster;
}
