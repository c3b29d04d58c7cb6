/*
 * Loads the rivers and roads of one map in the constructor, as a `RiverBed` each, which `Cross`
 * then tests one by one.
 */
using System.Globalization;
using System.Numerics;
using System.Xml.Linq;
using DataCenter;

namespace Realm;

/// <summary>
/// The rivers and roads of the client's map, so that nothing stands on them. Without the client's content there are none.
/// </summary>
internal sealed class Courses
{
    private readonly List<RiverBed> _beds = [];

    public Courses(string dataFolder, int mapIndex)
    {
        var file = Path.Combine(dataFolder, "..", "settings", "FieldMapResource.xml");
        // The list stays empty here, so `Cross` is false everywhere.
        if (!File.Exists(file))
            return;
        var map = XDocument
            .Load(file)
            .Descendants("Item")
            .FirstOrDefault(item => (string?)item.Attribute("key") == mapIndex.ToString(CultureInfo.InvariantCulture));
        // A map that the file doesn't list gives null, which the empty list at the end replaces.
        foreach (
            var course in map?.Elements("Value")
                .Where(static value => (string?)value.Attribute("of") is "Rivers" or "Roads")
                .Elements("Item")
                ?? []
        )
            _beds.Add(
                new RiverBed(
                    [.. course.Attribute("Points")!.Value.Split(',', StringSplitOptions.TrimEntries).Select(ReadPoint)],
                    (float)course.Attribute("Width")!
                )
            );
    }

    public bool Cross(Vector2 place, float radius) => _beds.Exists(bed => bed.Floods(place, radius));

    /// <summary>
    /// Commas part the points and spaces their coordinates: "1.5 2, 3 4" gives (1.5, 2) and (3, 4).
    /// A trailing comma leaves an empty text, which throws. The invariant culture keeps the dot a
    /// decimal point on every machine.
    /// </summary>
    private static Vector2 ReadPoint(string text) =>
        text.Split(' ', StringSplitOptions.RemoveEmptyEntries) is [var x, var y]
            ? new Vector2(float.Parse(x, CultureInfo.InvariantCulture), float.Parse(y, CultureInfo.InvariantCulture))
            : throw new FormatException($"'{text}' is no place");
}
