namespace Realm;

/// <summary>
/// Warns players of troops and scouts that are on their way to their city, their troops or the places where their troops stay.
/// </summary>
internal sealed class WarningFeature : Feature
{
    private static readonly TimeSpan LookTime = TimeSpan.FromSeconds(1);

    /// <summary>
    /// The threats that a player was last told of by each of the two servers: the target, who comes, and with how many soldiers.
    /// </summary>
    private sealed class Heard
    {
        public HashSet<(long Target, long Party, long Soldiers)> FromGame = [],
            FromUtility = [];
    }

    private MapFeature Map => Realm.Feature<MapFeature>();
    private Marches Marches => Map.Marches;

    protected override void Begin()
    {
        Realm.Utility.On<CU_EARLYWARNING>(Report);
        Realm.Every(LookTime, () => Realm.Players.Where(static player => player.IsOnline).ToList().ForEach(Warn));
    }

    public override void Login(Player player)
    {
        player.Part<Heard>().FromGame.Clear();
        Warn(player);
    }

    /// <summary>
    /// Returns a short description of an object. For the player's own city and troops, and the places where those stay, it lists everybody
    /// who is on the way to them. Null when the object is gone or has no description.
    /// </summary>
    public FieldObjectSummaryData? Summarize(Player player, long objectId)
    {
        if (Marches.Summarize(Map.Find(objectId) ?? Realm.Feature<RallyFeature>().Find(objectId)?.Record) is not { } summary)
            return null;
        if (PlacesOf(player).Contains(objectId))
            summary.targetOnMeDetail = [.. Coming(player, objectId)];
        return summary;
    }

    private void Warn(Player player)
    {
        var heard = player.Part<Heard>();
        var now = Threats(player);
        if (now.SetEquals(heard.FromGame))
            return;
        var changed = now.Except(heard.FromGame).Concat(heard.FromGame.Except(now)).Select(static one => one.Target).Distinct();
        player.Send(
            new SC_CHANGE_TROOP_TARGET_SUMMARY_DATA
            {
                targeted = [.. changed.Select(id => Summarize(player, id)).OfType<FieldObjectSummaryData>()],
            }
        );
        heard.FromGame = now;
    }

    private UC_EARLYWARNING Report(Player player, CU_EARLYWARNING message)
    {
        var heard = player.Part<Heard>();
        var now = Threats(player);
        var reply = new UC_EARLYWARNING { isUpdate = message.forceUpdate || !now.SetEquals(heard.FromUtility) };
        heard.FromUtility = now;
        if (!reply.isUpdate)
            return reply;
        var home = Map.CityOf(player);
        var allianceId = home.allianceId;
        // Leaves out allies' cities in which the player's troops stay: the client would take them for the player's own.
        var places = PlacesOf(player).Where(id => id == home.objectId || Map.Find(id) is not CityData);
        foreach (var place in places.Select(id => Summarize(player, id)).OfType<FieldObjectSummaryData>())
            reply.earlyWarnings.AddRange(place.targetOnMeDetail.Select(party => Describe(place, party, allianceId)));
        return reply;
    }

    private HashSet<(long Target, long Party, long Soldiers)> Threats(Player player) =>
        [.. PlacesOf(player).SelectMany(place => Coming(player, place).Select(party => (place, party.objectId, SizeOf(party))))];

    // Returns how many soldiers a marching troop has, since it may have lost some in a fight on the way; 0 while it doesn't march, since
    // players see a fight's losses anyway.
    private long SizeOf(TargetOnMeDetailData party) =>
        Marches.Find(party.objectId) is { Move.state: EMoveState.Move } march ? march.Troop.battleData.curSoldierAmount : 0;

    private HashSet<long> PlacesOf(Player player) =>
        [
            player.Part<Character>().CityId.objectId,
            .. Marches.OwnedBy(player).Select(static own => own.Troop.stayAt != 0 ? own.Troop.stayAt : own.Troop.objectId),
        ];

    private IEnumerable<TargetOnMeDetailData> Coming(Player player, long targetId)
    {
        var marches = Marches.All.Where(march => march.Move.targetObjectId == targetId && march.Owner != player && IsHeading(march));
        var spies = Realm.Feature<ScoutFeature>().Spies.Where(scout => scout.targetObjectId == targetId);
        var all = marches.Select(Describe).Concat(spies.Select(Describe));
        var isHome = targetId == player.Part<Character>().CityId.objectId;
        return isHome && Realm.Feature<WallFeature>().FindRaiders(player) is { } raiders ? all.Append(raiders) : all;
    }

    // Whether the troop is still coming for its target. It turns back when another troop has taken its gather point, and goes on after a
    // rest between two defenders.
    private bool IsHeading(March march) =>
        (march.Move.state is EMoveState.Move or EMoveState.StopBattle || march.Then is not null)
        && (Map.Find(march.Move.targetObjectId) is not GatherObjectData point || march.Quarry == point.troopObjectId);

    private TargetOnMeDetailData Describe(March march) =>
        new()
        {
            objectId = march.Troop.objectId,
            allianceId = march.Troop.allianceId,
            allianceInitial = march.Troop.allianceInitial,
            characterName = march.Troop.characterName,
            objectType = march.Rally is null ? EFieldObjectType.UserTroop : EFieldObjectType.RallyTroop,
            troopData = march.Troop.troop,
            path = WayLeft(Marches.Present(march.Troop), march.Move),
            commanderLevel = march.Commanders.ElementAtOrDefault(0)?.level ?? 0,
            subCommanderLevel = march.Commanders.ElementAtOrDefault(1)?.level ?? 0,
        };

    private static TargetOnMeDetailData Describe(ScoutObjectData scout) =>
        new()
        {
            objectId = scout.objectId,
            allianceId = scout.allianceId,
            allianceInitial = scout.allianceInitial,
            characterName = scout.characterName,
            objectType = EFieldObjectType.Scout,
            troopData = new TroopData { moveData = scout.moveData },
            path = WayLeft(scout, scout.moveData),
        };

    private static EarlyWarningData Describe(FieldObjectSummaryData place, TargetOnMeDetailData party, long ownAllianceId) =>
        new()
        {
            serverId = place.serverId,
            objectId = place.objectId,
            fieldObjectType = place.type,
            templateId = place switch
            {
                GatherObjectSummaryData point => point.levelTemplateId,
                AllianceBuildingSummaryData building => building.templateId,
                CrackSummaryData crack => crack.templateId,
                PassSummaryData pass => pass.templateId,
                LokiSanctuarySummaryData sanctuary => sanctuary.templateId,
                _ => 0,
            },
            type = party.objectType switch
            {
                _ when ownAllianceId != 0 && party.allianceId == ownAllianceId => EEarlyWarningType.Support,
                EFieldObjectType.RallyTroop => EEarlyWarningType.EnemyRally,
                EFieldObjectType.Scout => EEarlyWarningType.EnemyRecon,
                _ => EEarlyWarningType.EnemyAttack,
            },
            targetFieldObjectType = party.objectType,
            targetObjectId = party.objectId,
            targetName = party.characterName,
            targetAllianceInitial = party.allianceInitial,
        };

    private static List<System.Numerics.Vector2> WayLeft(FieldObjectData one, FieldObjectMoveData move) =>
        [one.position, .. move.path.Skip(move.pathIndex)];
}
