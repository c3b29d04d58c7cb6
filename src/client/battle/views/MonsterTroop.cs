using System.Numerics;
using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>The view of a troop that belongs to nobody.</summary>
public class MonsterTroop : BattleTroop
{
    // A single figure stands this many times as high as its ground reaches.
    private const float Tallness = 2.5f;

    // Units of the formation from its body to the middle of a number.
    private const float BesideBody = 2;

    // Seconds until its lair is gone: at first one hardly sees that it goes.
    private const float LairFades = 6;

    // Around its lair no tree stands, in units of the formation.
    internal const float LairReach = 13;

    /// <summary>Where a single monster lives.</summary>
    [Required]
    protected WorldSprite Lair { get; private set; } = null!;

    /// <summary>It lives there now. A nest's dragon lives in that.</summary>
    protected virtual bool HasLair => FieldObjectData is not FieldObjectNestBand;

    /// <summary>What is drawn below it where it lives.</summary>
    public virtual Sprite? HomeGround => HasLair ? Lair.Sprite : null;

    public override float DecoRadius => Lair.Owner.Active ? MathF.Max(base.DecoRadius, LairReach * Size) : base.DecoRadius;

    public override bool DoesOccludeDeco => true;

    /// <summary>A finger on who has come out of a nest means that.</summary>
    public override IInputProcessable? CreateProxy() =>
        !IsDeinitializing && FieldObjectData is FieldObjectNestBand band ? band.Nest : base.CreateProxy();

    /// <summary>One that is beaten may leave the map before its last blow is over, and before its defeat is told.</summary>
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

    /// <summary>Its last man is lost, and its lair is empty.</summary>
    protected virtual void Fall()
    {
        RunAway();
        FadeBehind(Lair, LairFades, Ease.InExpo);
    }

    /// <summary>It stays where it is while the view goes, and fades there.</summary>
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

    /// <summary>A finger on a single monster's body meets it, not only one at its feet.</summary>
    protected override Vector2 Reach =>
        GetAppearanceType() == EAppearanceType.SingleMonster ? base.Reach with { X = GetRadius() * Tallness } : base.Reach;

    /// <summary>A single monster is far larger than a man.</summary>
    public override Area? FindCover(Lens lens)
    {
        var cover = base.FindCover(lens);
        if (cover is not { } ground || GetAppearanceType() != EAppearanceType.SingleMonster || TroopAppearance?.Leader is not { } giant)
            return cover;
        var body = FightCover.FindBody(lens, this, giant);
        return Area.Between(Vector2.Min(ground.Min, body.Min), Vector2.Max(ground.Max, body.Max));
    }

    /// <summary>What a single monster loses rises behind it, and not over its face.</summary>
    public override Vector2 BattleTop =>
        GetAppearanceType() == EAppearanceType.SingleMonster && TroopAppearance?.Leader is { Body: var body }
            ? new Vector2((BattleSide > 0 ? body.Max.X : body.Min.X) + BattleSide * BesideBody, body.Centre.Y) * Size
            : base.BattleTop;

    /// <summary>Bosses are one large figure, their commander's.</summary>
    public override EAppearanceType GetAppearanceType() => EAppearanceType.SingleMonster;
}
