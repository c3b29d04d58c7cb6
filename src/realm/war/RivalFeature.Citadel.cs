using System.Numerics;

namespace Realm;

/// <summary>
/// What computer-played neighbours do in the war of kingdoms while a player is on the battlefield. Rivals attack the citadel, with few
/// soldiers until an alliance has taken it, and intercept the player's troops near it. While the player's alliance holds it, the attacks
/// grow stronger.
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

    // The soldiers of an attack on the citadel, for each one inside. Before the citadel is taken for the first time they are few; after
    // that, each wave against the player's alliance has more.
    private const double FirstAttackShare = 0.25;
    private const double FirstWaveShare = 0.5;
    private const double ShareAddedEachWave = 0.1;
    private const double MostWaveShare = 1.1;

    // The fewest soldiers of an attack on the citadel while an alliance holds it.
    private const long FewestAttackers = 20_000;

    // The soldiers that intercept a player's troop near the citadel, as a fraction of that troop's.
    private const double InterceptorShare = 0.3;

    // Map units from the citadel within which troops are intercepted.
    private const float InterceptReach = 160;

    private readonly HashSet<long> _intercepted = [];
    private int _wave;

    private LokiSanctuaryObjectData? Citadel => Map.Objects.OfType<LokiSanctuaryObjectData>().FirstOrDefault();

    private bool IsAtWar(CityData home) => Season.IsWar && Season.IsOnBattlefield(home);

    private bool HoldsCitadel(CityData home) => home.allianceId != 0 && Citadel?.allianceId == home.allianceId;

    // Returns the citadel when the city's alliance can attack it in the war now; null otherwise.
    private FieldObjectData? CitadelFor(CityData home) =>
        Season.IsOnBattlefield(home) && Citadel is { } citadel && !HoldsCitadel(home) && IsOpen(citadel) ? citadel : null;

    private static bool IsOpen(LokiSanctuaryObjectData citadel) =>
        citadel.buildingState is EOccupiedBuildingState.FirstOpened or EOccupiedBuildingState.Opened;

    private IEnumerable<CityData> CitiesAtWar => Realm.Players.Where(static player => player.IsOnline).Select(Map.CityOf).Where(IsAtWar);

    // Makes computer-played neighbours take revenge on players on the battlefield, and act once for or against each of their alliances.
    private void TakeWarTurn()
    {
        var homes = CitiesAtWar.ToList();
        foreach (var home in homes)
            Make(Move.Revenge, home);
        foreach (var home in homes.DistinctBy(static home => home.allianceId))
            Make(TurnOf(HoldsCitadel(home) ? Defence : Siege, WarTurnTime), home);
    }

    private bool Storm(List<CityData> warlords, CityData home)
    {
        if (Citadel is not { } citadel || !IsOpen(citadel))
            return false;
        // While the player's alliance holds the citadel, the attackers take turns, so that they come from different sides.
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
            return (long)(FirstAttackShare * within);
        return Math.Max(FewestAttackers, (long)(Math.Min(MostWaveShare, FirstWaveShare + ShareAddedEachWave * _wave) * within));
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

    // Lets the rival who lives nearest to the citadel intercept each player's troop that marches there, once per troop.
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
        var most = (long)(InterceptorShare * victim.Troop.battleData.curSoldierAmount);
        var rival = Map
            .Objects.OfType<CityData>()
            .Where(city => IsFree(city) && Season.IsOnBattlefield(city) && city.allianceId != victim.Troop.allianceId)
            .Where(city => !HasPeace(victim.Owner, city.characterId))
            .MinBy(city => Distance(city, citadel));
        if (rival is null || Map.Marches.MakeForNeighbour(rival, citadel.position, most) is not { } march)
            return;
        march.IsOneOff = march.IsRaid = true;
        Map.Marches.Go(march, victim.Troop.position, victim.Troop.objectId);
    }
}
