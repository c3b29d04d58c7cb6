using NetworkMessage;

namespace Realm;

/// <summary>Tells players who is heading for their city, their troops and the places that those stay in.</summary>
internal sealed class WarningFeature : Feature
{
    private static readonly TimeSpan LookTime = TimeSpan.FromSeconds(1);

    /// <summary>What a player has last heard from each of the two servers: who is coming for what, and with how many.</summary>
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

    /// <summary>An object in short, with all who are coming if it is the player's. Null for one that is gone or has no short form.</summary>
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
        var reply = new UC_EARLYWARNING { isUpdate = message.forceUpdate || !now.SetEquals(heard.FromUtility), earlyWarnings = [] };
        heard.FromUtility = now;
        if (!reply.isUpdate)
            return reply;
        var home = Map.CityOf(player);
        var allianceId = home.allianceId;
        // An ally's city in which a troop of the player's stays would be taken for his own.
        var places = PlacesOf(player).Where(id => id == home.objectId || Map.Find(id) is not CityData);
        foreach (var place in places.Select(id => Summarize(player, id)).OfType<FieldObjectSummaryData>())
            reply.earlyWarnings.AddRange(place.targetOnMeDetail.Select(party => Describe(place, party, allianceId)));
        return reply;
    }

    private HashSet<(long Target, long Party, long Soldiers)> Threats(Player player) =>
        [.. PlacesOf(player).SelectMany(place => Coming(player, place).Select(party => (place, party.objectId, SizeOf(party))))];

    // Whoever has fought on the way comes with fewer. In the fight itself everybody sees that.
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

    // A neighbour that meant to gather where the player's troop came first only turns round. Who takes breath between two defenders goes on.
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
            troopData = new TroopData { moveData = scout.moveData, targetRelationData = new FieldObjectTargetRelationData() },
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
