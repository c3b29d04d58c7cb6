using static NetworkMessage.EOccupiedBuildingState;

namespace Realm;

/// <summary>
/// Attacks on strongholds: alliances' buildings, cracks, passes and the sanctuary. The troops that stay there fight one after the other,
/// their leader first, and then the watch, which are soldiers that belong to the place. A beaten fort or flag burns; a beaten crack, pass
/// or sanctuary goes to the winner's alliance. Allies' troops that stay in a city fight before the city's own soldiers, too.
/// </summary>
internal sealed class SiegeFeature : Feature
{
    // The hit points of a fort or flag for each soldier of its watch.
    private const int HitPointsPerWatchman = 20;

    // A crack or a pass is guarded by this many soldiers for each of its levels.
    private const int WatchPerLevel = 2500;

    // The sanctuary's watch, as a fraction of the army of a computer-played neighbour whose temple is as high as the highest one in the
    // war.
    private const double SanctuaryArmyShare = 0.75;

    // The best attacker of each place whose watch has just been beaten, and how many of the watch that attacker has killed. The place's
    // object id is the key.
    private readonly Dictionary<long, (long WinnerId, long Felled)> _fallen = [];

    private MapFeature Map => Realm.Feature<MapFeature>();
    private BattleFeature Battles => Realm.Feature<BattleFeature>();
    private ConquestFeature Conquests => Realm.Feature<ConquestFeature>();
    private StationFeature Stations => Realm.Feature<StationFeature>();

    protected override void Begin()
    {
        Map.Marches.OnArrival<FieldObjectData>(Attack);
        Battles.Ended += Conclude;
        Conquests.Taken += Proclaim;
        On<CS_OCCUPIED_BUILDING_LIST_REQUEST>((player, _) => player.Send(DescribeHeld(player)));
        Realm.Alliances.Joined += (_, characterId) => RefreshStats(characterId);
        Realm.Alliances.Left += (_, characterId, _) => RefreshStats(characterId);
    }

    public override IEnumerable<(string StatId, string Value, EStatReason Reason)> StatsOf(Player player) =>
        HeldBy(player)
            .Select(one => Map.Find(one.ObjectId))
            .OfType<CrackObjectData>()
            .SelectMany(crack => Realm.Tables.FieldObjectCrack.GetDataNodeByIndex(crack.templateId)?.StatDataList ?? [])
            .Select(static stat => (stat.StatId, stat.StatValue, stat.StatReason));

    /// <summary>Whether the object is an alliance's building, a crack, a pass or the sanctuary.</summary>
    public static bool IsStronghold(FieldObjectData one) =>
        one is AllianceBuildingData or CrackObjectData or PassObjectData or LokiSanctuaryObjectData;

    private IEnumerable<Conquest> HeldBy(Player player) =>
        Realm.Alliances.Of(player) is { } alliance ? Conquests.All.Where(one => one.AllianceId == alliance.Id) : [];

    private Conquest? ConquestOf(FieldObjectData place) => Conquests.All.FirstOrDefault(one => one.ObjectId == place.objectId);

    /// <summary>
    /// Whether nobody may attack the place now: a crack, a pass or the sanctuary that isn't open, or a burning building without a troop in
    /// it. With a time in `start`, a place that opens by then isn't protected.
    /// </summary>
    public bool IsProtected(FieldObjectData place, DateTime? start = null) =>
        place is AllianceBuildingData { buildingState: EAllianceBuildingState.Burning } && Stations.At(place.objectId).Count == 0
        || ConquestOf(place) is { State: Locked or OpenWait or Closed } conquest && !(Conquests.OpeningOf(conquest) <= start);

    /// <summary>
    /// Returns Success, or why the player's alliance may not attack the stronghold. Success for all other objects, too. `start` is when a
    /// rally sets out; null for an attack that begins now.
    /// </summary>
    public EResultCS CheckAttack(Player player, FieldObjectData place, DateTime? start = null)
    {
        var alliance = Realm.Alliances.Of(player);
        if (!IsStronghold(place) || StationFeature.AllianceOf(place) == alliance?.Id)
            return EResultCS.Success;
        if (alliance is null)
            return EResultCS.FailedAllianceNotJoined;
        return IsProtected(place, start) ? EResultCS.FailedTroopMoveInvalidTarget : Conquests.CheckBorder(player, place.objectId);
    }

    /// <summary>Returns the next troop that defends the place in which it stays; null when only the place's own soldiers do.</summary>
    public March? DefenderOf(FieldObjectData place) =>
        Stations.At(place.objectId).Select(static stay => stay.March).FirstOrDefault(static march => !march.IsDefeated);

