using System.Numerics;

namespace Verdanth;

/// <summary>The parts of a map that are closed: nothing can be built on rivers and mountains, and mountains also stop troops.</summary>
public sealed class NavigationBlockArea(MapInfo map, SceneObject parent)
{
    // The sorting order of the red lines over rivers and mountains, where nothing can be built. The red lines lie above the drawings of
    // mountains, and below the lines of the player's own marches and the rings around selected objects.
    private const int MarkOrder = -21;

    private static readonly Color MarkColour = Color.Parse("#c9524a").WithAlpha(0.42f);
    private static readonly EFieldObjectType[] Buildings = [EFieldObjectType.City, EFieldObjectType.AllianceBuilding];
    private static readonly EFieldObjectType[] Everything = Enum.GetValues<EFieldObjectType>();

    private readonly List<NavigationBlockZone> _zones =
    [
        .. map.Rivers.Select(static river => new NavigationBlockZone(river, Buildings)),
        .. map.Ridges.Select(static ridge => new NavigationBlockZone(ridge, Everything)),
    ];
    private SceneObject? _marks;

    /// <summary>Whether an object of this kind and radius would touch a river or mountains on which it cannot stand.</summary>
    public bool Blocks(EFieldObjectType kind, Vector2 place, float radius) =>
        _zones.Exists(zone => zone.ContainsFieldObjectType(kind) && zone.Course.Bed.Floods(place, radius));

    /// <summary>Draws red lines over the rivers and mountains on which this kind of object cannot stand.</summary>
    public void ShowArea(EFieldObjectType fieldObjectType)
    {
        HideArea();
        _marks = new SceneObject("blocked", parent);
        foreach (var zone in _zones.Where(zone => zone.ContainsFieldObjectType(fieldObjectType)))
        {
            var line = new WorldLine
            {
                OfWorld = true,
                Width = zone.Course.Width,
                Color = MarkColour,
                SortingOrder = MarkOrder,
            };
            SceneObject.Detached("zone").Add(line);
            line.SetPoints(Array.ConvertAll(zone.Course.Bed.Points, static point => new Vector3(point, 0)));
            line.Owner.Place(_marks);
        }
    }

    public void HideArea()
    {
        _marks.OrNull()?.Destroy();
        _marks = null;
    }
}
