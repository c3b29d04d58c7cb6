using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>What every view hands to `BattleManager` of its object's fights.</summary>
public abstract partial class FieldObjectBase
{
    // Units of a formation: how high the numbers of a place begin, below the portrait of who defends it.
    private const float PlaceTop = -1.5f;

    private readonly Lifetime _battles = new();

    /// <summary>The middle of what is drawn: numbers, effects and portraits go there.</summary>
    public virtual SceneObject Centre => Owner;

    /// <summary>Where the camera looks to show it.</summary>
    public virtual Vector2 ViewPoint => MathUtil.SwizzleXY(Centre.Position);

    /// <summary>How near to its middle attackers are drawn.</summary>
    public virtual float BattleReach => (Reach.X + Reach.Y) / 2;

    /// <summary>Where the numbers of its fights begin, from its middle.</summary>
    public virtual Vector2 BattleTop => new(0, PlaceTop * Troop.ZoomFactor);

    /// <summary>The side away from its enemies, to which its numbers go: 1 for the right one, -1 for the left one.</summary>
    public virtual int BattleSide => 1;

    /// <summary>It is the player's, or fights one of the player's side.</summary>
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
