using System.Numerics;
using DataCenter;
using NetworkMessage;

namespace Realm;

/// <summary>The neighbours' alliances: each has a fort, and plants and loses flags by itself.</summary>
public sealed partial class TerritoryFeature
{
    private const int LeastFlags = 8,
        MostFlags = 20,
        MostMembers = 14;

    // Units from a fort within which its members live, and from a building within which no city stands.
    private const float MemberReach = 260,
        Room = 30;

    private static readonly TimeSpan PlantingTime = TimeSpan.FromMinutes(3),
        BuildingTime = TimeSpan.FromMinutes(2),
        BurningTime = TimeSpan.FromHours(1);

    // The first ones lie around the middle, where players begin; the others beside cracks of the outer areas.
    private static readonly (string Name, string Initial, int Colour, Vector2 Seat)[] Founders =
    [
        ("Kettle Guard", "KTL", 1, new(4310, 3950)),
        ("Honey Badgers", "HNY", 2, new(3470, 3760)),
        ("Lakeside League", "LAKE", 4, new(3250, 4250)),
        ("Plum Orchard", "PLUM", 5, new(4750, 3950)),
        ("Quiet Herons", "HRN", 6, new(3700, 3200)),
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
        if (Realm.Alliances.All.Count == 0)
            Found();
        foreach (var building in Holders.SelectMany(static holder => holder.Buildings))
            Put(building);
        // There is war at the first one's door.
        if (Holders is [{ Buildings: [_, var burning, ..] }, ..])
        {
            burning.buildingState = EAllianceBuildingState.Burning;
            burning.buildingStateUpdatetime = Realm.Now.UtcDateTime;
            burning.hp = burning.maxHp * 0.8;
            Realm.After(BurningTime / 4, () => Restore(burning));
        }
        Realm.Every(PlantingTime, Stir);
    }

    private void Found()
    {
        // Its own chance, so that the rest of the world does not depend on it.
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
            for (var flags = chance.Next(LeastFlags, MostFlags); flags > 0; flags--)
                Plant(holder, chance, taken);
        }
        if (Holders is [{ Buildings: [.., var site] }, { Buildings: [.., var cutOff] }, ..])
        {
            SetState(site, EConstructState.Construction, EAllianceBuildingState.Construct, ETerritoryState.Deactivate);
            SetState(cutOff, EConstructState.Complete, EAllianceBuildingState.Deactivate, ETerritoryState.Deactivate);
        }
    }

    // Half the time it is the alliance next to a player that acts.
    private void Stir()
    {
        if (Holders.Count == 0)
            return;
        var holder = Holders[Realm.Random.Next(Holders.Count)];
        if (Realm.Random.Next(2) == 0 && Realm.Players.FirstOrDefault(static player => player.IsOnline) is { } watcher)
            holder = Holders.MinBy(one => Vector2.Distance(one.Buildings[0].position, watcher.Part<Character>().Position))!;
        var newest = holder.Buildings[^1];
        var flags = holder.Buildings.Count - 1;
        if (newest.constructState == EConstructState.Construction)
            Restore(newest);
        if (flags >= MostFlags || flags > LeastFlags && Realm.Random.Next(3) == 0)
        {
            holder.Buildings.Remove(newest);
            Map.Remove(newest.objectId);
        }
        else if (Plant(holder, Realm.Random, TakenCells()) is { } site)
        {
            SetState(site, EConstructState.Construction, EAllianceBuildingState.Construct, ETerritoryState.Deactivate);
            Put(site);
            Map.Sight.Follow(site);
            Realm.After(BuildingTime, () => Restore(site));
        }
    }

    // A flag stands just outside the alliance's land, rather near to the fort than far from it.
    private AllianceBuildingData? Plant(Alliance holder, Random chance, HashSet<TerritoryIndex> taken)
    {
        var fort = holder.Buildings[0].position;
        var own = holder.Buildings.SelectMany(static building => building.occupationFlags.GetIndexes()).ToHashSet();
        var places = own.SelectMany(Beside)
            .SelectMany(Beside)
            .Distinct()
            .Where(cell => !own.Contains(cell) && !Beside(cell).Any(own.Contains))
            .Select(MiddleOf)
            .OrderBy(place => Vector2.Distance(place, fort) * (1 + chance.NextSingle()));
        return Build(holder, EAllianceBuildingType.AllianceFlag, places, taken);
    }

    /// <summary>Builds at the first of the places that is free; the building holds the cells of its square that nobody held.</summary>
    private AllianceBuildingData? Build(
        Alliance holder,
        EAllianceBuildingType type,
        IEnumerable<Vector2> places,
        HashSet<TerritoryIndex> taken
    )
    {
        if (Realm.Tables.AllianceBuilding.DataList.FirstOrDefault(one => one.BuildingType == type) is not { } row)
            return null;
        var cities = Realm
            .People.Neighbours.Select(static one => one.Position)
            .Concat(Realm.Players.Select(static one => one.Part<Character>().Position));
        var place = places.FirstOrDefault(one =>
            !taken.Contains(CellAt(one)) && !cities.Any(city => Vector2.Distance(city, one) < Room) && Realm.Ground.IsOpen(one, Room / 2)
        );
        if (place == default)
            return null;
        var whole = SquareAround(place, row.RefNodeBy_BuildingType()?.TerritorySize ?? 1);
        var square = whole with { flags = 0 };
        foreach (var cell in whole.GetIndexes())
            if (taken.Add(cell))
                square.flags |= 1 << cell.x - whole.baseIndex.x + (cell.y - whole.baseIndex.y) * whole.size;
        var building = new AllianceBuildingData
        {
            type = EFieldObjectType.AllianceBuilding,
            objectId = Realm.NextId().objectId,
            position = place,
            radius = type == EAllianceBuildingType.AllianceFort ? 12 : 6,
            isExistsOwner = true,
            allianceId = holder.Id,
            allianceInitial = holder.Initial,
            symbol = holder.Symbol,
            templateId = row.TemplateId,
            maxHp = row.Hp,
            occupationFlags = square,
            targetOnMe = [],
        };
        SetState(building, EConstructState.Complete, EAllianceBuildingState.Activate, ETerritoryState.Activate);
        holder.Buildings.Add(building);
        return building;
    }

    /// <summary>A site is finished, or a fire is out.</summary>
    private void Restore(AllianceBuildingData building)
    {
        SetState(building, EConstructState.Complete, EAllianceBuildingState.Activate, ETerritoryState.Activate);
        Map.Sight.Tell(
            new UpdateAllianceBuildingData
            {
                objectId = building.objectId,
                isExistsOwner = true,
                allianceId = building.allianceId,
                allianceInitial = building.allianceInitial,
                symbol = building.symbol,
                state = building.state,
                hp = building.hp,
                maxHp = building.maxHp,
                constructState = building.constructState,
                buildingState = building.buildingState,
                buildingStateUpdatetime = building.buildingStateUpdatetime,
            }
        );
    }

    private void SetState(AllianceBuildingData building, EConstructState construct, EAllianceBuildingState state, ETerritoryState land)
    {
        (building.constructState, building.buildingState, building.state) = (construct, state, land);
        building.buildingStateUpdatetime = Realm.Now.UtcDateTime;
        building.hp = construct == EConstructState.Complete ? building.maxHp : building.maxHp / 3;
    }

    private void Put(AllianceBuildingData building)
    {
        Map.ClearAround(building.position);
        Map.Put(building, building.objectId, building.position);
    }

    // The land of conquered buildings is taken from their spots, since they may come to the map later.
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
