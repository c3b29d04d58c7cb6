using System.Globalization;
using DataCenter;
using NetworkMessage;

namespace Realm;

/// <summary>At full rage the main commander uses his first skill, and the second commander his a round later.</summary>
internal sealed partial class Fight
{
    // A skill of this value is worth one plain blow.
    private const double ValueOfBlow = 300;

    private int FullRageOf(Fighter one) => realm.Tables.CommanderBasic.GetDataNodeByIndex(one.Battle.commanderId)?.RagePoint ?? 1000;

    private void UseRage(Fighter caster)
    {
        if (caster.Fights[0] != this || attacker.IsBeaten || defender.IsBeaten)
            return;
        if (caster.IsSecondDue)
        {
            caster.IsSecondDue = false;
            Cast(caster, caster.Commanders[1]);
        }
        else if (caster.Commanders.Count > 0 && caster.Battle.ragePoint >= FullRageOf(caster))
        {
            caster.Battle.ragePoint = 0;
            caster.IsSecondDue = caster.Commanders.Count > 1;
            Cast(caster, caster.Commanders[0]);
        }
    }

    private void Cast(Fighter caster, CommanderData commander)
    {
        if (SkillOf(commander) is not { } skill)
            return;
        var start = new SkillStartData
        {
            casterObjectId = caster.Id,
            commanderId = commander.templateId,
            isAwaken = commander.awakenLevel > 0,
            skillTemplateId = skill.TemplateId,
            targetObjectId = OpponentOf(caster).Id,
        };
        battles.Tell(caster, new SC_START_SKILL { data = [start] });
        foreach (var set in skill.FunctionSetList)
        foreach (var part in set.FunctionList)
            if (realm.Tables.SkillFunction.GetDataNode(part.Id) is { } function)
                Apply(caster, skill, set.Id, function, Convert.ToSingle(part.Value, CultureInfo.InvariantCulture));
    }

    private void Apply(
        Fighter caster,
        DataCenter.SkillCore.DataNode skill,
        string setId,
        DataCenter.SkillFunction.DataNode function,
        float value
    )
    {
        var enemy = OpponentOf(caster);
        var blow =
            function.FunctionType == ESkillFunctionType.DamageFactor ? BlowOf(caster, EStatType.SkillAttackFactorUp) : BlowOf(caster);
        var amount = (long)Math.Ceiling(blow * value / ValueOfBlow);
        var (own, other) = (new ObjectIdType(caster.Id), new ObjectIdType(enemy.Id));
        switch (function.FunctionType)
        {
            case ESkillFunctionType.DamageFactor:
                var damage = new SkillDamageData
                {
                    targetId = other,
                    skillTemplateId = skill.TemplateId,
                    damage = Hurt(enemy, amount),
                };
                battles.Tell(enemy, new SC_TROOP_SKILL_DAMAGE { data = [damage] });
                break;
            case ESkillFunctionType.Heal:
                var heal = new HealData
                {
                    targetId = own,
                    skillTemplateId = skill.TemplateId,
                    amount = caster.Heal(amount),
                };
                battles.Tell(caster, new SC_TROOP_HEAL { data = [heal] });
                break;
            case ESkillFunctionType.Shield:
                caster.AddShield(amount, function.Duration);
                battles.Tell(caster, new SC_TROOP_SHIELD { data = [new ShieldData { targetId = own, amount = amount }] });
                TellEffect(caster, skill, setId, function);
                break;
            case ESkillFunctionType.StatAdd:
                var bearer = function.BattleFloaterNode?.BattleFloaterType == EBattleFloatingCategory.Debuff ? enemy : caster;
                bearer.AddEffect(function.FunctionArgument ?? "", value, function.Duration);
                TellEffect(bearer, skill, setId, function);
                break;
        }
    }

    private void TellEffect(Fighter bearer, DataCenter.SkillCore.DataNode skill, string setId, DataCenter.SkillFunction.DataNode function)
    {
        var effect = new SkillEffectData
        {
            ownerObjectId = bearer.Id,
            skillTemplateId = skill.TemplateId,
            functionSetTemplateId = realm.Tables.SkillFunctionSet.GetDataNode(setId)?.TemplateId ?? 0,
            functionTemplateId = function.TemplateId,
        };
        battles.Tell(bearer, new SC_ADD_SKILL_EFFECT { data = [effect] });
    }

    private DataCenter.SkillCore.DataNode? SkillOf(CommanderData commander)
    {
        if (realm.Tables.CommanderBasic.GetDataNodeByIndex(commander.templateId) is not { SkillList: [var first, ..] } row)
            return null;
        var awakened = realm.Tables.CommanderSkillLevel.GetDataNode(row.AwakenSkillNode?.AwakenSkillId ?? "", commander.awakenLevel);
        var level = Math.Max(1, commander.skillLevels.Find(one => one.index == first.Index)?.level ?? 1);
        return awakened?.RefNodeBy_SkillId() ?? realm.Tables.CommanderSkillLevel.GetDataNode(first.SkillId, level)?.RefNodeBy_SkillId();
    }
}
