using System.Numerics;
using NetworkMessage;
using static NetworkMessage.EOccupiedBuildingState;
using Setting = DataCenter.FieldObjectOccupiedBuilding.OccupiedBuildingStateSettingNode;

namespace Realm;

/// <summary>Cracks, passes and the sanctuary open and close by their rows' minutes, and neighbours' alliances take them.</summary>
internal sealed partial class ConquestFeature : Feature
{
    // How far from its fort an alliance of neighbours goes for a building.
    private const float Ambition = 900;

    private static readonly TimeSpan TakingTime = TimeSpan.FromMinutes(10);

    // A beaten watch comes together again in this time. In the war a conqueror has the sanctuary to itself only for a while.
    private static readonly TimeSpan MusterTime = TimeSpan.FromMinutes(45);
    private static readonly TimeSpan WarTruce = TimeSpan.FromMinutes(4);

    // What a conqueror leaves there at once.
    private const double FirstWatch = 0.2;

    // The states of a new world, in turn from its middle outward. Who is near enough holds the closed and opened ones.
    private static readonly EOccupiedBuildingState[] FirstStates = [FirstOpened, Closed, OpenWait, Opened, FirstOpened, OpenWait, Locked];

    /// <summary>
    /// The building has a new holder. The id is that of the alliance that held it, 0 for its guardians; true when nobody has taken it before.
    /// </summary>
    public event Action<Conquest, long, bool>? Taken;

    /// <summary>The last waiting pass of the row with this template id has opened.</summary>
    public event Action<int>? PassOpened;

    public IReadOnlyList<Conquest> All => Realm.Part<Conquests>().All;

    /// <summary>The template ids of the passes that are about to open for the first time.</summary>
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
        Realm.Every(TakingTime, Stir);
    }

    public override void NewDay()
    {
        foreach (var one in All.Where(static one => one is { State: Locked, Kind: not EFieldObjectType.LokiSanctuary }))
            Enter(one, OpenWait, Now);
    }

    /// <summary>An alliance has won the building. All but a pass are then protected for a while.</summary>
    public void Take(Conquest one, long allianceId)
    {
        var (formerId, isFirst) = (one.AllianceId, !one.IsFirstRewarded);
        (one.AllianceId, one.TakenAt, one.IsFirstRewarded) = (allianceId, Now, true);
        Weaken(one, FirstWatch);
        Enter(one, SettingOf(one) is { KeepOpened: true } ? Opened : Closed, IsFoughtFor(one) ? ClosedSince(one, WarTruce) : Now);
        Taken?.Invoke(one, formerId, isFirst);
    }

    /// <summary>How much of the building's own watch stands, from 0 to 1.</summary>
    public double WatchOf(Conquest one) => Math.Min(1, one.Watch + (Now - one.WatchSince) / MusterTime);

    /// <summary>So much of the watch is left after a fight.</summary>
    public void Weaken(Conquest one, double left) => (one.Watch, one.WatchSince) = (left, Now);

    /// <summary>The kingdoms go to war for the sanctuary: whoever holds it, its seal breaks with the first horn.</summary>
    public void OpenSanctuary()
    {
        foreach (var one in All.Where(static one => one is { Kind: EFieldObjectType.LokiSanctuary, State: Locked or OpenWait or Closed }))
            Enter(one, one.IsFirstRewarded ? Opened : FirstOpened, Now);
    }

    /// <summary>There is no war: whoever holds the sanctuary keeps it, and its seal closes until the next one.</summary>
    public void SealSanctuary()
    {
        foreach (var one in All.Where(static one => one is { Kind: EFieldObjectType.LokiSanctuary, State: not Locked }))
            Enter(one, Locked, Now);
    }

    private bool IsFoughtFor(Conquest one) => one.Kind == EFieldObjectType.LokiSanctuary && Realm.Feature<SeasonFeature>().IsWar;

    // The start of a protection of the row's length that ends after so much time.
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

    // Whatever else changes the building meanwhile awaits what comes next anew.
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

    private (EOccupiedBuildingState State, DateTime At)? NextOf(Conquest one) =>
        (one.State, SettingOf(one)) switch
        {
            (OpenWait, { } setting) => (FirstOpened, one.Since.AddMinutes(setting.OpenedWaitMinute)),
            (Opened, { KeepOpened: false, OpenedMinute: > 0 and var minutes }) => (Closed, one.Since.AddMinutes(minutes)),
            (Closed, { ClosedMinute: > 0 and var minutes }) => (Opened, one.Since.AddMinutes(minutes)),
            _ => null,
        };

    // The open crack nearest to the middle is left to the players, and so is any that they hold, and that troops stay in or are after.
    private void Stir()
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
                && Vector2.Distance(holder.Buildings[0].position, PlaceOf(one)) < Ambition
            )
            .MinBy(holder => Vector2.Distance(holder.Buildings[0].position, PlaceOf(one)));

    // An opening is shown to last for its row's length. That of the sanctuary ends with the war, whenever it has begun.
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
    /// Success when land of the player's alliance touches that of the object, or when its row does not ask for that. So it is for an object
    /// that is gone: the order itself is refused for that. Only who has gone to the war reaches the sanctuary.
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
        var row = SpotOf(one)!.SpawnId;
        var subType = one.Kind switch
        {
            EFieldObjectType.Crack => Realm.Tables.FieldObjectCrack.GetDataNodeByIndex(row)?.CrackType.ToString(),
            EFieldObjectType.Pass => Realm.Tables.FieldObjectPass.GetDataNodeByIndex(row)?.PassType.ToString(),
            _ => Realm.Tables.FieldObjectLokiSanctuary.GetDataNodeByIndex(row)?.LokiSanctuaryType.ToString(),
        };
        var settings = Realm.Tables.FieldObjectOccupiedBuilding.GetDataNode(one.Kind)?.OccupiedBuildingStateSettingList;
        return settings?.FirstOrDefault(setting => setting.SubType == subType);
    }
}
