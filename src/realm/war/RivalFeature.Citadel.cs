using System.Numerics;
using NetworkMessage;

namespace Realm;

/// <summary>
/// The war of kingdoms, while a player is there: all is about the citadel. Rivals storm it in small numbers until it has been taken for the
/// first time, and fall upon the player's troops before it. Whoever holds it has to hold it against more and more of them.
/// </summary>
internal sealed partial class RivalFeature
{
    private static readonly TimeSpan WarTurnTime = TimeSpan.FromMinutes(1);
    private static readonly TimeSpan WatchTime = TimeSpan.FromSeconds(3);

    private static readonly Move[] Siege = [Move.Storm, Move.AllyRally, Move.None, Move.Storm, Move.None, Move.Support];
    private static readonly Move[] Defence =
    [
        Move.Reinforce,
        Move.Storm,
        Move.None,
        Move.Storm,
        Move.RallyOnCitadel,
        Move.Reinforce,
        Move.None,
        Move.Storm,
        Move.None,
    ];

    // Of the soldiers in the citadel, so many come: a handful before its first fall, then more with each wave.
    private const double Skirmishers = 0.25;
    private const double FirstWave = 0.5;
    private const double MoreEachWave = 0.1;
    private const double LastWave = 1.1;

    // An empty citadel is taken by the first who come.
    private const long FewestStormers = 20_000;

    // Of a troop that has come so near to the citadel, so many fall upon it.
    private const double Interceptors = 0.3;
    private const float InterceptReach = 160;

    private readonly HashSet<long> _intercepted = [];
    private int _wave;

    private LokiSanctuaryObjectData? Citadel => Map.Objects.OfType<LokiSanctuaryObjectData>().FirstOrDefault();

    private bool IsAtWar(CityData home) => Season.IsWar && Season.IsOnBattlefield(home);

    private bool HoldsCitadel(CityData home) => home.allianceId != 0 && Citadel?.allianceId == home.allianceId;

    // In the war, while others hold it and it is open.
    private FieldObjectData? CitadelFor(CityData home) =>
        Season.IsOnBattlefield(home) && Citadel is { } citadel && !HoldsCitadel(home) && IsOpen(citadel) ? citadel : null;

    private static bool IsOpen(LokiSanctuaryObjectData citadel) =>
        citadel.buildingState is EOccupiedBuildingState.FirstOpened or EOccupiedBuildingState.Opened;

    private IEnumerable<CityData> CitiesAtWar => Realm.Players.Where(static player => player.IsOnline).Select(Map.CityOf).Where(IsAtWar);

    // One turn for each alliance, however many of its players are there.
    private void TakeWarTurn()
    {
        foreach (var home in CitiesAtWar.DistinctBy(static home => home.allianceId).ToList())
            Make(TurnOf(HoldsCitadel(home) ? Defence : Siege, WarTurnTime), home);
    }

    private bool Storm(List<CityData> warlords, CityData home)
    {
        if (Citadel is not { } citadel || !IsOpen(citadel))
            return false;
        // They come from all sides in turn.
        var others = warlords.FindAll(city => city.allianceId != citadel.allianceId);
        if (
            others.Count == 0
            || Map.Marches.MakeForNeighbour(others[_wave % others.Count], citadel.position, MostRaiders()) is not { } march
        )
            return false;
        _wave = HoldsCitadel(home) ? _wave + 1 : 0;
        march.IsOneOff = march.IsRaid = true;
        Map.Marches.Go(march, citadel.position, citadel.objectId);
        return true;
    }

    private long MostRaiders()
    {
        var within = Realm.Feature<StationFeature>().At(Citadel!.objectId).Sum(static stay => stay.March.Troop.battleData.curSoldierAmount);
        within += Realm.Feature<SiegeFeature>().WatchOf(Citadel).Sum(static group => group.amount);
        if (Citadel.allianceId == 0)
            return (long)(Skirmishers * within);
        return Math.Max(FewestStormers, (long)(Math.Min(LastWave, FirstWave + MoreEachWave * _wave) * within));
    }

    private bool Reinforce(List<CityData> allies)
    {
        var stations = Realm.Feature<StationFeature>();
        var helper = allies.Find(city => !stations.HasTroopFor(Citadel!, city.characterId));
        if (helper is null || Map.Marches.MakeForNeighbour(helper, Citadel!.position) is not { } march)
            return false;
        march.IsOneOff = true;
        Map.Marches.Go(march, Citadel.position, Citadel.objectId);
        return true;
    }

    // Nobody marches on the citadel alone: each troop of a player's is met once, by a ruler of another kingdom.
    private void Intercept()
    {
        if (Citadel is not { } citadel)
            return;
        _intercepted.RemoveWhere(id => Map.Marches.Find(id) is null);
        foreach (var home in CitiesAtWar.Where(home => !HoldsCitadel(home)).ToList())
        foreach (var march in Map.Marches.All.Where(march => march.Owner is not null && march.Home == home).ToList())
            if (IsBefore(citadel, march) && _intercepted.Add(march.Troop.objectId))
                FallUpon(march, citadel);
    }

    private bool IsBefore(LokiSanctuaryObjectData citadel, March march) =>
        march.Move.targetObjectId == citadel.objectId
        && march.Troop.stayAt == 0
        && Distance(Map.Marches.Present(march.Troop), citadel) < InterceptReach;

    private void FallUpon(March victim, LokiSanctuaryObjectData citadel)
    {
        var most = (long)(Interceptors * victim.Troop.battleData.curSoldierAmount);
        var rival = Map
            .Objects.OfType<CityData>()
            .Where(city => IsFree(city) && Season.IsOnBattlefield(city) && city.allianceId != victim.Troop.allianceId)
            .MinBy(city => Distance(city, citadel));
        if (rival is null || Map.Marches.MakeForNeighbour(rival, citadel.position, most) is not { } march)
            return;
        march.IsOneOff = march.IsRaid = true;
        Map.Marches.Go(march, victim.Troop.position, victim.Troop.objectId);
    }
}
