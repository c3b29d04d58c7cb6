using System.Numerics;
using static NetworkMessage.EOccupiedBuildingState;
using Setting = DataCenter.FieldObjectOccupiedBuilding.OccupiedBuildingStateSettingNode;

namespace Realm;

/// <summary>
/// Cracks, passes and the sanctuary: opens and closes them after the minutes that their rows name, and lets computer-played neighbours'
/// alliances conquer them.
/// </summary>
internal sealed partial class ConquestFeature : Feature
{
    // How far from its first building an alliance of computer-played neighbours conquers places, in map units.
    private const float ConquestReach = 900;

    // How often an alliance of computer-played neighbours conquers a crack.
    private static readonly TimeSpan TakingTime = TimeSpan.FromMinutes(10);

    // How long a place's own soldiers take to recover after they were beaten.
    private static readonly TimeSpan WatchRecoveryTime = TimeSpan.FromMinutes(45);

    // How long the sanctuary is protected after a conquest in the war of kingdoms.
    private static readonly TimeSpan WarProtectionTime = TimeSpan.FromMinutes(4);

    // The fraction of a place's own soldiers that is there right after a conquest.
    private const double WatchAfterConquest = 0.2;

    // The states of the places in a new world, in turn from the map's middle outward. Closed and opened ones belong to an alliance of
    // computer-played neighbours, if one is near enough.
    private static readonly EOccupiedBuildingState[] FirstStates = [FirstOpened, Closed, OpenWait, Opened, FirstOpened, OpenWait, Locked];

    /// <summary>
    /// Raised when a place has a new holder, with the id of the alliance that held it before (0 for none) and whether this is its first
    /// conquest.
    /// </summary>
    public event Action<Conquest, long, bool>? Taken;

    /// <summary>
    /// Raised when a pass has opened for the first time, and no pass of the same kind is still waiting to open. The argument is the
    /// template id of that kind's row.
    /// </summary>
    public event Action<int>? PassOpened;

    public IReadOnlyList<Conquest> All => Realm.Part<Conquests>().All;

    /// <summary>The kinds of passes that will open for the first time, by the template ids of their rows.</summary>
    public List<int> WaitingPasses =>
        [
            .. All.Where(static one => one is { Kind: EFieldObjectType.Pass, State: OpenWait })
                .Select(one => SpotOf(one)!.SpawnId)
                .Distinct(),
        ];

    private MapFeature Map => Realm.Feature<MapFeature>();
    private TerritoryFeature Territory => Realm.Feature<TerritoryFeature>();
    private DateTime Now => Realm.Now.UtcDateTime;

    protected override void Begin()
    {
        On<CS_ALLIANCE_TERRITORY_CHECK>(
            (player, message) => player.Send(new SC_ALLIANCE_TERRITORY_CHECK { result = CheckBorder(player, message.targetObjectId) })
        );
        Command("OccupiedBuildingState", (Player player, EOccupiedBuildingState state) => Enter(NearestTo(player), state, Now));
        Command("OccupiedBuildingTaken", (Player player) => TakeByNeighbours(NearestTo(player)));
        Command("OccupiedBuildingWon", (Player player) => GiveToAllianceOf(player));
        Realm.Alliances.Changed += alliance => HeldBy(alliance).ForEach(one => Enter(one, one.State, one.Since));
        Realm.Alliances.Disbanded += alliance => HeldBy(alliance).ForEach(Release);
        Realm.Part<Conquests>().All.RemoveAll(one => SpotOf(one) is null);
        if (All.Count == 0)
            Found();
        foreach (var one in All)
        {
            one.IsFirstRewarded |= one.AllianceId != 0;
            Map.Put(Describe(one), one.ObjectId, PlaceOf(one));
            AwaitNext(one);
        }
        Realm.Every(TakingTime, ConquerByNeighbours);
    }

    public override void NewDay()
    {
        foreach (var one in All.Where(static one => one is { State: Locked, Kind: not EFieldObjectType.LokiSanctuary }))
            Enter(one, OpenWait, Now);
    }

    /// <summary>
    /// Gives a place to the alliance that has conquered it. It is then protected for a while, unless its row keeps it open.
    /// </summary>
    public void Take(Conquest one, long allianceId)
    {
        var (formerId, isFirst) = (one.AllianceId, !one.IsFirstRewarded);
        (one.AllianceId, one.TakenAt, one.IsFirstRewarded) = (allianceId, Now, true);
        Weaken(one, WatchAfterConquest);
        Enter(one, SettingOf(one) is { KeepOpened: true } ? Opened : Closed, IsFoughtFor(one) ? ClosedSince(one, WarProtectionTime) : Now);
        Taken?.Invoke(one, formerId, isFirst);
    }

