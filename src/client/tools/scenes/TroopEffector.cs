using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>Plays one skill's effect for a test troop, and marks the skill's range on the ground.</summary>
public sealed class TroopEffector : Component
{
    public ESkillEffectLocation EffectLocation;
    public ESkillEffectDirection EffectDirection;
    public AssetRef<Template>? SkillEffectForAttacker;
    public ESkillRangeType SkillRangeType = ESkillRangeType.Target;
    public int SkillRange;

    private EffectPlay? _playing;

    /// <summary>Plays the skill's effect on the target. An effect that is still playing ends at once.</summary>
    public void ActiavateSkills(TroopLight target)
    {
        _playing?.Stop();
        var way = target.Position - MathUtil.SwizzleXY(Owner.Position);
        var toEnemy = float.RadiansToDegrees(MathF.Atan2(way.Y, way.X));
        PlaySkillEffect(target, toEnemy);
        var side = EffectDirection == ESkillEffectDirection.ToEnemy ? ERelationship.Opponent : ERelationship.Me;
        SkillManager.Instance.ShowRange(SkillRangeType, SkillRange, Owner, toEnemy, side);
    }

    private void PlaySkillEffect(TroopLight target, float toEnemy)
    {
        if (SkillEffectForAttacker is not { } effect)
            return;
        var place = EffectLocation == ESkillEffectLocation.Me ? Owner.Position : new Vector3(target.Position, 0);
        var angle = EffectDirection switch
        {
            ESkillEffectDirection.ToEnemy => toEnemy,
            ESkillEffectDirection.ToMe => toEnemy + 180,
            _ => 0,
        };
        _playing = SkillManager.Instance.PlayEffect(effect.Address, place, angle);
    }
}
