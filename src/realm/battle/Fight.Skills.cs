/*
 * Spends the rage that Strike gathers and turns a commander's skill into damage, healing, shields
 * and stat effects. Play calls UseRage for the attacker, then the defender, after the round's
 * blows; UseRage picks the commander, and Cast applies each function of his skill. Harmful
 * functions run on every struck Fight, so that each uses its own opponent and toll, while helpful
 * ones run once on the caster. Cast itself finishes the other fights it has won, but leaves this
 * one to Play.
 */
using System.Globalization;
using System.Numerics;
using DataCenter;

namespace Realm;

/// <summary>At full rage the main commander uses his first skill, and the second commander his a round later.</summary>
internal sealed partial class Fight
{
    /// <summary>
    /// Strike caps rage at this same number, so the cap and the threshold in UseRage must stay
    /// equal for a skill to come due.
    /// </summary>
    private int FullRageOf(Fighter one) => realm.Tables.CommanderBasic.GetDataNodeByIndex(one.Battle.commanderId)?.RagePoint ?? 1000;

    /// <summary>
    /// A side in several fights casts only from the first, hence at most once a round.
    /// </summary>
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
            // Rage is spent even if Cast then finds no active skill. At 150 a blow, a threshold of
            // 1000 is reached again with the seventh blow taken.
            caster.Battle.ragePoint = 0;
            caster.IsSecondDue = caster.Commanders.Count > 1;
            Cast(caster, caster.Commanders[0]);
        }
    }

    private void Cast(Fighter caster, CommanderData commander)
    {
        if (CommanderStats.Of(realm.Tables, commander)?.ActiveSkill is not { } skill)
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
        // The targets are chosen once, before any function runs, so an enemy beaten by an early
        // function stays in the list and loses nobody more.
        var struck = FightsWithin(skill.TargetEffectNode, caster);
        foreach (var set in skill.FunctionSetList)
        foreach (var part in set.FunctionList)
        {
            if (realm.Tables.SkillFunction.GetDataNode(part.Id) is not { } function)
                continue;
            // The invariant culture keeps a decimal point from being read differently under the
            // server's locale.
            var value = Convert.ToSingle(part.Value, CultureInfo.InvariantCulture);
            if (IsHarm(function))
                struck.ForEach(fight => fight.Harm(caster, skill, set.Id, function, value));
            else
                Help(caster, skill, set.Id, function, value);
        }
        // A beaten side makes Play return without planning another round, so these fights must be
        // concluded here or they would never be decided.
        foreach (var fight in struck.Where(fight => fight != this))
        {
            battles.Show(fight.OpponentOf(caster));
            if (!fight.OpponentOf(caster).IsBeaten)
                continue;
            battles.Played(fight);
            fight.Conclude();
        }
    }

    // Returns the caster's fights against enemies within the skill's range. A skill without a range strikes only the enemy whom the caster
    // faces.
    private List<Fight> FightsWithin(DataCenter.SkillCore.TargetEffectNode reach, Fighter caster)
    {
        if (reach.RangeType == ESkillRangeType.Target)
            return [this];
        // The cosine of half the sector's angle: 60 degrees gives 0.5, 90 gives 0, and -1 admits
        // every direction.
        var narrowest = reach.RangeType switch
        {
            ESkillRangeType.Sector120 => 0.5f,
            ESkillRangeType.Sector180 => 0,
            _ => -1,
        };
        var ahead = OpponentOf(caster).Shown.position - caster.Shown.position;
        return caster.Fights.FindAll(fight => fight == this || IsWithin(fight.OpponentOf(caster)));

        bool IsWithin(Fighter enemy)
        {
            var way = enemy.Shown.position - caster.Shown.position;
            // Multiplying by the lengths avoids dividing by zero when positions coincide. An enemy
            // at a right angle has a dot product of 0, which passes for Sector180 but not for
            // Sector120.
            return !enemy.IsBeaten
                && way.Length() <= caster.Shown.radius + reach.Range + enemy.Shown.radius
                && Vector2.Dot(way, ahead) >= narrowest * way.Length() * ahead.Length();
        }
    }

    /// <summary>
    /// A StatAdd counts as harm only through its Debuff floater; without a floater node it goes to
    /// the caster.
    /// </summary>
    private static bool IsHarm(DataCenter.SkillFunction.DataNode function) =>
        function.FunctionType == ESkillFunctionType.DamageFactor
        || function.BattleFloaterNode?.BattleFloaterType == EBattleFloatingCategory.Debuff;

    private void Harm(
        Fighter caster,
        DataCenter.SkillCore.DataNode skill,
        string setId,
        DataCenter.SkillFunction.DataNode function,
        float value
    )
    {
        var enemy = OpponentOf(caster);
        if (function.FunctionType == ESkillFunctionType.StatAdd)
        {
            Affect(enemy, skill, setId, function, value);
            return;
        }
        // A value equal to ValueOfBlow deals one whole blow, half of it half a blow, rounded up.
        // The blow is rolled anew for each enemy.
        var blow = BlowOf(caster, EStatType.SkillAttackFactorUp);
        var damage = new SkillDamageData
        {
            targetId = new ObjectIdType(enemy.Id),
            skillTemplateId = skill.TemplateId,
            damage = Hurt(enemy, (long)Math.Ceiling(blow * value / FightRules.ValueOfBlow)),
        };
        battles.Tell(enemy, new SC_TROOP_SKILL_DAMAGE { data = [damage] });
    }

    private void Help(
        Fighter caster,
        DataCenter.SkillCore.DataNode skill,
        string setId,
        DataCenter.SkillFunction.DataNode function,
        float value
    )
    {
        // Healing and shields are measured by the caster's blow at this opponent, without the
        // bonuses for skill damage.
        var amount = (long)Math.Ceiling(BlowOf(caster) * value / FightRules.ValueOfBlow);
        var own = new ObjectIdType(caster.Id);
        switch (function.FunctionType)
        {
            case ESkillFunctionType.Heal:
                var heal = new HealData
                {
                    targetId = own,
                    skillTemplateId = skill.TemplateId,
                    amount = caster.Heal(amount, TollOf(caster)),
                };
                battles.Tell(caster, new SC_TROOP_HEAL { data = [heal] });
                break;
            case ESkillFunctionType.Shield:
                // Replaces what is left of an earlier shield instead of adding to it.
                caster.AddShield(amount, function.Duration);
                battles.Tell(caster, new SC_TROOP_SHIELD { data = [new ShieldData { targetId = own, amount = amount }] });
                TellEffect(caster, skill, setId, function);
                break;
            case ESkillFunctionType.StatAdd:
                Affect(caster, skill, setId, function, value);
                break;
        }
    }

    private void Affect(
        Fighter bearer,
        DataCenter.SkillCore.DataNode skill,
        string setId,
        DataCenter.SkillFunction.DataNode function,
        float value
    )
    {
        // The argument must be the name of an EStatType, because Fighter compares it with the
        // enum's text when it sums effects.
        bearer.AddEffect(skill.TemplateId, function.FunctionArgument ?? "", value, function.Duration);
        TellEffect(bearer, skill, setId, function);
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
}
