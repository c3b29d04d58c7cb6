using System.Numerics;
using DataCenter;

namespace Realm;

/// <summary>The computer-played neighbours' alliances: each has a fort, and plants and loses flags by itself.</summary>
public sealed partial class TerritoryFeature
{
    private const int LeastFlags = 8;
    private const int MostFlags = 20;
    private const int MostMembers = 14;

    // Map units from a new alliance's fort within which its members live.
    private const float MemberReach = 260;

    // Map units around a building within which no city stands.
    private const float CityClearance = 30;

    // Map units from a new alliance's fort within which it connects resource fields by chains of flags.
    private const float FieldReach = 300;

    private static readonly TimeSpan PlantingTime = TimeSpan.FromMinutes(3);
    private static readonly TimeSpan BuildingTime = TimeSpan.FromMinutes(2);
    private static readonly TimeSpan SlowBuildingTime = TimeSpan.FromMinutes(20);

    // The alliances around the map's middle, where players begin. `Outlanders` lie beside cracks of the outer areas.
    private static readonly (string Name, string Initial, int Colour, Vector2 Seat)[] Founders =
    [
        ("Kettle Guard", "KTL", 4, new(4310, 3950)),
        ("Honey Badgers", "HNY", 2, new(3470, 3760)),
        ("Lakeside League", "LAKE", 6, new(3250, 4250)),
        ("Plum Orchard", "PLUM", 5, new(4750, 3950)),
        ("Quiet Herons", "HRN", 10, new(3700, 3200)),
        ("Thorn and Rose", "ROSE", 7, new(4480, 3280)),
    ];

    private static readonly (string Name, string Initial, int Colour)[] Outlanders =
    [
        ("West Wind", "WIND", 4),
        ("Owls of the Wood", "OWL", 9),
        ("Sand Skippers", "SAND", 5),
        ("Elk Riders", "ELK", 1),
        ("Frost Foxes", "FOX", 7),
    ];

    private void SettleHolders()
    {
        var isNewWorld = Realm.Alliances.All.Count == 0;
        if (isNewWorld)
            Found();
        // In a new world, the monsters and gather points around the buildings are removed. On a saved map those have come later, so they
        // stay.
        foreach (var building in Holders.SelectMany(static holder => holder.Buildings))
            if (Map.IsRestored)
                Map.Put(building, building.objectId, building.position);
            else
                Put(building);
        if (isNewWorld)
            Unsettle();
        Realm.Every(PlantingTime, Stir);
    }

    private void Found()
    {
        // A random source of its own, so that the rest of the world doesn't depend on it.
        var chance = new Random(Realm.Options.Seed);
        var outer = Outlanders.Zip(Map.Outposts, static (one, seat) => (one.Name, one.Initial, one.Colour, seat));
        var taken = TakenCells();
        foreach (var (name, initial, colour, seat) in Founders.Concat(outer))
        {
            var holder = new Alliance
            {
                Id = Realm.NextId().objectId,
                Name = name,
                Initial = initial,
                Symbol = new()
                {
                    mainIcon = 1 + Holders.Count % 6,
                    mainColorTId = colour,
                    subIcon = 1,
                    subColorTId = 10,
                },
            };
            var near = Realm.People.Neighbours.Where(one =>
                Vector2.Distance(one.Position, seat) < MemberReach && HolderOf(one.CharacterId) is null
            );
            var members = near.OrderByDescending(static one => one.Power).Take(MostMembers).Select(static one => one.CharacterId).ToList();
            var places = Around(seat, 4).OrderBy(place => Vector2.Distance(place, seat));
            if (members.Count == 0 || Build(holder, EAllianceBuildingType.AllianceFort, places, taken) is null)
                continue;
            Realm.Alliances.Found(holder, members);
            // Open alliances are offered to newcomers, for whom those outside the map's middle are too far away.
            if (Outlanders.Any(one => one.Name == name))
                holder.JoinType = EAllianceJoinType.Approval;
            var flags = chance.Next(LeastFlags, MostFlags);
            foreach (var field in FieldsNear(seat))
                Annex(holder, field, taken);
            for (var missing = Math.Max(2, flags + 1 - holder.Buildings.Count); missing > 0; missing--)
                Plant(holder, chance, taken);
        }
    }

