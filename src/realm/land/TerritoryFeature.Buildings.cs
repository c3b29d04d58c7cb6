using System.Numerics;
using DataCenter;
using BuildingRow = DataCenter.AllianceBuilding.DataNode;

namespace Realm;

// A fort or a flag holds those cells of its square that were free. They only count while the alliance's land connects them to a fort or a
// conquered place.
public sealed partial class TerritoryFeature
{
    public float RadiusOf(BuildingRow row) =>
        PlaceFeature.RadiusOf(Realm.Tables, EFieldObjectType.AllianceBuilding, row.BuildingType.ToString());

    public static OccupationFlags SquareOf(BuildingRow row, Vector2 place) =>
        SquareAround(place, row.RefNodeBy_BuildingType()?.TerritorySize ?? 1);

    /// <summary>Gives the alliance a finished building, which is not on the map yet.</summary>
    public AllianceBuildingData Build(Alliance holder, BuildingRow row, Vector2 place) => Build(holder, row, place, TakenCells());

    /// <summary>
    /// Gives the buildings around a place the cells of their squares that have become free. Returns those that have grown.
    /// </summary>
    public List<AllianceBuildingData> Regrow(Vector2 place)
    {
        const float Reach = 8 * CellSize;
        var taken = TakenCells();
        var near = Holders.SelectMany(static holder => holder.Buildings).Where(one => Vector2.Distance(one.position, place) < Reach);
        return [.. near.Where(one => TakeFreeCells(one, taken))];
    }

    /// <summary>
    /// Returns the finished buildings whose land touches that of a fort or of a conquered place, directly or through one another.
    /// </summary>
    public HashSet<AllianceBuildingData> ConnectedOf(Alliance holder)
    {
        var land = Claims
            .Where(claim => claim.AllianceId == holder.Id && Map.Find(claim.ObjectId) is not AllianceBuildingData)
            .SelectMany(static claim => claim.Flags.GetIndexes())
            .ToHashSet();
        var open = holder.Buildings.FindAll(static one => one.constructState == EConstructState.Complete);
        HashSet<AllianceBuildingData> reached = [];
        while (open.Find(IsReached) is { } next)
        {
            open.Remove(next);
            reached.Add(next);
            land.UnionWith(next.occupationFlags.GetIndexes());
        }
        return reached;

        bool IsReached(AllianceBuildingData building) =>
            Realm.Tables.AllianceBuilding.GetDataNodeByIndex(building.templateId)?.RefNodeBy_BuildingType()?.TerritoryAlwaysActive == true
            || Touches(land, building.occupationFlags with { flags = -1 });
    }

    private static bool Touches(HashSet<TerritoryIndex> land, OccupationFlags square) =>
        square.GetIndexes().Exists(cell => land.Contains(cell) || Beside(cell).Any(land.Contains));

    // Gives a building the free cells of its square. Returns false if there are none.
    private static bool TakeFreeCells(AllianceBuildingData building, HashSet<TerritoryIndex> taken)
    {
        var square = building.occupationFlags;
        foreach (var cell in (square with { flags = -1 }).GetIndexes())
            if (taken.Add(cell))
                square.flags |= 1 << cell.x - square.baseIndex.x + (cell.y - square.baseIndex.y) * square.size;
        var hasGrown = square.flags != building.occupationFlags.flags;
        building.occupationFlags = square;
        return hasGrown;
    }

    private AllianceBuildingData Build(Alliance holder, BuildingRow row, Vector2 place, HashSet<TerritoryIndex> taken)
    {
        var building = new AllianceBuildingData
        {
            type = EFieldObjectType.AllianceBuilding,
            objectId = Realm.NextId().objectId,
            position = place,
            radius = RadiusOf(row),
            isExistsOwner = true,
            allianceId = holder.Id,
            allianceInitial = holder.Initial,
            symbol = holder.Symbol,
            templateId = row.TemplateId,
            hp = row.Hp,
            maxHp = row.Hp,
            state = ETerritoryState.Activate,
            constructState = EConstructState.Complete,
            buildingState = EAllianceBuildingState.Activate,
            buildingStateUpdatetime = Realm.Now.UtcDateTime,
            occupationFlags = SquareOf(row, place) with { flags = 0 },
        };
        TakeFreeCells(building, taken);
        holder.Buildings.Add(building);
        return building;
    }
}
