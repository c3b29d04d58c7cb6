/*
 * Keeps, for each place, an ordered list of the troops that stay there, and answers clients that
 * look at or change it. A march that reaches a field object goes through `Admit`, which adds it to
 * the list; `SeeOff` takes it out when `Marches` reports that it left. Methods that send troops
 * away only call `Marches.GoHome` and leave the list to `SeeOff`. `RulesOf` decides how many
 * soldiers fit and whether a character may keep several troops there. The first troop in a list is
 * the leader.
 */
using DataCenter;
using static NetworkMessage.EResultCS;

namespace Realm;

/// <summary>Troops that stay in their allies' cities, in their alliance's buildings and in the places that it has conquered.</summary>
internal sealed class StationFeature : Feature
{
    // How long a computer-played neighbour's troop stays at a place before it goes home.
    private static readonly TimeSpan GuestTime = TimeSpan.FromMinutes(15);

    // The troops at each place, the leader first. The place's object id is the key.
    private readonly Dictionary<long, List<Stay>> _stays = [];

    /// <summary>Raised before a troop goes into or leaves the place with this object id.</summary>
    public event Action<long>? Changing;

    /// <summary>Raised after a troop has gone into or left the place with this object id.</summary>
    public event Action<long>? Changed;

    private MapFeature Map => Realm.Feature<MapFeature>();
    private Marches Marches => Map.Marches;

    /// <summary>
    /// Hooks admission and departure into the marches, so that the lists follow troop movements
    /// without polling. Stays also end when someone leaves an alliance or when the host city moves
    /// to another position.
    /// </summary>
    protected override void Begin()
    {
        Marches.OnArrival<FieldObjectData>(Admit);
        Marches.Left += SeeOff;
        Realm.Feature<MarchFeature>().Check<FieldObjectData>(CheckMarch);
        Realm.Alliances.Left += (_, _, _) => DismissStrangers();
        Map.CityMoved += city => Dismiss(city.objectId);
        On<CS_FIELD_OBJECT_STATION_INFO>((player, message) => player.Send(Describe(Map.Find(message.objectId))));
        On<CS_STATION_LEADER_CHANGE>((player, message) => player.Send(new SC_STATION_LEADER_CHANGE { result = Appoint(player, message) }));
        On<CS_ALLIANCE_CITY_STATION_DEPORT>(
            (player, message) => player.Send(new SC_ALLIANCE_CITY_STATION_DEPORT { result = Deport(player, message) })
        );
        On<CS_ALLIANCE_CITY_SUPPORT_TROOP_LOGDATA_REQUEST>(
            (player, _) => player.Send(new SC_ALLIANCE_CITY_SUPPORT_TROOP_LOGDATA { datas = player.Part<SupportLog>().Entries })
        );
    }

    /// <summary>
    /// Drops log entries older than the set number of days. With a setting of 3, an entry from 73
    /// hours ago goes, and one from exactly 72 hours ago stays, because the comparison is strict.
    /// </summary>
    public override void NewDay(Player player)
    {
        var oldest = Realm.Now.UtcDateTime.AddDays(-Realm.Alliances.Setting(EAllianceSetting.AllianceSupportTroopLogExpireDays));
        player.Part<SupportLog>().Entries.RemoveAll(entry => entry.logDate < oldest);
    }

    /// <summary>
    /// Returns the alliance that a city, a building or a conquered place belongs to; 0 for none, and for other kinds of objects.
    /// </summary>
    public static long AllianceOf(FieldObjectData? place) =>
        place switch
        {
            CityData city => city.allianceId,
            AllianceBuildingData building => building.allianceId,
            CrackObjectData crack => crack.allianceId,
            PassObjectData pass => pass.allianceId,
            LokiSanctuaryObjectData holy => holy.allianceId,
            _ => 0,
        };

    /// <summary>Returns the troops that stay at the place, the leader first.</summary>
    public IReadOnlyList<Stay> At(long placeId) => _stays.GetValueOrDefault(placeId) ?? [];

    /// <summary>Returns the allies' troops that are on their way to stay at the place.</summary>
    public List<March> BoundFor(FieldObjectData place) =>
        [
            .. Marches.All.Where(march =>
                march.Move is { state: EMoveState.Move } && march.Move.targetObjectId == place.objectId && WillStay(march, place)
            ),
        ];

    /// <summary>Whether the character has a troop at the place, or on its way to stay there.</summary>
    public bool HasTroopFor(FieldObjectData place, long characterId) =>
        At(place.objectId).Select(static stay => stay.March).Concat(BoundFor(place)).Any(march => march.Troop.characterId == characterId);

    /// <summary>Returns how many more soldiers may stay at the place.</summary>
    public long FreeRoomOf(FieldObjectData place) =>
        RulesOf(place).Room - At(place.objectId).Sum(static stay => stay.March.Troop.battleData.curSoldierAmount);

