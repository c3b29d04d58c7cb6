using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// A fight of two in the tutorial's battle, turn by turn and without chance. It begins when they are near enough. If both lose all soldiers
/// in the same turn, `second` wins.
/// </summary>
public sealed class TutorialBattle(ClientControlFieldObject first, ClientControlFieldObject second)
{
    // The distance between the edges of the two opponents at which the fight begins, in map units.
    private const float BattleRadius = 2;

    private bool _battleStarted;

    public ClientControlFieldObject[] FieldObjects { get; } = [first, second];
    public bool BattleFinished { get; private set; }

    /// <summary>Returns the other one of the two; null for an object that is not in this fight.</summary>
    public ClientControlFieldObject? OpponentOf(ClientControlFieldObject? one) =>
        FieldObjects.Contains(one) ? Array.Find(FieldObjects, other => other != one) : null;

    public void PlayTurn(TurnDamage dealt)
    {
        if (!_battleStarted)
        {
            TryStart();
            return;
        }
        // The fight ends one turn after somebody has lost all soldiers, so that the last blow is still seen.
        if (Array.Find(FieldObjects, static one => one.FieldObj.GetHpRatio() <= 0) is not { } loser)
        {
            CastSkill(first, second, dealt);
            CastSkill(second, first, dealt);
            Strike(first, second, dealt);
            Strike(second, first, dealt);
            return;
        }
        BattleFinished = true;
        OpponentOf(loser)!.FieldObj.OnSC_FIELD_OBJECT_BATTLE_WIN();
        if (!loser.FieldObj.IsMine())
            loser.FieldObj.OnSC_FIELD_OBJECT_BATTLE_LOSE();
    }

    private void TryStart()
    {
        var (one, other) = (first.FieldObj, second.FieldObj);
        if (Vector2.Distance(one.GetWorldPosition(), other.GetWorldPosition()) > one.ServerRadius + other.ServerRadius + BattleRadius)
            return;
        _battleStarted = true;
        first.Face(second);
        second.Face(first);
    }

    private static void Strike(ClientControlFieldObject attacker, ClientControlFieldObject target, TurnDamage dealt)
    {
        dealt.AddBlow(attacker.FieldObj, target.FieldObj, target.TakeDamage(attacker.NormalDamagePerTurn));
        attacker.AddRage(attacker.RagePointPerTurn);
    }

    private static void CastSkill(ClientControlFieldObject attacker, ClientControlFieldObject target, TurnDamage dealt)
    {
        var caster = attacker.FieldObj;
        var skill = caster
            .GetPrimaryCommanderData()
            ?.SkillDataList.FirstOrDefault(static one => one is { SkillType: ESkillType.Active, IsAwaken: false });
        if (skill is null || caster.RagePoint < skill.RagePoint)
            return;
        if (DataContext.Tables.CommanderSkillLevel.GetDataNode(skill.Id, 1)?.RefNodeBy_SkillId() is not { TemplateId: var skillId })
            return;
        attacker.AddRage(-skill.RagePoint);
        caster.OnStartSkill.Raise(
            new SkillStartData
            {
                casterObjectId = caster.ObjectId,
                commanderId = caster.PrimaryCommanderId,
                skillTemplateId = skillId,
                targetObjectId = target.FieldObj.ObjectId,
            }
        );
        dealt.AddSkill(skillId, target.FieldObj, target.TakeDamage(attacker.SkillDamagePerTurn));
    }
}
