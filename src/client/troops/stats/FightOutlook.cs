using DataCenter;
using static Verdanth.DifficultyPowerHelper;
using SoldierRow = DataCenter.Soldier.DataNode;

namespace Verdanth;

/// <summary>
/// What a troop will meet at its target, and how the fight is likely to end. `Foes` is the number of enemy soldiers, and null while that is
/// secret; `Outcome` is null then, too. It is also null for a rally that is being called, unless the leader's troop alone is likely to win:
/// nobody knows yet who will join. For a friend's place it is always null, since the server doesn't tell how many soldiers the place itself
/// has.
/// </summary>
/// <param name="Friends">The number of soldiers in other troops who fight on the same side.</param>
public sealed record FightOutlook(long? Foes, EExpectedDifficulty? Outcome, long Friends = 0)
{
    /// <summary>When a scout counted the enemies; null where their number is known without a scout.</summary>
    public DateTime? SeenAt { get; private init; }

    /// <summary>The kind of soldier that beats the enemies; null when none does, or their kinds are unknown.</summary>
    public EUnitCategory? Feared { get; private init; }

    private bool IsWonByTwo { get; init; }
    private bool CanBeRallied { get; init; }

    /// <summary>The text that names the kind of soldier that beats the enemies; null when there is none.</summary>
    public string? Weakness => Name(Feared);

    /// <summary>
    /// Returns the outlook for troops on the map that fight at the plan's target at the same time; null for no troops, and where the other
    /// overload returns null.
    /// </summary>
    public static FightOutlook? Of(MarchPlan plan, List<FieldObjectUserTroop> troops) =>
        troops is [var first, ..] ? Of(plan.Target, plan.TargetType, AliveOf(first.Soldiers), EdgeOf(first), troops) : null;

    /// <summary>
    /// Returns the outlook for `troop` at the target; null where nobody fights, and for monsters whose outcome is not told. `edge` is the
    /// factor by which bonuses strengthen the troop's soldiers. `marching` begins with the same troop if it is on the map already, so that its
    /// soldiers are not counted twice; the troops that will fight beside it follow. `reserve` are the soldiers whom the player could send
    /// along in a second troop; null for none.
    /// </summary>
    public static FightOutlook? Of(
        IFieldObject? target,
        ETargetType type,
        List<(SoldierRow? Kind, long Amount)> troop,
        double edge = 1,
        List<FieldObjectUserTroop>? marching = null,
        List<(SoldierRow? Kind, long Amount)>? reserve = null
    )
    {
        if (target is null)
            return null;
        if (target.IsMineOrAlly())
            return Beside(target);
        var foes = SoldiersOf(target);
        if (foes.Count > 0)
        {
            // For some monsters the table forbids to tell the outcome.
            if (target.GetObjectType() == EFieldObjectType.NPC && !IsShowDifficulty(target))
                return null;
            var outlook = Against(foes, target, type, troop, edge, marching, reserve);
            // Shows how many soldiers the monster still has, since others may have fought it already. The outcome is still for its full
            // strength.
            return target is FieldObjectCommon { CurSoldierAmount: > 0 and var left } ? outlook with { Foes = left } : outlook;
        }
        if (!target.IsOpponentOrEnemy())
            return null;
        if (MailManager.Instance.FindScoutReport(target) is not { Defenders: { } defenders } report)
            return new FightOutlook(null, null);
        var seen = defenders.Select(static group => (group.GetSoldierData(), group.amount)).ToList();
        return Against(seen, target, type, troop, edge, marching, reserve) with { SeenAt = report.DateTime };
    }

    /// <summary>Returns the number of enemies, and on a second line the kind of soldier that beats them.</summary>
    public string Describe() => Weakness is null ? DescribeSides() : $"{DescribeSides()}\n{Weakness}";

    /// <summary>Returns the text that names the kind of soldier that beats the given soldiers; null when none does.</summary>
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