    /// <summary>Returns how many of the place's own soldiers stand now, as a fraction of all (0 to 1).</summary>
    public double WatchOf(Conquest one) => Math.Min(1, one.Watch + (Now - one.WatchSince) / WatchRecoveryTime);

    /// <summary>Sets how many of the place's own soldiers are left after a fight, as a fraction of all.</summary>
    public void Weaken(Conquest one, double left) => (one.Watch, one.WatchSince) = (left, Now);

    /// <summary>Opens the sanctuary at the beginning of the war of kingdoms, whoever holds it.</summary>
    public void OpenSanctuary()
    {
        foreach (var one in All.Where(static one => one is { Kind: EFieldObjectType.LokiSanctuary, State: Locked or OpenWait or Closed }))
            Enter(one, one.IsFirstRewarded ? Opened : FirstOpened, Now);
    }

    /// <summary>Closes the sanctuary until the next war of kingdoms. Its holder keeps it.</summary>
    public void SealSanctuary()
    {
        foreach (var one in All.Where(static one => one is { Kind: EFieldObjectType.LokiSanctuary, State: not Locked }))
            Enter(one, Locked, Now);
    }

    private bool IsFoughtFor(Conquest one) => one.Kind == EFieldObjectType.LokiSanctuary && Realm.Feature<SeasonFeature>().IsWar;

    // Returns the start with which a protection of the usual length ends after `left`.
    private DateTime ClosedSince(Conquest one, TimeSpan left) => (Now + left).AddMinutes(-SettingOf(one)?.ClosedMinute ?? 0);

    private List<Conquest> HeldBy(Alliance alliance) => [.. All.Where(one => one.AllianceId == alliance.Id)];

    private void Release(Conquest one)
    {
        one.AllianceId = 0;
        Enter(one, one.State == Locked ? Locked : Opened, Now);
    }

    private void GiveToAllianceOf(Player player)
    {
        if (Realm.Alliances.Of(player) is { } alliance)
            Take(
                All.Except(HeldBy(alliance)).MinBy(one => Vector2.Distance(PlaceOf(one), player.Part<Character>().Position))!,
                alliance.Id
            );
    }

    private void Found()
    {
        foreach (var row in Realm.Tables.FieldObjectOccupiedBuilding.DataList)
        {
            var spots = Realm
                .Ground.Spots(row.Type)
                .OrderBy(static spot => Vector2.Distance(Ground.PlaceOf(spot), new(Ground.WorldSize / 2)));
            foreach (var (turn, spot) in spots.Index())
            {
                var one = new Conquest
                {
                    Kind = row.Type,
                    SpotId = spot.TemplateId,
                    ObjectId = Realm.NextId().objectId,
                    Since = Now,
                };
                one.State = row.Type == EFieldObjectType.LokiSanctuary ? Locked : FirstStates[turn % FirstStates.Length];
                if (one.State is Closed or Opened)
                    GiveToNeighbours(one);
                Realm.Part<Conquests>().All.Add(one);
            }
        }
    }

    private void GiveToNeighbours(Conquest one)
    {
        one.AllianceId = RivalFor(one)?.Id ?? 0;
        if (one.AllianceId == 0)
            one.State = FirstOpened;
        else if (SettingOf(one) is { KeepOpened: true })
            one.State = Opened;
    }

    // Sets a timer for the place's next state. The timer does nothing when the place's state has changed in another way meanwhile; that
    // change has set a timer of its own.
    private void AwaitNext(Conquest one)
    {
        if (NextOf(one) is not { } next)
            return;
        Realm.After(
            next.At - Now,
            () =>
            {
                if (NextOf(one) != next)
                    return;
                Enter(one, next.State, next.At);
                var row = SpotOf(one)!.SpawnId;
                if (one is { Kind: EFieldObjectType.Pass, State: FirstOpened } && !WaitingPasses.Contains(row))
                    PassOpened?.Invoke(row);
            }
        );
    }

    /// <summary>Returns when a place that is closed now opens by itself; null when that isn't known.</summary>
    public DateTime? OpeningOf(Conquest one) => NextOf(one) is (FirstOpened or Opened, var at) ? at : null;

