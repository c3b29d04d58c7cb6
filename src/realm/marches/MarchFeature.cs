using System.Numerics;
using DataCenter;

namespace Realm;

/// <summary>Handles players' requests about their troops: checks, sends out, redirects and calls back.</summary>
internal sealed partial class MarchFeature : Feature
{
    private readonly List<Func<Player, FieldObjectData, EResultCS>> _checks = [];

    private MapFeature Map => Realm.Feature<MapFeature>();
    private Marches Marches => Map.Marches;

    protected override void Begin()
    {
        On<CS_MOVE_CALC_PATH>(FindPath);
        On<CS_TROOP_MAKE>(SetOut);
        On<CS_TROOP_MOVE>(Redirect);
        On<CS_TROOP_STOP>(Halt);
        On<CS_TROOP_GATHER>(
            (player, message) => player.Send(new SC_TROOP_GATHER { result = CheckGathering(player, Map.Find(message.targetId)) })
        );
        On<CS_GET_GATHER_OBJECT_DATA>((player, message) => player.Send(DescribeGatherPoint(Map.Find(message.objectId))));
        // Restores the troops after all features have begun, since the troops' targets have to be on the map by then.
        Realm.After(TimeSpan.Zero, BringBack);
        Command("TroopReset", (Player player) => Marches.OwnedBy(player).ForEach(Marches.Dissolve));
    }

    // A commander's new level, skills or equipment count at once for the troop that he leads.
    public override void Hear(Player player, Deed deed)
    {
        if (deed.Kind != DeedKind.CommanderChanged)
            return;
        var commanders = player.Part<Army>().Commanders;
        foreach (var march in Marches.OwnedBy(player))
            Marches.Lead(
                march,
                commanders.GetValueOrDefault(march.Troop.troop.commanderId),
                commanders.GetValueOrDefault(march.Troop.troop.subCommanderId)
            );
    }

    public override void Login(Player player) => Marches.OwnedBy(player).ForEach(Marches.TellTarget);

    /// <summary>Adds a check for marching at targets of type `T`. The check returns Success or the reason for a refusal.</summary>
    public void Check<T>(Func<Player, T, EResultCS> rule)
        where T : FieldObjectData => _checks.Add((player, target) => target is T suitable ? rule(player, suitable) : EResultCS.Success);

    /// <summary>
    /// Returns Success when the player can form this troop from the commanders and soldiers at home. `soldiers` has no entries with an
    /// amount of 0.
    /// </summary>
    public EResultCS CheckTroop(Player player, int commanderId, int subCommanderId, List<SoldierData> soldiers)
    {
        if (!HasFreePlace(player))
            return EResultCS.FailedTroopMakeMaxTroopAmount;
        var commanders = player.Part<Army>().Commanders;
        var main = commanders.GetValueOrDefault(commanderId);
        var sub = commanders.GetValueOrDefault(subCommanderId);
        if (main is null || sub == main || sub is null && subCommanderId != 0)
            return EResultCS.FailedTroopMakeInvalidCommander;
        if (main.state == ECommanderStateType.InField || sub?.state == ECommanderStateType.InField)
            return EResultCS.FailedTroopMakeInFieldCommander;
        var (leader, second) = (StatsOf(main)!, StatsOf(sub));
        if (sub is not null && !leader.CanLeadSubCommander)
            return EResultCS.FailedTroopMakeSubCommanderImpossible;
        if (soldiers.Count == 0 || !Realm.Feature<ArmyFeature>().Has(player, soldiers))
            return EResultCS.FailedTroopMakeInsufficientSoldier;
        var fits = soldiers.Sum(static group => group.amount) <= CapacityOf(player, leader, second);
        return fits ? EResultCS.Success : EResultCS.FailedTroopMakeMaxSoldierAmount;
    }

    /// <summary>Whether the player may send out one more troop or carriage.</summary>
    public bool HasFreePlace(Player player) =>
        Marches.OwnedBy(player).Count + Realm.Feature<CarriageFeature>().CountOf(player) < MostMarchesOf(player);

    public int MostMarchesOf(Player player) =>
        TroopRules.GetMarchLimit(Realm.Stats.Of(player), Realm.Stats.OfBuilding(player, EBuildingType.Temple, "CommanderLine"));

