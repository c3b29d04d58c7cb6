using System.Numerics;

namespace Verdanth;

/// <summary>The part of a map object's drawing component that tells `BattleManager` about the object's fights.</summary>
public abstract partial class FieldObjectBase
{
    // Where damage numbers begin to rise, in map units above the object's middle for troops at scale 1. The number is negative, so that
    // they begin below the defender's portrait.
    private const float NumbersStart = -1.5f;

    private readonly Lifetime _battles = new();

    /// <summary>The middle of what is drawn, where damage numbers, effects and portraits are shown.</summary>
    public virtual SceneObject Centre => Owner;

    /// <summary>The position that the camera looks at to show the object.</summary>
    public virtual Vector2 ViewPoint => MathUtil.SwizzleXY(Centre.Position);

    /// <summary>The distance from the object's middle at which attackers are drawn, in map units.</summary>
    public virtual float BattleReach => (Reach.X + Reach.Y) / 2;

    /// <summary>Where damage numbers rise from, in map units from the middle of what is drawn.</summary>
    public virtual Vector2 BattleTop => new(0, NumbersStart * Troop.ZoomFactor);

    /// <summary>The side on which damage numbers are shown, away from the enemies: 1 for the right one, -1 for the left one.</summary>
    public virtual int BattleSide => 1;

    /// <summary>Whether the object is the player's, or fights somebody of the player's side.</summary>
    public bool ConcernsPlayer() => GetRelationship() is ERelationship.Me or ERelationship.Enemy;

    private void BindBattles(FieldObjectCommon data)
    {
        var battles = BattleManager.Instance;
        data.OnDamaged.Listen(_battles, hit => battles.Damaged(data.ObjectId, hit.damage));
        data.OnSkillDamaged.Listen(_battles, hit => battles.SkillDamaged(data.ObjectId, hit.skillTemplateId, hit.damage));
        data.OnHealed.Listen(_battles, heal => battles.Healed(data.ObjectId, heal.skillTemplateId, heal.amount));
        data.OnShield.Listen(_battles, shield => battles.Shield(data.ObjectId, shield.amount));
        data.OnStartSkill.Listen(_battles, battles.StartSkill);
        data.OnAddSkillEffect.Listen(_battles, battles.AddSkillEffect);
        data.OnRagePointMax.Listen(_battles, _ => SoundManager.Instance.OnRagePointFull(data));
        if (data.IsInBattle)
            battles.BattleStarted(data);
    }

    private void UnbindBattles()
    {
        _battles.Clear();
        if (FieldObjectData is { IsTroop: false } place && SoundManager.IsCreated)
            SoundManager.Instance.DespawnFieldObject(place);
    }
}
