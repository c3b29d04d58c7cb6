using System.Numerics;

namespace Realm;

/// <summary>
/// What computer-played neighbours do by themselves for and against a player: allies call rallies and send support, rivals scout, attack
/// and call rallies.
/// </summary>
internal sealed partial class RivalFeature : Feature
{
    // Computer-played neighbours leave a player alone until the player's temple has this level. The temples of rivals who attack are at
    // most as many levels higher or lower than the player's.
    private const int WarTemple = Marches.WarTemple;

    // Rivals come from at least this many map units away, so that the player has time to see the warning.
    private const float LeastDistance = 300;

    // The most soldiers of a computer-played neighbours' rally.
    private const long RallyCapacity = 200_000;

    // The soldiers of an attack for each defender of the player's city. They are fewer than the defenders, but enough to matter.
    private const double RaidersPerDefender = 0.7;
    private const long FewestRaiders = 500;

    // Attackers, and allies who need help, are the weakest among this many of the nearest cities, so that the player can strike back or
    // help.
    private const int CityChoice = 10;

    // Allies call a rally against the weakest among this many of the nearest nests that they can beat.
    private const int NestChoice = 4;

    // A computer-played neighbour sends at least one in this many of its soldiers.
    private const int SoldiersPerRaider = 5;

    private const ERallyUnitRecommendFlag Wanted =
        ERallyUnitRecommendFlag.Infantry | ERallyUnitRecommendFlag.Cavalry | ERallyUnitRecommendFlag.Archery;

    private static readonly TimeSpan TurnTime = TimeSpan.FromMinutes(3);
    private static readonly TimeSpan GatheringTime = TimeSpan.FromMinutes(5);

    // What computer-played neighbours do for or against a player who is online: one move each turn, over and over. The moves take some
    // minutes more than an hour, so that a player who always plays at the same time of the day meets all of them.
    private static readonly Move[] Round =
    [
        Move.AllyRally,
        Move.Scout,
        Move.Support,
        Move.Attack,
        Move.AllyRally,
        Move.RallyOnAlly,
        Move.None,
        Move.AllyRally,
        Move.None,
        Move.None,
        Move.AllyRally,
        Move.None,
        Move.Support,
        Move.None,
        Move.AllyRally,
        Move.RallyOnAlly,
        Move.None,
        Move.AllyRally,
        Move.None,
        Move.None,
        Move.None,
    ];

    private enum Move
    {
        None,
        Scout,
        Attack,
        Support,
        AllyRally,
        RallyOnAlly,
        RallyOnMe,

        /// <summary>A rival attacks the citadel, whoever holds it.</summary>
        Storm,

        /// <summary>Rivals call a rally to take the citadel from the player's alliance.</summary>
        RallyOnCitadel,

        /// <summary>An ally's troop goes to stay in the citadel, which the alliance holds.</summary>
        Reinforce,

        /// <summary>A computer-played neighbour whose city the player has beaten strikes back.</summary>
        Revenge,
    }

    private MapFeature Map => Realm.Feature<MapFeature>();
    private SeasonFeature Season => Realm.Feature<SeasonFeature>();
    private RallyFeature Rallies => Realm.Feature<RallyFeature>();
    private BattleFeature Battles => Realm.Feature<BattleFeature>();

    protected override void Begin()
    {
        Command(
            "NeighbourWar",
            (Player player, Move move) =>
            {
                if (!Make(move, Map.CityOf(player)))
                    throw new CommandRefused("No neighbour can do that now.");
            }
        );
        Battles.Ended += Remember;
        if (!Realm.Options.HasWars)
            return;
        Realm.Every(TurnTime, TakeTurn);
        Realm.Every(WarTurnTime, TakeWarTurn);
        Realm.Every(WatchTime, Intercept);
    }

    private void TakeTurn()
    {
        var turn = TurnOf(Round, TurnTime);
        foreach (
            var home in Realm
                .Players.Where(static player => player.IsOnline)
                .Select(Map.CityOf)
                .Where(home => home.templeLevel >= WarTemple && !IsAtWar(home))
        )
            if (!Make(Move.Revenge, home))
                Make(turn, home);
    }

    // Depends on the world's clock only, so that the moves go on in order after a restart.
    private Move TurnOf(Move[] round, TimeSpan time) => round[Realm.Now.Ticks / time.Ticks % round.Length];