    // Returns the text with the advice for the player. What one troop cannot beat, two may, or a rally.
    private string GetAdvice()
    {
        if (Outcome == EExpectedDifficulty.Victory)
            return "Outlook_Foes";
        if (IsWonByTwo)
            return "Outlook_SendTwo";
        return CanBeRallied ? "Outlook_Rally" : "Outlook_Foes";
    }

    // Returns the numbers for a troop that helps to defend a place of the player's alliance; null when no rally attacks that place.
    private static FightOutlook? Beside(IFieldObject place)
    {
        var rally = RallyManager.Instance.RallyInfos.FirstOrDefault(one =>
            !one.IsAllyRally && one.Target.GetObjectId() == place.GetObjectId()
        );
        return rally is null ? null : new FightOutlook(rally.AttackerAmount, null, rally.CurSoldierAmount);
    }

    private static FightOutlook Against(
        List<(SoldierRow? Kind, long Amount)> foes,
        IFieldObject target,
        ETargetType type,
        List<(SoldierRow? Kind, long Amount)> troop,
        double edge,
        List<FieldObjectUserTroop>? marching,
        List<(SoldierRow? Kind, long Amount)>? reserve
    )
    {
        var rally = type == ETargetType.RallyJoin ? RallyManager.Instance.GetRallyInfoFromTargetObjectId(target.GetObjectId()) : null;
        var members = AliveOf(rally?.Members.SelectMany(static member => member.soldierData));
        // The player's other troops with the same target fight beside this one, but each for itself. A rally fights as one army.
        List<(List<(SoldierRow? Kind, long Amount)> Soldiers, double Edge)> others = rally is null
            ?
            [
                .. TroopManager
                    .Instance.GetPlayerUserTroops()
                    .Where(other => marching?.Contains(other) != true && other.UserTroopTarget?.GetObjectId() == target.GetObjectId())
                    .Concat(marching?.Skip(1) ?? [])
                    .Select(static other => (AliveOf(other.Soldiers), EdgeOf(other))),
            ]
            : [];
        // A rally has the bonuses of its leader, who is another player, so they are unknown.
        if (type == ETargetType.RallyJoin)
            edge = 1;
        var outcome = Judge([([.. troop, .. members], edge), .. others]);
        return new FightOutlook(
            foes.Sum(static group => group.Amount),
            type == ETargetType.Rally && outcome != EExpectedDifficulty.Victory ? null : outcome,
            members.Concat(others.SelectMany(static other => other.Soldiers)).Sum(static group => group.Amount)
        )
        {
            Feared = UnitMix.Of(foes).Weakness,
            IsWonByTwo =
                type == ETargetType.Action && reserve is not null && Judge([(troop, edge), (reserve, edge)]) == EExpectedDifficulty.Victory,
            CanBeRallied = type == ETargetType.Action && IsRallyOpen(target),
        };

        EExpectedDifficulty Judge(List<(List<(SoldierRow? Kind, long Amount)> Soldiers, double Edge)> armies)
        {
            var areWalled = UnitMix.HasWalls(target.GetObjectType());
            var powers = armies.Select(army => army.Edge * PowerAgainst(army.Soldiers, foes, areWalled));
            return GetDifficulty(CombinePowers(powers), PowerOf(foes));
        }
    }

    private static double EdgeOf(FieldObjectUserTroop troop) =>
        GetEdge(AliveOf(troop.Soldiers), troop.GetPrimaryCommanderData(), troop.GetSecondaryCommanderData());

    private static bool IsRallyOpen(IFieldObject target) =>
        DataContext.Tables.FieldObjectBasic.GetDataNodeByIndex(target.GetObjectType())?.IsRallyTarget == true
        && RallyManager.Instance.GetStartRefusal(target.GetObjectId()) is null;

    // Returns the soldiers of a monster: from the tables, or for a kingdom's boss those that it has left, which everybody can see. Empty
    // for any other target.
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
