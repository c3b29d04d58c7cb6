using DataCenter;
using NetworkMessage;
using static Verdanth.DifficultyPowerHelper;

namespace Verdanth;

/// <summary>
/// What a troop will meet, and how that is likely to end. `Foes` is null where their number is a secret; then there is no outcome either.
/// </summary>
/// <param name="Friends">Who fights beside the troop.</param>
public sealed record FightOutlook(long? Foes, EExpectedDifficulty? Outcome, long Friends = 0)
{
    /// <summary>When a scout has counted them; null where their number is known anyway.</summary>
    public DateTime? SeenAt { get; private init; }

    /// <summary>Null where nobody fights. `power` is the troop's `DifficultyPower`.</summary>
    public static FightOutlook? Of(IFieldObject? target, ETargetType type, long soldiers, double power)
    {
        if (target is null)
            return null;
        if (target.IsMineOrAlly())
            return Beside(target, soldiers);
        var foes = SoldiersOf(target);
        // Some monsters keep it to themselves.
        if (foes.Count > 0)
            return target.GetObjectType() == EFieldObjectType.NPC && !IsShowDifficulty(target) ? null : Against(foes, target, type, power);
        if (!target.IsOpponentOrEnemy())
            return null;
        if (MailManager.Instance.FindScoutReport(target) is not { Defenders: { } defenders } report)
            return new FightOutlook(null, null);
        var seen = defenders.Select(static group => (group.GetSoldierData(), group.amount)).ToList();
        return Against(seen, target, type, power) with { SeenAt = report.DateTime };
    }

    /// <summary>For the whole outlook in one line.</summary>
    public string Describe()
    {
        if (Foes is not { } foes)
            return StringUtil.FormatUI("Outlook_Unknown");
        if (SeenAt is { } time)
            return StringUtil.FormatUI(
                "Outlook_Seen",
                foes.ToThousandSeperated(),
                TimeStringFormatter.GetTimeString(time, TimeStringFormatter.ETimeFormat.TimeAgo)
            );
        if (Friends > 0)
            return StringUtil.FormatUI("Outlook_WithFriends", foes.ToThousandSeperated(), Friends.ToThousandSeperated());
        return StringUtil.FormatUI(WantsSecondTroop ? "Outlook_SendTwo" : "Outlook_Foes", foes.ToThousandSeperated());
    }

    // One troop may not be enough, and a further one could follow it.
    private bool WantsSecondTroop
    {
        get
        {
            var troops = TroopManager.Instance;
            return Outcome is not EExpectedDifficulty.Victory
                && troops.GetOrganizableTroopCount() - troops.PlayerTroopsCount(bWithScoutTroop: false) > 1;
        }
    }

    // An enemy's rally tells how many are in it, but not which: only heads can be counted.
    private static FightOutlook? Beside(IFieldObject place, long soldiers)
    {
        var rally = RallyManager.Instance.RallyInfos.FirstOrDefault(one =>
            !one.IsAllyRally && one.Target.GetObjectId() == place.GetObjectId()
        );
        if (rally is null)
            return null;
        var defenders = rally.CurSoldierAmount;
        return new FightOutlook(rally.AttackerAmount, GetDifficulty(defenders + soldiers, rally.AttackerAmount), defenders);
    }

    private static FightOutlook Against(
        List<(DataCenter.Soldier.DataNode? Kind, long Count)> foes,
        IFieldObject target,
        ETargetType type,
        double power
    )
    {
        var rally = type == ETargetType.RallyJoin ? RallyManager.Instance.GetRallyInfoFromTargetObjectId(target.GetObjectId()) : null;
        // Beside a rally's other troops, or those of the player that are at the same target.
        var brought =
            rally?.Members.SelectMany(static member => member.soldierData)
            ?? TroopManager
                .Instance.GetPlayerUserTroops()
                .Where(troop => troop.UserTroopTarget?.GetObjectId() == target.GetObjectId())
                .SelectMany(static troop => troop.Soldiers);
        var friends = brought.Where(static group => group.state == ESoldierState.Alive).ToList();
        var strength = power + friends.Sum(static group => GetDifficultyPower(group.GetSoldierData(), group.amount));
        return new FightOutlook(
            foes.Sum(static kind => kind.Count),
            GetDifficulty(strength, foes.Sum(static kind => GetDifficultyPower(kind.Kind, kind.Count))),
            friends.Sum(static group => group.amount)
        );
    }

    // Of monsters the tables tell it, and everybody sees how many a kingdom's boss has left; empty for everybody else.
    private static List<(DataCenter.Soldier.DataNode? Kind, long Count)> SoldiersOf(IFieldObject target) =>
        target switch
        {
            FieldObjectNpcTroop monster =>
            [
                .. monster.LevelNode?.RefNodeBy_TroopPreset()?.SoldierList.Select(static one => (one.RefNodeBy_Id(), (long)one.Count))
                    ?? [],
            ],
            IFieldObjectMonsterNest nest =>
            [
                .. DataContext
                    .Tables.FieldObjectMonsterNestLevel.GetDataNodeByIndex(nest.LevelTemplateId)
                    ?.TroopNode.SoldierList.Select(static one => (one.RefNodeBy_Id(), (long)one.Count))
                    ?? [],
            ],
            IFieldObjectRallyNpc monster =>
            [
                .. monster.GetRallyNpcNode()?.TroopNode.SoldierList.Select(static one => (one.RefNodeBy_Id(), (long)one.Count)) ?? [],
            ],
            FieldObjectRaidBoss boss =>
            [
                .. boss
                    .Soldiers.Where(static group => group.state == ESoldierState.Alive)
                    .Select(static group => (group.GetSoldierData(), group.amount)),
            ],
            _ => [],
        };
}