    /// <summary>Returns how many soldiers these commanders can lead.</summary>
    public long CapacityOf(Player player, CommanderStats leader, CommanderStats? second) =>
        TroopRules.GetCapacity(Realm.Stats.Of(player), Realm.Stats.OfBuilding(player, EBuildingType.Temple, "Troops"), leader, second);

    /// <summary>Adds up the soldiers of each kind. Each amount is capped, so that the sums can't overflow.</summary>
    public static List<SoldierData> ByKind(IEnumerable<SoldierData> soldiers) =>
        [
            .. soldiers
                .Where(static group => group.amount > 0)
                .GroupBy(static group => group.templateId, static group => Math.Min(group.amount, int.MaxValue))
                .Select(static kind => SoldierData.Of(kind.Key, kind.Sum())),
        ];

    /// <summary>Takes a troop that `CheckTroop` has accepted out of the city, sends it to the target and tells its owner.</summary>
    public March Muster(Player player, int commanderId, int subCommanderId, List<SoldierData> soldiers, MoveTargetData target)
    {
        var commanders = player.Part<Army>().Commanders;
        Realm
            .Feature<ArmyFeature>()
            .Change(player, EUpdateReasonType.TroopMake, soldiers.Select(static one => (one.templateId, one.state, -one.amount)));
        Realm.Feature<CommanderFeature>().SetState(player, commanderId, ECommanderStateType.InField);
        Realm.Feature<CommanderFeature>().SetState(player, subCommanderId, ECommanderStateType.InField);
        var march = Marches.Make(
            Map.CityOf(player),
            PlaceOf(target),
            commanders[commanderId],
            commanders.GetValueOrDefault(subCommanderId),
            soldiers
        );
        Marches.Go(march, target.targetPosition, target.targetObjectId);
        Marches.TellTarget(march);
        player.Send(new SC_CHANGE_CHARACTER_OBJECT_DATA { added = [march.Troop] });
        Realm.Raise(player, DeedKind.Marched);
        return march;
    }

    private void FindPath(Player player, CS_MOVE_CALC_PATH message)
    {
        if (StageOf(player) is not null)
            player.Send(new SC_MOVE_CALC_PATH { path = [message.objectPosition, message.targetPosition] });
        else if (FindWay(player, message.objectPosition, message.targetPosition) is { } path)
            player.Send(new SC_MOVE_CALC_PATH { path = path });
    }

    private void SetOut(Player player, CS_TROOP_MAKE message)
    {
        var soldiers = ByKind(message.soldierList);
        var result = CheckTroop(player, message.commanderId, message.subCommanderId, soldiers);
        AttackOrder? order = null;
        if (result == EResultCS.Success)
        {
            if (FindWay(player, Map.CityOf(player).position, PlaceOf(message.targetData)) is null)
                return;
            result = Pay(
                player,
                message.targetData.targetObjectId,
                message.commanderId,
                message.subCommanderId,
                npcKillCount: 0,
                out order
            );
        }
        if (result == EResultCS.Success)
        {
            var march = Muster(player, message.commanderId, message.subCommanderId, soldiers, message.targetData);
            march.Order = order;
            march.StaysAfterFight = !message.returnOnNPCBattleEnd;
        }
        player.Send(new SC_TROOP_MAKE { result = result });
    }

    private Stage? StageOf(Player player) => Realm.Feature<AdventureFeature>().StageOf(player);

    private void Redirect(Player player, CS_TROOP_MOVE message)
    {
        if (TryRedirect(player, message) is not { } result)
            return;
        if (result == EResultCS.Success && Marches.Find(message.objectId) is { } march)
            march.StaysAfterFight = !message.returnOnNPCBattleEnd;
        if (message.targetData.targetObjectId == 0)
            player.Send(new SC_TROOP_MOVE_POSITION { result = result });
        else
            player.Send(new SC_TROOP_MOVE_OBJECT { result = result });
    }