    private (EOccupiedBuildingState State, DateTime At)? NextOf(Conquest one) =>
        (one.State, SettingOf(one)) switch
        {
            (OpenWait, { } setting) => (FirstOpened, one.Since.AddMinutes(setting.OpenedWaitMinute)),
            // A crack that nobody holds needs no protection, so it opens anew.
            (Opened, { KeepOpened: false, OpenedMinute: > 0 and var minutes }) => (
                one is { Kind: EFieldObjectType.Crack, AllianceId: 0 } ? Opened : Closed,
                one.Since.AddMinutes(minutes)
            ),
            (Closed, { ClosedMinute: > 0 and var minutes }) => (Opened, one.Since.AddMinutes(minutes)),
            _ => null,
        };

    // Lets computer-played neighbours conquer an open crack. They leave alone the one nearest to the map's middle, those that players'
    // alliances hold, and those where troops stay or players attack.
    private void ConquerByNeighbours()
    {
        var open = All.Where(static one => one is { Kind: EFieldObjectType.Crack, State: FirstOpened or Opened })
            .Skip(1)
            .Where(one => Realm.Alliances.Find(one.AllianceId) is not { } holder || Realm.Alliances.PlayersOf(holder).Count == 0)
            .Where(one => Realm.Feature<StationFeature>().At(one.ObjectId).Count == 0 && !Map.Marches.IsWanted(one.ObjectId))
            .ToArray();
        if (open.Length > 0)
            TakeByNeighbours(open[Realm.Random.Next(open.Length)]);
    }

    private void TakeByNeighbours(Conquest one)
    {
        if (RivalFor(one) is { } rival)
            Take(one, rival.Id);
    }

    private Alliance? RivalFor(Conquest one) =>
        Territory
            .Holders.Where(holder =>
                holder.Id != one.AllianceId
                && Realm.Alliances.PlayersOf(holder).Count == 0
                && Vector2.Distance(holder.Buildings[0].position, PlaceOf(one)) < ConquestReach
            )
            .MinBy(holder => Vector2.Distance(holder.Buildings[0].position, PlaceOf(one)));

    // Changes the place's state. Clients expect an open place to close a fixed time after `Since`, so the sanctuary's `Since` is set to fit
    // the war's end.
    private void Enter(Conquest one, EOccupiedBuildingState state, DateTime since)
    {
        var isOfWar = state == Opened && IsFoughtFor(one);
        var start = isOfWar ? Realm.Feature<SeasonFeature>().WarEnd.AddMinutes(-SettingOf(one)?.OpenedMinute ?? 0) : since;
        (one.State, one.Since) = (state, start);
        Map.Put(Describe(one), one.ObjectId, PlaceOf(one));
        Map.Sight.Tell(DescribeChange(one));
        AwaitNext(one);
    }

    /// <summary>
    /// Returns Success when the player may attack the place: the alliance's land borders on that of the place, or the place's row doesn't
    /// ask for that. Success for a place that is gone, too, since the order itself is refused then. Only players on the battlefield may
    /// attack the sanctuary.
    /// </summary>
    public EResultCS CheckBorder(Player player, long objectId)
    {
        if (Map.Find(objectId) is { } place && !Realm.Feature<SeasonFeature>().CanReach(Map.CityOf(player), place))
            return EResultCS.FailedPassNotAttackAndRallyArea;
        if (Map.Find(objectId) is null || All.Any(one => one.ObjectId == objectId && SettingOf(one) is { NeedConnectToOccupy: false }))
            return EResultCS.Success;
        var own = (Map.Find(player.Part<Character>().CityId.objectId) as CityData)?.allianceId ?? 0;
        var borders = Territory.Claims.Any(claim => claim.ObjectId == objectId && Territory.Borders(own, claim.Flags));
        return borders ? EResultCS.Success : EResultCS.FailedNotAttackAndRallyTerritoryConnect;
    }

    private Conquest NearestTo(Player player) => All.MinBy(one => Vector2.Distance(PlaceOf(one), player.Part<Character>().Position))!;

    public DataCenter.FieldSpawnSpots.SpotDataNode? SpotOf(Conquest one) =>
        Realm.Ground.Spots(one.Kind).FirstOrDefault(spot => spot.TemplateId == one.SpotId);

    public Vector2 PlaceOf(Conquest one) => Ground.PlaceOf(SpotOf(one)!);

    private Setting? SettingOf(Conquest one)
    {
        var subType = ConquestRow.Find(Realm.Tables, one.Kind, SpotOf(one)!.SpawnId)?.SubType;
        var settings = Realm.Tables.FieldObjectOccupiedBuilding.GetDataNode(one.Kind)?.OccupiedBuildingStateSettingList;
        return settings?.FirstOrDefault(setting => setting.SubType == subType);
    }
}