    // Makes computer-played neighbours do a move, such as an attack, for or against the player's city. Returns false when none of them can.
    private bool Make(Move move, CityData home)
    {
        var near = Map
            .Objects.OfType<CityData>()
            .Where(city => IsFree(city) && Season.ShareGround(city, home))
            .OrderBy(city => Distance(city, home))
            .ToList();
        var allies = near.FindAll(city => home.allianceId != 0 && city.allianceId == home.allianceId);
        var player = Realm.People.PlayerOf(home.characterId);
        var rivals = near.Except(allies)
            .Where(city => Distance(city, home) > LeastDistance && Math.Abs(city.templeLevel - home.templeLevel) <= WarTemple)
            .Where(city => !HasPeace(player, city.characterId))
            .ToList();
        var warlord = rivals.Find(static city => city.allianceId != 0);
        return move switch
        {
            Move.Scout => !home.usingPeaceShield && Spy(rivals.FirstOrDefault(), home),
            Move.Attack => !home.usingPeaceShield
                && Send(WeakestOf(rivals.Where(city => city.templeLevel >= home.templeLevel - 2)), home, isRaid: true),
            Move.Support => Send(allies.Find(city => Distance(city, home) > LeastDistance) ?? allies.LastOrDefault(), home, isRaid: false),
            Move.AllyRally => CitadelFor(home) is { } citadel ? Call(allies.FirstOrDefault(), citadel) : CallOnNest(allies, home),
            Move.Storm => Storm(rivals.FindAll(static city => city.allianceId != 0), home),
            Move.RallyOnCitadel => HoldsCitadel(home) && IsOpen(Citadel!) && Call(warlord, Citadel, MostRaiders()),
            Move.Reinforce => HoldsCitadel(home) && Reinforce(allies),
            Move.Revenge => !home.usingPeaceShield && Avenge(home),
            Move.RallyOnAlly => CallOnFriend(warlord, WeakestOf(allies)),
            Move.RallyOnMe => !home.usingPeaceShield && Call(warlord, home),
            _ => true,
        };
    }

    private bool IsFree(CityData city) =>
        !city.usingPeaceShield && Realm.People.PlayerOf(city.characterId) is null && Rallies.All.All(rally => rally.Leader.Home != city);

    // Lets an ally call a rally against a nest, but not the nearest one, which is left to the player. The leader is the nearest ally who
    // can beat it, and brings no more soldiers than the nest has, so that other troops matter.
    private bool CallOnNest(List<CityData> allies, CityData home)
    {
        var raiders = allies.ToDictionary(static ally => ally, ally => SoldiersOf(ally) / SoldiersPerRaider);
        var strongest = raiders.Values.DefaultIfEmpty().Max();
        var nest = Map
            .Objects.OfType<MonsterNestData>()
            .OrderBy(nest => Distance(nest, home))
            .Skip(1)
            .Where(nest => !Rallies.IsTarget(nest, home.allianceId) && Battles.SoldiersOf(nest) <= strongest)
            .Take(NestChoice)
            .MinBy(static nest => nest.levelTemplateId);
        if (nest is null)
            return false;
        var enemies = Battles.SoldiersOf(nest);
        return Call(allies.Find(ally => raiders[ally] >= enemies), nest, most: enemies);
    }

    // Lets a rival call a rally against an ally's city. It has room for as many soldiers as the city and its guests can withstand, so that
    // a player's help decides.
    private bool CallOnFriend(CityData? warlord, CityData? friend)
    {
        if (friend is null)
            return false;
        var most = SoldiersOf(friend) + Realm.Feature<StationFeature>().FreeRoomOf(friend);
        return Call(warlord, friend, most, most / 2);
    }

    private static CityData? WeakestOf(IEnumerable<CityData> near) => near.Take(CityChoice).MinBy(static city => city.templeLevel);

    private long SoldiersOf(CityData city) => Battles.DefendersOf(city.characterId).Soldiers.Sum(static group => group.amount);

    private bool Spy(CityData? rival, CityData home)
    {
        if (rival is not null)
            Realm.Feature<ScoutFeature>().Spy(rival, home);
        return rival is not null;
    }

    private bool Send(CityData? from, CityData home, bool isRaid)
    {
        var most = isRaid
            ? Math.Max(FewestRaiders, (long)(RaidersPerDefender * SoldiersOf(home)))
            : Realm.Feature<StationFeature>().FreeRoomOf(home) / 2;
        if (from is null || most <= 0 || Map.Marches.MakeForNeighbour(from, home.position, most) is not { } march)
            return false;
        march.IsOneOff = true;
        march.IsRaid = isRaid;
        Map.Marches.Go(march, home.position, home.objectId);
        return true;
    }

    private bool Call(CityData? leader, FieldObjectData? target, long capacity = RallyCapacity, long most = long.MaxValue)
    {
        if (leader is null || target is null || Rallies.IsTarget(target, leader.allianceId))
            return false;
        if (Map.Marches.MakeForNeighbour(leader, leader.position, most) is not { } march)
            return false;
        march.IsOneOff = true;
        Rallies.Found(march, target, GatheringTime, Wanted, capacity);
        return true;
    }

    private static float Distance(FieldObjectData one, FieldObjectData other) => Vector2.Distance(one.position, other.position);
}