    // Returns null when there is no way to the target. The player has been told so already.
    private EResultCS? TryRedirect(Player player, CS_TROOP_MOVE message)
    {
        var target = message.targetData;
        if (StageOf(player)?.Order(message.objectId, target) == true)
            return EResultCS.Success;
        if (Ordered(player, message.objectId) is not { } march)
            return EResultCS.FailedTroopMoveNotMyTroop;
        // An order for the troop's present target costs nothing and interrupts nothing. But a troop that was stopped by an enemy on its way
        // there leaves that fight.
        var isCaught = march.Move.state == EMoveState.StopBattle && !Realm.Feature<BattleFeature>().Attacks(march, target.targetObjectId);
        if (target.targetObjectId != 0 && target.targetObjectId == TargetOf(march) && !isCaught)
            return EResultCS.Success;
        if (target.targetObjectId != march.Home.objectId && FindWay(player, Marches.Present(march.Troop).position, PlaceOf(target)) is null)
            return null;
        var result = Pay(player, target.targetObjectId, march.Troop, out var order);
        if (result != EResultCS.Success)
            return result;
        march.Errand = null;
        Marches.Go(march, target.targetPosition, target.targetObjectId);
        Marches.ReplaceOrder(march, order);
        Marches.Tell(march);
        return result;
    }

    private void Halt(Player player, CS_TROOP_STOP message)
    {
        if (StageOf(player)?.Order(message.objectId, null) == true)
            return;
        if (Ordered(player, message.objectId) is not { } march)
            return;
        Marches.Leave(march);
        Marches.Stand(march, EMoveState.StopNormal);
        // The troop is no longer on its way to its target, so the player can send it there again.
        march.Errand = null;
        march.Move.targetObjectId = 0;
        Marches.ReplaceOrder(march, null);
        Marches.Tell(march);
    }

    /// <summary>
    /// Checks the target and takes the price of marching at it: action points for monsters. Marching at an enemy's city, troop or
    /// place ends the player's own peace shield. `start` is when the rally that the troop joins sets out; null without one.
    /// </summary>
    public EResultCS Pay(
        Player player,
        long targetId,
        int commanderId,
        int subCommanderId,
        int npcKillCount,
        out AttackOrder order,
        DateTime? start = null
    )
    {
        order = new AttackOrder();
        if (targetId == 0)
            return EResultCS.Success;
        if (Map.Find(targetId) is not { } target)
            return EResultCS.FailedTroopMoveInvalidTarget;
        var refusal = CheckTarget(player, target, start);
        if (refusal != EResultCS.Success)
            return refusal;

        var commanders = player.Part<Army>().Commanders;
        var saving = new[] { commanderId, subCommanderId }.Sum(id => StatsOf(commanders.GetValueOrDefault(id))?.ActionPointDecrease ?? 0);
        var points = TroopRules.GetActionPoints(Realm.Tables, ActionPointsOf(target), npcKillCount, saving);
        if (points > 0)
        {
            var result = Realm.Wallet.Pay(player, [StuffData.Of(EPointType.ActionPoint, points)]);
            if (result != EResultCS.Success)
                return result;
            player.Send(new SC_TROOP_ACTION_POINT_SPEND { amount = points });
            order.ActionPoints = points;
        }
        var isHostile = IsHostile(player, target);
        if (isHostile)
            Realm.Feature<BuffFeature>().BeginWar(player);
        order.FoeName = RowIdOf(target) ?? (isHostile ? Marches.NameHolder(target) : "");
        return EResultCS.Success;
    }

    // Returns the id of the monsters' or the stronghold's table row; null for other objects.
    private string? RowIdOf(FieldObjectData target) =>
        target switch
        {
            NPCData one => Realm.Tables.NpcLevel.GetDataNodeByIndex(one.npcTemplateId)?.Id,
            RaidBossData one => Realm.Tables.FieldObjectRaidBoss.GetDataNodeByIndex(one.raidBossTemplateid)?.Id,
            AllianceBuildingData one => Realm.Tables.AllianceBuilding.GetDataNodeByIndex(one.templateId)?.Id,
            _ => ConquestRow.Of(Realm.Tables, target)?.Id,
        };

