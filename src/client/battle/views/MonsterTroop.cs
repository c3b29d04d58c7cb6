using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>The view of a troop of monsters, which belongs to no player.</summary>
public class MonsterTroop : BattleTroop
{
    // A single monster's body is much larger than the ground on which it stands. So a touch selects the monster up to this many times the
    // radius of that ground to its side.
    private const float TouchReach = 2.5f;

    // From a single monster's body to the middle of the numbers that show its losses, in formation units.
    private const float NumberDistance = 2;

    // Seconds in which a beaten monster's lair fades out. It fades slowly at first.
    private const float LairFadeSeconds = 6;

    // No tree stands nearer than this to the middle of a lair, in formation units.
    internal const float LairReach = 13;

    /// <summary>What is drawn where a single monster lives, such as its cave.</summary>
    [Required]
    protected WorldSprite Lair { get; private set; }

    /// <summary>Whether the monster has a lair here. A nest's dragon lives in its nest instead.</summary>
    protected virtual bool HasLair => FieldObjectData is not FieldObjectNestBand;

    /// <summary>The picture of the ground where the monster lives; null for none.</summary>
    public virtual Sprite? HomeGround => HasLair ? Lair.Sprite : null;

    public override float DecoRadius => Lair.Owner.Active ? MathF.Max(base.DecoRadius, LairReach * Size) : base.DecoRadius;

    public override bool DoesOccludeDeco => true;

    /// <summary>Returns the nest for a monster that has come out of one: a touch on the monster counts as a touch on its nest.</summary>
    public override IInputProcessable? CreateProxy() =>
        !IsDeinitializing && FieldObjectData is FieldObjectNestBand band ? band.Nest : base.CreateProxy();

    /// <summary>
    /// Lets a beaten monster fall before its view is removed. A monster without soldiers counts as beaten, even if the server has not told
    /// of its defeat yet.
    /// </summary>
    public override void Deinitialize(FieldObjectCommon.EObjectDespawnReason reason)
    {
        var isBeaten =
            reason == FieldObjectCommon.EObjectDespawnReason.Defeat
            || reason == FieldObjectCommon.EObjectDespawnReason.FieldDespawn
                && FieldObjectData is { MaxSoldierAmount: > 0, CurSoldierAmount: <= 0 };
        if (isBeaten)
            Fall();
        base.Deinitialize(reason);
    }

    /// <summary>Lets all figures fall or run after the last soldier is lost, and the lair fade out.</summary>
    protected virtual void Fall()
    {
        RunAway();
        FadeBehind(Lair, LairFadeSeconds, Ease.InExpo);
    }

    /// <summary>Leaves a copy of something drawn on the map, which fades out there while the view itself is removed.</summary>
    protected static void FadeBehind(WorldSprite drawn, float seconds, Ease ease)
    {
        if (!drawn.IsActive)
            return;
        var play = SkillManager.Instance.PlayEffect(
            "HomeFades",
            drawn.Owner.Position,
            scale: drawn.Owner.Scale.X,
            seconds: seconds,
            measuresGround: true
        );
        if (!play.IsPlaying || play.Instance.FindBelow<WorldSprite>() is not { } left)
            return;
        (left.Sprite, left.Size, left.Mirror, left.SortingOrder) = (drawn.Sprite, drawn.Size, drawn.Mirror, drawn.SortingOrder);
        (left.Color, left.Banner, left.HasPanes) = (drawn.Color, drawn.Banner, drawn.HasPanes);
        var strength = drawn.Alpha;
        Tween.Float(left.Use, () => strength, alpha => left.Alpha = alpha, 0, seconds).Ease(ease);
    }

    /// <summary>A touch anywhere on a single monster's body counts, not only one at its feet.</summary>
    protected override Vector2 Reach =>
        GetAppearanceType() == EAppearanceType.SingleMonster ? base.Reach with { X = GetRadius() * TouchReach } : base.Reach;

    /// <summary>Returns the part of the screen that the troop covers. For a single monster, this includes its whole body.</summary>
    public override Area? FindCover(Lens lens)
    {
        var cover = base.FindCover(lens);
        if (cover is not { } ground || GetAppearanceType() != EAppearanceType.SingleMonster || TroopAppearance?.Leader is not { } giant)
            return cover;
        var body = FightCover.FindBody(lens, this, giant);
        return Area.Between(Vector2.Min(ground.Min, body.Min), Vector2.Max(ground.Max, body.Max));
    }

    /// <summary>The numbers of a single monster's losses begin behind it, and not over its face.</summary>
    public override Vector2 BattleTop =>
        GetAppearanceType() == EAppearanceType.SingleMonster && TroopAppearance?.Leader is { Body: var body }
            ? new Vector2((BattleSide > 0 ? body.Max.X : body.Min.X) + BattleSide * NumberDistance, body.Centre.Y) * Size
            : base.BattleTop;

    /// <summary>Bosses are drawn as one large figure, that of their commander.</summary>
    public override EAppearanceType GetAppearanceType() => EAppearanceType.SingleMonster;
}
