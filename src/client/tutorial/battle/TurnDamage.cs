namespace Verdanth;

/// <summary>
/// Collects the damage of one turn of all the tutorial's fights. A troop that is hit by several others shows one number for blows and one
/// for skills.
/// </summary>
public sealed class TurnDamage
{
    private readonly OrderedDictionary<FieldObjectCommon, DamageData> _blows = [];
    private readonly OrderedDictionary<FieldObjectCommon, SkillDamageData> _skills = [];

    public void AddBlow(FieldObjectCommon attacker, FieldObjectCommon target, long damage)
    {
        _blows.TryAdd(target, new DamageData { attackerIdList = [], ragePoint = target.RagePoint });
        _blows[target].attackerIdList.Add(new ObjectIdType(attacker.ObjectId));
        _blows[target].damage += damage;
    }

    public void AddSkill(int skillId, FieldObjectCommon target, long damage)
    {
        _skills.TryAdd(target, new SkillDamageData { targetId = new ObjectIdType(target.ObjectId), skillTemplateId = skillId });
        _skills[target].damage += damage;
    }

    public void Deliver()
    {
        foreach (var (target, skill) in _skills)
            target.OnSC_TROOP_SKILL_DAMAGE(skill);
        foreach (var (target, blow) in _blows)
            target.OnSC_TROOP_DAMAGE(blow);
    }
}