    /// <summary>Checks the target and takes the price of marching at it, for a troop that is out already.</summary>
    public EResultCS Pay(Player player, long targetId, UserTroopData troop, out AttackOrder order, DateTime? start = null) =>
        Pay(player, targetId, troop.troop.commanderId, troop.troop.subCommanderId, troop.npcKillCount, out order, start);

    private EResultCS CheckTarget(Player player, FieldObjectData target, DateTime? start)
    {
        if (!Realm.Feature<SeasonFeature>().ShareGround(Map.CityOf(player), target))
            return EResultCS.FailedTroopMoveInvalidTarget;
        if (target is CityData { usingPeaceShield: true } && IsHostile(player, target))
            return EResultCS.FailedTargetUsedPeaceShield;
        if (target is GatherObjectData { troopObjectId: 0 })
            return CheckGathering(player, target);
        // Where the player's own troop or an ally's gathers, another one has nothing to do.
        if (target is GatherObjectData && !IsHostile(player, target))
            return EResultCS.FailedTroopMoveInvalidTarget;
        var refusal = Realm.Feature<SiegeFeature>().CheckAttack(player, target, start);
        if (refusal != EResultCS.Success)
            return refusal;
        return _checks.Select(check => check(player, target)).FirstOrDefault(static result => result != EResultCS.Success);
    }

    /// <summary>Returns Success when the player may gather at the target.</summary>
    public EResultCS CheckGathering(Player player, FieldObjectData? target)
    {
        if (target is not GatherObjectData point || Marches.RowOf(point) is not { } row)
            return EResultCS.FailedTroopGatherInvalidObject;
        if (row.GatherConditionNode is not { ConditionType: EGatherConditionType.Research } condition)
            return EResultCS.Success;
        return Realm.Feature<ResearchFeature>().HasLevel(player, condition.ConditionLevelId)
            ? EResultCS.Success
            : EResultCS.FailedTroopGatherNeedsResearch;
    }

    /// <summary>
    /// Whether the target belongs to another player or alliance that is no ally: a city, a troop, a rally, a gather point that a troop
    /// holds, or an alliance's building or conquest.
    /// </summary>
    public bool IsHostile(Player player, FieldObjectData target) =>
        Marches.HolderOf(target) is var (characterId, allianceId, _)
        && characterId != player.CharacterId
        && (allianceId == 0 || allianceId != Map.CityOf(player).allianceId);

    private int ActionPointsOf(FieldObjectData target) =>
        target switch
        {
            NPCData monster => Realm.Tables.NpcLevel.GetDataNodeByIndex(monster.npcTemplateId)?.RefNodeBy_GroupId()?.NeedActionPoint ?? 0,
            MonsterNestData nest => Realm.Tables.FieldObjectMonsterNest.GetDataNodeByIndex(nest.templateId)?.NeedActionPoint ?? 0,
            RallyNPCData monster => Realm.Tables.FieldObjectRallyNpc.GetDataNodeByIndex(monster.rallyNpcTemplateId)?.ActionPoint ?? 0,
            _ => 0,
        };

    // Returns null when there is no way, and tells the player so.
    private List<Vector2>? FindWay(Player player, Vector2 from, Vector2 to)
    {
        var way = Marches.FindWay(Map.CityOf(player), from, to);
        if (way is null)
        {
            var passes = Realm.Ground.Spots(EFieldObjectType.Pass).Select(Ground.PlaceOf).DefaultIfEmpty(to);
            player.Send(new SC_FAILED_CALC_PATH { nearestPassPos = passes.MinBy(pass => Vector2.Distance(pass, from)) });
        }
        return way;
    }

    // Returns the id of the object that the troop is at or marches to; 0 when it stands on open ground.
    private static long TargetOf(March march) => march.Move.state == EMoveState.StopNormal ? march.Troop.stayAt : march.Move.targetObjectId;

    private March? Ordered(Player player, long troopId) =>
        Marches.Find(troopId) is { IsDefeated: false } march && march.Owner == player ? march : null;

    private Vector2 PlaceOf(MoveTargetData target) =>
        Map.Find(target.targetObjectId) is { } one ? Marches.Present(one).position : target.targetPosition;

    private CommanderStats? StatsOf(CommanderData? commander) => commander is null ? null : CommanderStats.Of(Realm.Tables, commander);
}