    /// <summary>Sends all troops at a place home.</summary>
    public void Dismiss(long placeId)
    {
        // Loops over a copy, since a departure makes `SeeOff` remove the stay from the very list
        // that `At` returns, and changing a list during its enumeration throws.
        foreach (var stay in At(placeId).ToArray())
            Marches.GoHome(stay.March);
    }

    /// <summary>
    /// Room counts soldiers, not troops. Room 0 means that nobody can stay, which also covers a
    /// city whose character is not found. An alliance building that is not complete takes one troop
    /// per character, whatever its row says.
    /// </summary>
    private (long Room, bool IsOneEach) RulesOf(FieldObjectData place)
    {
        var tables = Realm.Tables;
        return place switch
        {
            CityData city when Realm.People.Find(city.characterId) is { } host => (
                Realm.Alliances.RoomOf(host),
                tables.FieldObjectCity.DataNode?.StationNode?.IsOneTroopPerUser ?? false
            ),
            AllianceBuildingData one when tables.AllianceBuilding.GetDataNodeByIndex(one.templateId)?.StationNode is { } row => (
                row.MaxTroopSize,
                row.IsOneTroopPerUser || one.constructState != EConstructState.Complete
            ),
            _ when ConquestRow.Of(tables, place) is { } row => (row.MaxTroopSize, row.IsOneEach),
            _ => (0, false),
        };
    }

    // Whether the troop stays at the place when it arrives. A rally's army never does, and a computer-played neighbour's troop only visits
    // another neighbour's city.
    private bool WillStay(March march, FieldObjectData place) =>
        march.Rally is null
        && Marches.IsFriendly(march.Home, place)
        && (march.Owner is not null || place is not CityData city || Realm.People.PlayerOf(city.characterId) is not null);

    /// <summary>
    /// Refuses a march early, before the troop sets out. Places outside the player's alliance, and
    /// the player's own city, pass, since the station rules do not concern them. A player without
    /// an alliance passes too, because a missing id never equals a number.
    /// </summary>
    private EResultCS CheckMarch(Player player, FieldObjectData place)
    {
        if (AllianceOf(place) != Realm.Alliances.Of(player)?.Id || place.objectId == player.Part<Character>().CityId.objectId)
            return Success;
        var (room, isOneEach) = RulesOf(place);
        if (room == 0)
            return FailedCityStationNotTargetBuildingSupportcenter;
        // Troops on their way count here as well, so a second one cannot be sent while the first
        // is still marching. Free room is not tested until arrival, in `Admit`.
        return isOneEach && HasTroopFor(place, player.CharacterId) ? FailedStationAlreadyExistStationedTroop : Success;
    }

    /// <summary>
    /// Takes an arriving troop in, or returns false and leaves everything unchanged. The conditions
    /// are tested on arrival because alliance, room and other guests may have changed during the
    /// march. A troop must fit as a whole: with room for 500 more, one of 501 is refused.
    /// </summary>
    private bool Admit(March march, FieldObjectData place)
    {
        if (!WillStay(march, place) || march.Troop.battleData.curSoldierAmount > FreeRoomOf(place))
            return false;
        if (RulesOf(place).IsOneEach && At(place.objectId).Any(stay => stay.March.Troop.characterId == march.Troop.characterId))
            return false;
        // Raised only after the last refusal and before the list changes, so that listeners still
        // see the old troops. `Changed` follows once the new list stands.
        Changing?.Invoke(place.objectId);
        // The newcomer goes last, so the first to arrive leads until `Appoint` changes that. A
        // march with a `Before` keeps the start time from there, and is not logged below.
        _stays[place.objectId] = [.. At(place.objectId), new Stay(march, (march.Before?.Since ?? Realm.Now).UtcDateTime)];
        Marches.Stay(march, place.objectId);
        if (march.Owner is null)
            Marches.Later(march, GuestTime, () => Marches.GoHome(march));
        if (march.Before is null && place is CityData city && Realm.People.PlayerOf(city.characterId) is { } host)
            Note(host, march.Troop);
        Changed?.Invoke(place.objectId);
        return true;
    }

    /// <summary>
    /// Ends the stay of a march that left. A march that is not in the place's list is ignored, and
    /// no event is raised for it.
    /// </summary>
    private void SeeOff(March march, long placeId)
    {
        if (At(placeId).FirstOrDefault(one => one.March == march) is not { } stay)
            return;
        Changing?.Invoke(placeId);
        // An emptied list is dropped, so a key exists in `_stays` only while at least one troop is
        // there.
        _stays[placeId].Remove(stay);
        if (_stays[placeId].Count == 0)
            _stays.Remove(placeId);
        Changed?.Invoke(placeId);
    }

