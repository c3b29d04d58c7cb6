using System.Globalization;
using System.Numerics;
using System.Xml.Linq;
using DataCenter;
using DataCenter.FieldSpawnSpots;
using DataCenter.FieldStage;

namespace Realm;

/// <summary>
/// The layout of the world: rivers, roads, ridges, areas and fixed spots, read from the same files that the client draws. Without the
/// client's content the land is open and has no areas.
/// </summary>
public sealed class Ground
{
    /// <summary>Length of a side of the map, in map units.</summary>
    public const float WorldSize = MapMeasures.Side;

    // Half the side of the squares that stay free around fixed spots, in map units.
    private const float SanctuaryRoom = 250;
    private const float ConqueredRoom = 70;
    private const float SpotRoom = 16;

    private readonly List<RiverBed> _rivers,
        _roads,
        _ridges;
    private readonly List<(Outline Outline, AreaDataNode Row, int Stage)> _areas = [];
    private readonly StaticSpotGroupNode[] _spots;
    private readonly WayFinder _ways;

    public Ground(IDataTables tables, string dataFolder, int mapIndex)
    {
        var content = Path.Combine(dataFolder, "..");
        var maps = Load(Path.Combine(content, "settings", "FieldMapResource.xml"));
        BeginnerStage = (int?)maps?.Attribute("BeginnerStageNumber") ?? 1;
        var map = maps?.Element("Value")?.Elements("Item").FirstOrDefault(item => (int?)item.Attribute("key") == mapIndex);
        _rivers = ReadCourses(map, "Rivers");
        _roads = ReadCourses(map, "Roads");
        _ridges = ReadCourses(map, "Ridges");
        _spots = tables.FieldSpawnSpots.FieldMapInfoList.FirstOrDefault(one => one.Index == mapIndex)?.StaticSpotGroupList ?? [];
        foreach (var stage in tables.FieldStage.GetDataNode(mapIndex)?.StageDataList ?? [])
        foreach (var area in stage.AreaDataList)
            if (Load(Path.Combine(content, "templates", "field", "areas", area.AreaTemplate + ".xml")) is { } template)
                _areas.Add((new Outline(ReadPoints(template.Attribute("Corners")!)), area, stage.StageId));
        _ways = new WayFinder(_ridges, Spots(EFieldObjectType.Pass));
    }

    /// <summary>The stage into which the beginner's teleport leads.</summary>
    public int BeginnerStage { get; }

    /// <summary>
    /// Returns the fixed spots for one kind of object: passes, cracks, the sanctuary, memorials or alliances' resource fields.
    /// </summary>
    public IReadOnlyList<SpotDataNode> Spots(EFieldObjectType kind) =>
        _spots.FirstOrDefault(group => group.FieldObjectType == kind)?.SpotDataList ?? [];

    public static Vector2 PlaceOf(SpotDataNode spot) => new(spot.Position.X, spot.Position.Y);

    /// <summary>Whether the place is in the world; false for "NaN" too.</summary>
    public static bool IsInWorld(Vector2 place) => place.X is >= 0 and < WorldSize && place.Y is >= 0 and < WorldSize;

    /// <summary>Returns the area at a place; null outside all areas.</summary>
    public AreaDataNode? AreaAt(Vector2 place) => _areas.Find(area => area.Outline.Touches(place, 1)).Row;

    /// <summary>Returns the stage of the area at a place: 1 where players begin, 0 outside all areas.</summary>
    public int StageAt(Vector2 place) => _areas.Find(area => area.Outline.Touches(place, 1)).Stage;

    /// <summary>Whether a river or a ridge lies this near. No city and no alliance building can stand there.</summary>
    public bool IsBlocked(Vector2 place, float radius) => Floods(_rivers, place, radius) || Floods(_ridges, place, radius);

    /// <summary>Whether a road runs this near.</summary>
    public bool IsAtRoad(Vector2 place, float radius) => Floods(_roads, place, radius);

    /// <summary>
    /// Whether the realm may put something here of its own accord: off blocked ground, off the roads and away from the fixed spots.
    /// </summary>
    public bool IsOpen(Vector2 place, float radius) => !IsBlocked(place, radius) && !IsAtRoad(place, radius) && !IsNearSpot(place, radius);

    /// <summary>
    /// Returns the corners of a path around the mountains, with both ends; null when there is none. It only leads through passes whose spot
    /// `mayPass` allows, or through all if that is null.
    /// </summary>
    public List<Vector2>? FindWay(Vector2 from, Vector2 to, Func<SpotDataNode, bool>? mayPass = null) =>
        IsInWorld(from) && IsInWorld(to) ? _ways.Find(from, to, mayPass ?? (static _ => true)) : null;

    private bool IsNearSpot(Vector2 place, float radius)
    {
        foreach (var group in _spots)
        {
            var room = group.FieldObjectType switch
            {
                EFieldObjectType.LokiSanctuary => SanctuaryRoom,
                EFieldObjectType.Pass or EFieldObjectType.Crack => ConqueredRoom,
                _ => SpotRoom,
            };
            foreach (var spot in group.SpotDataList)
            {
                var away = Vector2.Abs(PlaceOf(spot) - place);
                if (MathF.Max(away.X, away.Y) < room + radius)
                    return true;
            }
        }
        return false;
    }

    private static bool Floods(List<RiverBed> beds, Vector2 place, float radius) => beds.Exists(bed => bed.Floods(place, radius));

    private static XElement? Load(string file) => File.Exists(file) ? XElement.Load(file) : null;

    private static List<RiverBed> ReadCourses(XElement? map, string kind)
    {
        var courses = map?.Elements("Value").Where(value => (string?)value.Attribute("of") == kind).Elements("Item") ?? [];
        return
        [
            .. courses.Select(static course => new RiverBed(ReadPoints(course.Attribute("Points")!), (float)course.Attribute("Width")!)),
        ];
    }

    private static List<Vector2> ReadPoints(XAttribute points) =>
        [.. points.Value.Split(',', StringSplitOptions.TrimEntries).Select(ReadPoint)];

    private static Vector2 ReadPoint(string text) =>
        text.Split(' ', StringSplitOptions.RemoveEmptyEntries) is [var x, var y]
            ? new Vector2(float.Parse(x, CultureInfo.InvariantCulture), float.Parse(y, CultureInfo.InvariantCulture))
            : throw new FormatException($"'{text}' is no place");
}