    // Gives a new world a burning building, a building site and a flag that is cut off.
    private void Unsettle()
    {
        if (Holders is not [{ Buildings: [_, var burning, .., var site] } first, { Buildings: [.., var cutOff] }, ..])
            return;
        (burning.buildingState, burning.hp) = (EAllianceBuildingState.Burning, burning.maxHp * 0.8);
        (cutOff.buildingState, cutOff.state) = (EAllianceBuildingState.Deactivate, ETerritoryState.Deactivate);
        BeginSite(first, site, SlowBuildingTime);
    }

    // Lets an alliance that a computer-played neighbour leads plant or lose a flag. During an event for building, the alliances of players
    // who are online come first, so that there is always a flag to build. Else it is half the time the alliance nearest to a player.
    private void Stir()
    {
        var holders = Holders.Where(one => Realm.People.NeighbourOf(one.LeaderId) is not null).ToList();
        if (holders.Count == 0)
            return;
        if (IsBuildingEvent)
            foreach (var own in holders.Where(one => Realm.Alliances.PlayersOf(one).Exists(static player => player.IsOnline)))
                if (Stir(own))
                    return;
        var holder = holders[Realm.Random.Next(holders.Count)];
        if (Realm.Random.Next(2) == 0 && Realm.Watcher is { } watcher)
            holder = holders.MinBy(one => Vector2.Distance(one.Buildings[0].position, watcher.Part<Character>().Position))!;
        Stir(holder);
    }

    private bool IsBuildingEvent => Realm.Timetable.Running(EScheduleContentsType.EventAllianceRankingFlag).Any();

    // Lets an alliance plant or lose a flag, and returns whether it has begun a new one. An alliance with players loses none, except during
    // an event for building. Then it gets a new flag to build whenever the last one is finished. If it has enough flags, the new one
    // replaces the last one, unless a player planted that.
    private bool Stir(Alliance holder)
    {
        var newest = holder.Buildings[^1];
        var flags = holder.Buildings.Count - 1;
        var hasPlayers = Realm.Alliances.PlayersOf(holder).Count > 0;
        var needsSite = hasPlayers && IsBuildingEvent;
        var losesOne = flags >= MostFlags || !needsSite && flags > LeastFlags && Realm.Random.Next(3) == 0;
        if (
            newest.constructState is EConstructState.Construction or EConstructState.ConstructionPending
            || Map.MustStay(newest)
            || hasPlayers && losesOne && !needsSite
        )
            return false;
        if (losesOne && (!hasPlayers || newest.objectId == holder.NeighboursFlag))
            Realm.Feature<HoldingFeature>().Remove(holder, newest);
        if (losesOne && !needsSite || Plant(holder, Realm.Random, TakenCells()) is not { } site)
            return false;
        holder.NeighboursFlag = site.objectId;
        BeginSite(holder, site, hasPlayers ? SlowBuildingTime : BuildingTime);
        return true;
    }

    // Begins a building site. Without the help of any troop or research it takes this time.
    private void BeginSite(Alliance holder, AllianceBuildingData site, TimeSpan time)
    {
        var holdings = Realm.Feature<HoldingFeature>();
        holdings.BeginSite(holder, site, new Site { Masons = holdings.RowOf(site).BuildTimeCost / time.TotalSeconds });
    }

    // Plants a flag just outside the alliance's land, rather near to the fort than far from it.
    private AllianceBuildingData? Plant(Alliance holder, Random chance, HashSet<TerritoryIndex> taken)
    {
        var fort = holder.Buildings[0].position;
        var places = Frontier(holder).OrderBy(place => Vector2.Distance(place, fort) * (1 + chance.NextSingle()));
        return Build(holder, EAllianceBuildingType.AllianceFlag, places, taken);
    }