    /// <summary>
    /// Checks the stays at all places, since someone who leaves an alliance may be host to former
    /// allies and also have troops with them.
    /// </summary>
    private void DismissStrangers()
    {
        // Flattened into an array first, because sending troops home can change both the lists and
        // the dictionary.
        foreach (var stay in _stays.Values.SelectMany(static stays => stays).ToArray())
            if (!Marches.IsFriendly(stay.March.Home, Map.Find(stay.March.Troop.stayAt)))
                Marches.GoHome(stay.March);
    }

    /// <summary>
    /// Logs a guest with the soldiers it has on arrival. The newest entry goes first, so the one
    /// cut from the end is the oldest: with a limit of 3, a fourth guest pushes out the first.
    /// </summary>
    private void Note(Player host, UserTroopData guest)
    {
        var entries = host.Part<SupportLog>().Entries;
        var entry = new AllianceSupportTroopLogData
        {
            characterId = guest.characterId,
            characterName = guest.characterName,
            soldierAmount = guest.battleData.curSoldierAmount,
            logDate = Realm.Now.UtcDateTime,
        };
        entries.Insert(0, entry);
        if (entries.Count > Realm.Alliances.Setting(EAllianceSetting.AllianceSupportTroopLogListMax))
            entries.RemoveAt(entries.Count - 1);
    }

    /// <summary>
    /// Makes a chosen troop the leader by moving it to the front: from A, B, C, choosing C gives C,
    /// A, B. The player needs both membership of the place's alliance and the authority to do this.
    /// </summary>
    private EResultCS Appoint(Player player, CS_STATION_LEADER_CHANGE message)
    {
        var place = Map.Find(message.stationObjectId);
        if (
            AllianceOf(place) != Realm.Alliances.Of(player)?.Id
            || !Realm.Alliances.May(player, EAllianceAuthority.AllianceStationLeaderChange)
        )
            return FailedAllianceAuthorityCheckAllianceLeaderTroop;
        if (At(message.stationObjectId).FirstOrDefault(stay => stay.March.Troop.objectId == message.changeObjectId) is not { } chosen)
            return FailedInvalidFieldObjectId;
        _stays[message.stationObjectId].Remove(chosen);
        _stays[message.stationObjectId].Insert(0, chosen);
        return Success;
    }

    /// <summary>
    /// Lets a player send a guest away from their own city only. Troops still on their way there
    /// can be turned back too.
    /// </summary>
    private EResultCS Deport(Player player, CS_ALLIANCE_CITY_STATION_DEPORT message)
    {
        if (message.cityObjectId != player.Part<Character>().CityId.objectId)
            return FailedCityStationDeportNotOwnCity;
        var city = Map.Find(message.cityObjectId)!;
        var guests = At(city.objectId).Select(static stay => stay.March).Concat(BoundFor(city));
        if (guests.FirstOrDefault(march => march.Troop.objectId == message.deportObjectId) is not { } guest)
            return FailedCityStationDeportNotInCity;
        Marches.GoHome(guest);
        return Success;
    }

    /// <summary>
    /// Describes the troops at a place and those bound for it. An unknown place gives an empty
    /// answer instead of an error.
    /// </summary>
    public SC_FIELD_OBJECT_STATION_INFO Describe(FieldObjectData? place)
    {
        if (place is null)
            return new();
        var marches = Realm.Feature<MarchFeature>();
        var station = place is AllianceBuildingData building
            ? Realm.Feature<HoldingFeature>().DescribeStation(building)
            : new StationData();
        // A gathering troop is recorded on the object itself and not in `_stays`, so it is looked
        // up separately and shown as the only one staying.
        var gatherer = Marches.Find((place as GatherObjectData)?.troopObjectId ?? 0);
        station.stayTroops = gatherer is null ? [.. At(place.objectId).Select(Describe)] : [marches.Describe(gatherer)];
        station.followTroops = [.. BoundFor(place).Select(marches.Describe)];
        // Must come after `stayTroops` is filled, since the leader is its first entry; 0 when
        // nobody is there.
        station.leaderObjectId = station.stayTroops.FirstOrDefault()?.objectId ?? 0;
        return new() { objectType = place.type, stationData = station };
    }

    /// <summary>
    /// Adds the stay's own data to the march's description. The casts cut off fractions, so 59.9
    /// seconds of building are shown as 59.
    /// </summary>
    private StationTroopData Describe(Stay stay)
    {
        var record = Realm.Feature<MarchFeature>().Describe(stay.March);
        record.stayStartTime = stay.Since;
        record.constructTimeSeconds = (int)stay.BuiltSeconds;
        record.constructCredit = (int)stay.Credit;
        return record;
    }
}