    /// <summary>Whether the own soldiers of the place with this object id are beaten, and those who did it still attack.</summary>
    public bool IsWatchBeaten(long placeId) =>
        Map.Marches.All.Any(march => march is { Errand.HasBeatenWatch: true, Troop.stayAt: 0 } && march.Move.targetObjectId == placeId);

    private bool Attack(March march, FieldObjectData place)
    {
        if (Marches.IsFriendly(march.Home, place) || IsProtected(place))
            return false;
        var isBesieged = place is CityData city
            ? !city.usingPeaceShield && (march.Owner is not null || march.IsRaid)
            : IsStronghold(place) && march.Troop.allianceId != 0;
        if (!isBesieged)
            return false;
        if (DefenderOf(place) is { } defender)
            return Battles.AttackSheltered(march, defender, place);
        return place is not CityData && Battles.AttackWatch(march, place, WatchOf(place), WatchLeadersOf(place));
    }

    /// <summary>
    /// Returns the soldiers that belong to the stronghold itself. At a crack, a pass or the sanctuary they are fewer after a fight and
    /// recover with time.
    /// </summary>
    public List<SoldierData> WatchOf(FieldObjectData place)
    {
        var watch = FullWatchOf(place);
        if (ConquestOf(place) is { } conquest)
            foreach (var group in watch)
                group.amount = 1 + (long)(group.amount * Conquests.WatchOf(conquest));
        else if (IsWatchBeaten(place.objectId))
            watch.ForEach(static group => group.amount = 1);
        return watch;
    }

    /// <summary>Returns the commander of the stronghold's own soldiers. Only a sanctuary that no alliance holds has a commander.</summary>
    public List<CommanderData> WatchLeadersOf(FieldObjectData place) =>
        place is LokiSanctuaryObjectData { allianceId: 0 } holy
            ? Battles.CommandersOf(
                Realm
                    .Tables.FieldObjectLokiSanctuary.GetDataNodeByIndex(holy.templateId)
                    ?.TroopNode.CommanderBasicSetNode.RefNodeBy_MainId()
            )
            : [];

    private List<SoldierData> FullWatchOf(FieldObjectData place)
    {
        if (place is LokiSanctuaryObjectData)
            return NeighbourFeature.ArmyOf(Realm.Tables, Realm.Feature<SeasonFeature>().HighestTemple, SanctuaryArmyShare);
        var count = place is AllianceBuildingData building
            ? (long)building.hp / HitPointsPerWatchman
            : WatchPerLevel * (ConquestRow.Of(Realm.Tables, place)?.Level ?? 1);
        var kinds = Realm.Tables.Soldier.DataList.Where(static row => row is { IsTrainable: true, UnitTier: 1 }).Take(2).ToList();
        return kinds.ConvertAll(row => SoldierData.Of(row.TemplateId, 1 + count / kinds.Count));
    }

    private void Conclude(BattleRecord fight)
    {
        if (fight.Defender is not { CharacterId: 0, Shown: var place } || !IsStronghold(place))
            return;
        if (ConquestOf(place) is { } held)
            Conquests.Weaken(held, (double)fight.Defender.Standing / FullWatchOf(place).Sum(static group => group.amount));
        if (fight.Defender.Standing > 0 || DefenderOf(place) is not null)
            return;
        // All fights against this watch end now. The place goes to the attacker who killed most of the watch, not to the last one, so it is
        // only handed over once every fight has been counted.
        var felled = fight.Defender.Troops.Sum(static troop => troop.Met);
        var isFirst = !_fallen.TryGetValue(place.objectId, out var best);
        if (isFirst || felled > best.Felled)
            _fallen[place.objectId] = (fight.Attacker.CharacterId, felled);
        if (isFirst)
            Realm.After(TimeSpan.Zero, () => Overrun(place));
    }

    private void Overrun(FieldObjectData place)
    {
        _fallen.Remove(place.objectId, out var best);
        if (
            Realm.People.Find(best.WinnerId) is not { } winner
            || Realm.Alliances.Of(best.WinnerId) is not { } alliance
            || IsProtected(place)
        )
            return;
        if (Map.Find(place.objectId) is AllianceBuildingData building)
            Realm.Feature<HoldingFeature>().Ignite(building, winner);
        else if (ConquestOf(place) is { } conquest)
            Conquests.Take(conquest, alliance.Id);
    }

