/*
 * Loads the rivers of one map from an XML file when constructed, and afterwards answers from
 * memory whether a place with a radius touches one of them.
 */
using System.Globalization;
using System.Numerics;
using System.Xml.Linq;
using DataCenter;

namespace Realm;

/// The rivers of the client's map, so that nothing stands in them. Without the client's content there are none.
internal sealed class Waters
{
    private readonly List<RiverBed> _rivers = [];

    public Waters(string dataFolder, int mapIndex)
    {
        var file = Path.Combine(dataFolder, "..", "settings", "FieldMapResource.xml");
        if (!File.Exists(file)) return;
        var map = XDocument.Load(file).Descendants("Item").FirstOrDefault(item => (string?)item.Attribute("key") == mapIndex.ToString(CultureInfo.InvariantCulture));
        // A map that isn't listed, or has no "Rivers" value, leaves the list empty, so Flood
        // returns false everywhere. A river without Points or Width throws instead.
        foreach (var river in map?.Elements("Value").FirstOrDefault(static value => (string?)value.Attribute("of") == "Rivers")?.Elements("Item") ?? [])
            _rivers.Add(new RiverBed([.. river.Attribute("Points")!.Value.Split(',', StringSplitOptions.TrimEntries).Select(ReadPoint)], (float)river.Attribute("Width")!));
    }

    public bool Flood(Vector2 place, float radius) => _rivers.Exists(river => river.Floods(place, radius));

    /// <summary>
    /// "1.5 2, 3 4" arrives here as "1.5 2" and "3 4", giving (1.5, 2) and (3, 4). A trailing comma
    /// leaves an empty text, which throws.
    /// </summary>
    private static Vector2 ReadPoint(string text) =>
        text.Split(' ', StringSplitOptions.RemoveEmptyEntries) is [var x, var y] ? new Vector2(float.Parse(x, CultureInfo.InvariantCulture), float.Parse(y, CultureInfo.InvariantCulture)) : throw new FormatException($"'{text}' is no place");
}
