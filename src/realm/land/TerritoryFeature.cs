using System.Numerics;
using DataCenter;

namespace Realm;

/// <summary>Knows which alliance holds which cell of the world. Each object that holds land has its square in its own record.</summary>
public sealed partial class TerritoryFeature : Feature
{
    /// <summary>The length of a cell's side, in map units.</summary>
    public const float CellSize = MapMeasures.TerritoryCellSide;

    /// <summary>A building's land. `AllianceId` is 0 while no alliance holds the building.</summary>
    public readonly record struct Claim(
        long ObjectId,
        long AllianceId,
        AllianceSymbol? Symbol,
        ETerritoryState State,
        OccupationFlags Flags
    );

    /// <summary>The alliances that have land.</summary>
    public IReadOnlyList<Alliance> Holders => [.. Realm.Alliances.All.Where(static one => one.Buildings.Count > 0)];

    public IEnumerable<Claim> Claims => Map.Objects.Select(ClaimOf).OfType<Claim>();

    private MapFeature Map => Realm.Feature<MapFeature>();

    protected override void Begin()
    {
        On<CS_TERRITORY_FILTER_VIEW_REQUEST>((player, _) => player.Send(DescribeAll()));
        SettleHolders();
    }

    public Alliance? HolderOf(long characterId) => Realm.Alliances.Of(characterId);

    /// <summary>
    /// Returns the land that a place belongs to, even while no alliance holds it; null if the place is no building's land.
    /// </summary>
    public Claim? HolderAt(Vector2 place)
    {
        var cell = CellAt(place);
        return Claims.Where(claim => claim.Flags.GetIndexes().Contains(cell)).Cast<Claim?>().FirstOrDefault();
    }

    /// <summary>Whether active land of the alliance lies in the square, or beside one of its cells.</summary>
    public bool Borders(long allianceId, OccupationFlags square)
    {
        var own = Claims
            .Where(claim => claim.AllianceId == allianceId && claim.State == ETerritoryState.Activate)
            .SelectMany(static claim => claim.Flags.GetIndexes())
            .ToHashSet();
        return allianceId != 0 && Touches(own, square);
    }

    public static TerritoryIndex CellAt(Vector2 place) => new((int)(place.X / CellSize), (int)(place.Y / CellSize));

    /// <summary>Returns all cells of a square around a place.</summary>
    public static OccupationFlags SquareAround(Vector2 place, int size)
    {
        var centre = CellAt(place);
        return new()
        {
            baseIndex = new(centre.x - size / 2, centre.y - size / 2),
            size = (byte)size,
            flags = -1,
        };
    }

    private static TerritoryIndex[] Beside(TerritoryIndex cell) =>
        [new(cell.x - 1, cell.y), new(cell.x + 1, cell.y), new(cell.x, cell.y - 1), new(cell.x, cell.y + 1)];

    private static Claim? ClaimOf(FieldObjectData one) =>
        one switch
        {
            AllianceBuildingData building => new(
                one.objectId,
                building.allianceId,
                building.symbol,
                building.state,
                building.occupationFlags
            ),
            CrackObjectData crack => new(one.objectId, crack.allianceId, crack.symbol, crack.territoryState, crack.occupationFlags),
            PassObjectData pass => new(one.objectId, pass.allianceId, pass.symbol, pass.territoryState, pass.occupationFlags),
            LokiSanctuaryObjectData holy => new(one.objectId, holy.allianceId, holy.symbol, holy.territoryState, holy.occupationFlags),
            _ => null,
        };

    private SC_TERRITORY_FILTER_VIEW_REQUEST DescribeAll()
    {
        var reply = new SC_TERRITORY_FILTER_VIEW_REQUEST();
        foreach (var land in Claims.Where(static claim => claim.AllianceId != 0).GroupBy(static claim => claim.AllianceId))
        {
            var squares = land.Select(static claim => new TerritoryFilterViewData
            {
                objectId = claim.ObjectId,
                state = claim.State,
                occupationFlags = claim.Flags,
            });
            reply.viewTerritories.Add(
                new()
                {
                    serverId = Realm.WorldId,
                    allianceId = land.Key,
                    color = land.First().Symbol?.mainColorTId ?? 0,
                    territories = [.. squares],
                }
            );
        }
        return reply;
    }
}