    private void Proclaim(Conquest one, long formerId, bool isFirst)
    {
        var (former, holder) = (Realm.Alliances.Find(formerId), Realm.Alliances.Find(one.AllianceId));
        Stations.Dismiss(one.ObjectId);
        foreach (var side in new[] { former, holder }.OfType<Alliance>())
        {
            Realm.Feature<HoldingFeature>().Connect(side);
            Realm.Alliances.PlayersOf(side).ForEach(Realm.Stats.Refresh);
        }
        if (holder is null)
            return;
        var place = Describe(one);
        var notice = new SC_NOTIFICATION_MESSAGE { data = NoticeOf(place, former, holder, isFirst) };
        var won = new ObjectOccupationSchema
        {
            objectType = place.type,
            templateId = place.templateId,
            position = place.position,
        };
        var lost = new OccupationDefendFailSchema
        {
            objectType = place.type,
            templateId = place.templateId,
            position = place.position,
            occupiedAllianceInitial = holder.Initial,
            occupiedAllianceName = holder.Name,
        };
        // Both alliances are told of the conquest, and so are all whose troops came for the place. For the sanctuary, everybody on the
        // battlefield is told, too.
        var rivals = Map.Marches.All.Where(march => march.Errand?.TargetId == one.ObjectId).SelectMany(static march => march.Members);
        var hearers = new[] { former, holder }
            .OfType<Alliance>()
            .SelectMany(Realm.Alliances.PlayersOf)
            .Concat(rivals.Select(static member => member.Owner).OfType<Player>());
        if (one.Kind == EFieldObjectType.LokiSanctuary)
            hearers = hearers.Concat(Realm.Players.Where(player => Realm.Feature<SeasonFeature>().IsOnBattlefield(Map.CityOf(player))));
        foreach (var player in hearers.Distinct())
            player.Send(notice);
        foreach (var player in Realm.Alliances.PlayersOf(holder))
        {
            Realm.Mail.Send(player, EMailCategory.Alliance, EMailContentsType.ObjectOccupation, won);
            if (isFirst)
                RewardFirst(player, one, place.templateId);
        }
        foreach (var player in former is null ? [] : Realm.Alliances.PlayersOf(former))
            Realm.Mail.Send(player, EMailCategory.Alliance, EMailContentsType.OccupationDefendFail, lost);
    }

    private static NotificationMessageData NoticeOf(OccupiedObjectData place, Alliance? former, Alliance holder, bool isFirst) =>
        isFirst
            ? new NotificationOccupiedBuildingFirstOccupied
            {
                type = ENotificationType.OccupiedBuildingFirstOccupied,
                objectType = place.type,
                templateId = place.templateId,
                position = place.position,
                allianceInitial = holder.Initial,
                allianceName = holder.Name,
            }
            : new NotificationOccupiedBuildingChangeOwnership
            {
                type = ENotificationType.OccupiedBuildingChangeOwnership,
                objectType = place.type,
                templateId = place.templateId,
                position = place.position,
                beforeAllianceInitial = former?.Initial ?? "",
                beforeAllianceName = former?.Name ?? "",
                afterAllianceInitial = holder.Initial,
                afterAllianceName = holder.Name,
            };

    private void RewardFirst(Player player, Conquest one, int templateId)
    {
        var rows = ConquestRow.Find(Realm.Tables, one.Kind, templateId)?.FirstRewards;
        var letter = new FieldObjectFirstOccupyRewardSchema
        {
            mapIndex = Realm.MapIndex,
            type = one.Kind,
            spawnTemplateId = one.SpotId,
        };
        Realm.Mail.Send(
            player,
            EMailCategory.Reward,
            EMailContentsType.RewardFirstOccupy,
            letter,
            rewards: Realm.Wallet.Resolve(player, rows ?? [])
        );
    }

    private void RefreshStats(long characterId)
    {
        if (Realm.People.PlayerOf(characterId) is { } player)
            Realm.Stats.Refresh(player);
    }

    private OccupiedObjectData Describe(Conquest one) =>
        new()
        {
            objectId = one.ObjectId,
            type = one.Kind,
            position = Conquests.PlaceOf(one),
            templateId = Conquests.SpotOf(one)!.SpawnId,
            state = ETerritoryState.Activate,
            occupiedTime = one.TakenAt,
        };

    private SC_OCCUPIED_BUILDING_LIST_REQUEST DescribeHeld(Player player) =>
        new() { occupiedBuildingGroups = [new() { serverId = Realm.WorldId, occupiedBuildings = [.. HeldBy(player).Select(Describe)] }] };
}
