using DataCenter;
using NetworkMessage;
using static Verdanth.DifficultyPowerHelper;
using SoldierRow = DataCenter.Soldier.DataNode;

namespace Verdanth;

/// <summary>
/// What a troop will meet, and how that is likely to end. `Foes` is null where their number is a secret; then there is no outcome either.
/// </summary>
/// <param name="Friends">Who fights beside the troop.</param>
public sealed record FightOutlook(long? Foes, EExpectedDifficulty? Outcome, long Friends = 0)
{
    /// <summary>When a scout has counted them; null where their number is known anyway.</summary>
    public DateTime? SeenAt { get; private init; }

    /// <summary>The kind of soldier that beats them; null for none, and where their kinds are unknown.</summary>
    public EUnitCategory? Feared { get; private init; }

    private bool IsWonByTwo { get; init; }
    private bool CanBeRallied { get; init; }

    /// <summary>Names that kind.</summary>
    public string? Weakness => Name(Feared);

    /// <summary>
    /// Null where nobody fights. `edge` is what the player makes of his soldiers; `marching` is the troop itself, where it is out already: it
    /// is none of its own friends.
    /// </summary>
    public static FightOutlook? Of(
        IFieldObject? target,
        ETargetType type,
        List<(SoldierRow? Kind, long Amount)> troop,
        double edge = 1,
        FieldObjectUserTroop? marching = null
    )
    {
        if (target is null)
            return null;
        if (target.IsMineOrAlly())
            return Beside(target, troop.Sum(static group => group.Amount));
        var foes = SoldiersOf(target);
        if (foes.Count > 0)
        {
            // Some monsters keep it to themselves.
            if (target.GetObjectType() == EFieldObjectType.NPC && !IsShowDifficulty(target))
                return null;
            var outlook = Against(foes, target, type, troop, edge, marching);
            // Others may have fought them already. The outcome is that against all of them.
            return target is FieldObjectCommon { CurSoldierAmount: > 0 and var left } ? outlook with { Foes = left } : outlook;
        }
        if (!target.IsOpponentOrEnemy())
            return null;
        if (MailManager.Instance.FindScoutReport(target) is not { Defenders: { } defenders } report)
            return new FightOutlook(null, null);
        var seen = defenders.Select(static group => (group.GetSoldierData(), group.amount)).ToList();
        return Against(seen, target, type, troop, edge, marching) with { SeenAt = report.DateTime };
    }

    /// <summary>How many they are, and below whom they fear.</summary>
    public string Describe() => Weakness is null ? DescribeSides() : $"{DescribeSides()}\n{Weakness}";

    /// <summary>Names the kind of soldier that beats these; null when none does.</summary>
    public static string? DescribeWeakness(IEnumerable<(SoldierRow? Kind, long Amount)> soldiers) => Name(UnitMix.Of(soldiers).Weakness);

    private static string? Name(EUnitCategory? feared) => feared is { } kind ? StringTable.GetUIString($"Outlook_Fears_{kind}") : null;

    private string DescribeSides()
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
        return StringUtil.FormatUI(GetAdvice(), foes.ToThousandSeperated());
    }

    // What one troop cannot do, two like it may, or a rally.
    private string GetAdvice()
    {
        if (Outcome == EExpectedDifficulty.Victory)
            return "Outlook_Foes";
        var troops = TroopManager.Instance;
        var hasSecond = troops.GetOrganizableTroopCount() - troops.PlayerTroopsCount(bWithScoutTroop: false) > 1;
        if (IsWonByTwo && hasSecond)
            return "Outlook_SendTwo";
        return CanBeRallied ? "Outlook_Rally" : "Outlook_Foes";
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
        List<(SoldierRow? Kind, long Amount)> foes,
        IFieldObject target,
        ETargetType type,
        List<(SoldierRow? Kind, long Amount)> troop,
        double edge,
        FieldObjectUserTroop? marching
    )
    {
        var rally = type == ETargetType.RallyJoin ? RallyManager.Instance.GetRallyInfoFromTargetObjectId(target.GetObjectId()) : null;
        // Beside a rally's other troops, or those of the player that are at the same target.
        var brought =
            rally?.Members.SelectMany(static member => member.soldierData)
            ?? TroopManager
                .Instance.GetPlayerUserTroops()
                .Where(other => other != marching && other.UserTroopTarget?.GetObjectId() == target.GetObjectId())
                .SelectMany(static other => other.Soldiers);
        var friends = AliveOf(brought);
        // An army has the bonuses of its leader, and an ally's are unknown.
        if (type == ETargetType.RallyJoin)
            edge = 1;
        return new FightOutlook(
            foes.Sum(static group => group.Amount),
            Judge([.. troop, .. friends]),
            friends.Sum(static group => group.Amount)
        )
        {
            Feared = UnitMix.Of(foes).Weakness,
            IsWonByTwo = Judge([.. troop, .. troop, .. friends]) == EExpectedDifficulty.Victory,
            CanBeRallied = type == ETargetType.Action && IsRallyOpen(target),
        };

        EExpectedDifficulty Judge(List<(SoldierRow? Kind, long Amount)> side) =>
            GetDifficulty(edge * PowerAgainst(side, foes, UnitMix.HasWalls(target.GetObjectType())), PowerOf(foes));
    }

    private static bool IsRallyOpen(IFieldObject target) =>
        DataContext.Tables.FieldObjectBasic.GetDataNodeByIndex(target.GetObjectType())?.IsRallyTarget == true
        && RallyManager.Instance.GetStartRefusal(target.GetObjectId()) is null;

    // Of monsters the tables tell it, and everybody sees how many a kingdom's boss has left; empty for everybody else.
    private static List<(SoldierRow? Kind, long Amount)> SoldiersOf(IFieldObject target) =>
        target switch
        {
            FieldObjectNpcTroop monster => DifficultyPowerHelper.SoldiersOf(monster.LevelNode),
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
            FieldObjectRaidBoss boss => AliveOf(boss.Soldiers),
            _ => [],
        };
}