    private static HashSet<TerritoryIndex> CellsOf(Alliance holder) =>
        [.. holder.Buildings.SelectMany(static building => building.occupationFlags.GetIndexes())];

    // Returns the places where a flag's square just touches the alliance's land.
    private static IEnumerable<Vector2> Frontier(Alliance holder)
    {
        var own = CellsOf(holder);
        return own.SelectMany(Beside)
            .SelectMany(Beside)
            .Distinct()
            .Where(cell => !own.Contains(cell) && !Beside(cell).Any(own.Contains))
            .Select(MiddleOf);
    }

    // Returns the resource fields nearest to a fort, at most two. Those of redstone are left out, since they give an alliance no bonus.
    private IEnumerable<Vector2> FieldsNear(Vector2 seat) =>
        Realm
            .Ground.Spots(EFieldObjectType.AllianceResourceObject)
            .Where(spot =>
                Realm.Tables.FieldObjectAllianceResourceObject.GetDataNodeByIndex(spot.SpawnId) is { } row
                && TerritoryRules.GetBonusCurrency(row) is not null
            )
            .Select(Ground.PlaceOf)
            .Where(place => Vector2.Distance(place, seat) < FieldReach)
            .OrderBy(place => Vector2.Distance(place, seat))
            .Take(2);

    // Plants a line of flags to a field, the last one right beside it.
    private void Annex(Alliance holder, Vector2 field, HashSet<TerritoryIndex> taken)
    {
        var flag = Realm.Tables.AllianceBuilding.DataList.First(static row => row.BuildingType == EAllianceBuildingType.AllianceFlag);
        for (var planted = 0; planted < LeastFlags && !taken.Contains(CellAt(field)); planted++)
        {
            var own = CellsOf(holder);
            var last = Around(field, 1)
                .FirstOrDefault(place =>
                    CellAt(place) != CellAt(field)
                    && !Realm.Ground.IsBlocked(place, CityClearance / 2)
                    && Touches(own, SquareOf(flag, place))
                );
            if (last != default)
                Build(holder, flag, last, taken);
            else
                Build(holder, flag.BuildingType, Frontier(holder).OrderBy(place => Vector2.Distance(place, field)), taken);
        }
    }

    // Builds at the first of the places that is free.
    private AllianceBuildingData? Build(
        Alliance holder,
        EAllianceBuildingType type,
        IEnumerable<Vector2> places,
        HashSet<TerritoryIndex> taken
    )
    {
        if (Realm.Tables.AllianceBuilding.DataList.FirstOrDefault(one => one.BuildingType == type) is not { } row)
            return null;
        var place = places.FirstOrDefault(one =>
            !taken.Contains(CellAt(one)) && !Map.IsBesideCity(one, CityClearance) && Realm.Ground.IsOpen(one, CityClearance / 2)
        );
        return place == default ? null : Build(holder, row, place, taken);
    }

    private void Put(AllianceBuildingData building)
    {
        Map.ClearAround(building.position);
        Map.Put(building, building.objectId, building.position);
    }

    // Returns all cells that are taken. The land of buildings that can be conquered follows from their spots, since they may come to the
    // map later.
    private HashSet<TerritoryIndex> TakenCells()
    {
        var conquered = Realm.Tables.FieldObjectOccupiedBuilding.DataList.SelectMany(row =>
            Realm.Ground.Spots(row.Type).Select(spot => SquareAround(Ground.PlaceOf(spot), row.TerritorySize))
        );
        return [.. Claims.Select(static claim => claim.Flags).Concat(conquered).SelectMany(static square => square.GetIndexes())];
    }

    private static IEnumerable<Vector2> Around(Vector2 place, int cells) =>
        SquareAround(place, 2 * cells + 1).GetIndexes().Select(MiddleOf);

    private static Vector2 MiddleOf(TerritoryIndex cell) => new Vector2(cell.x + 0.5f, cell.y + 0.5f) * CellSize;
}
