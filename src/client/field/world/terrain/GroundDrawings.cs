using System.Numerics;

namespace Verdanth;

/// <summary>The kind of ground that is seen at a position.</summary>
public enum GroundKind
{
    Grass,
    Sand,
    Snow,
}

/// <summary>
/// Replaces the drawings of plants by those that suit the ground on which they stand. Sand and snow don't end exactly at the sides of their
/// chunks, so some plants of a chunk with grass stand on sand or snow.
/// </summary>
public static class GroundDrawings
{
    // Each row holds the beginning of a drawing's name, and the beginnings of the names of its replacements on grass, sand and snow. Null
    // means that the plant is not drawn on that ground.
    private static readonly (string Name, string? Grass, string? Sand, string? Snow)[] Replacements =
    [
        ("oak-", "oak-", "palm-", "snow-"),
        ("fir-", "fir-", "palm-", "snow-"),
        ("mixed-", "mixed-", "palm-", "snow-"),
        ("snow-", "fir-", "palm-", "snow-"),
        ("palm-", "palm-", "palm-", "snow-"),
        ("trees-meadow-", "trees-meadow-", "trees-desert-", "trees-snow-"),
        ("trees-forest-", "trees-forest-", "trees-desert-", "trees-snow-"),
        ("trees-desert-", "trees-desert-", "trees-desert-", "trees-snow-"),
        ("trees-snow-", "trees-forest-", "trees-desert-", "trees-snow-"),
        ("rocks-forest-", "rocks-forest-", "rocks-desert-", "rocks-snow-"),
        ("rocks-desert-", "rocks-forest-", "rocks-desert-", "rocks-snow-"),
        ("rocks-snow-", "rocks-forest-", "rocks-desert-", "rocks-snow-"),
        ("thicket-sand-", "thicket-", "thicket-sand-", "thicket-snow-"),
        ("thicket-snow-", "thicket-", "thicket-sand-", "thicket-snow-"),
        ("thicket-", "thicket-", "thicket-sand-", "thicket-snow-"),
        ("lake", "lake", "oasis", "ice"),
        ("oasis", "lake", "oasis", "ice"),
        ("ice", "lake", "oasis", "ice"),
        ("cact", null, "cact", null),
        ("mesa-", null, "mesa-", null),
        ("arch", null, "arch", null),
        ("colossus", null, "colossus", null),
        ("obelisk", null, "obelisk", null),
        ("ribs", null, "ribs", null),
        ("shards", null, null, "shards"),
        ("snag", null, null, "snag"),
        ("sledge", null, null, "sledge"),
        ("cairn", null, null, "cairn"),
        ("grass-", "grass-", "grass-", null),
        ("bushes", "bushes", "bushes", null),
        ("flowers-", "flowers-", null, null),
        ("carpet-", "carpet-", null, null),
        ("mown", "mown", null, null),
        ("fields-", "fields-", null, null),
        ("brook-", "brook-", null, "frozen-"),
        ("sward-", "sward-", null, null),
        ("lane", "lane", null, null),
        ("trail", "trail", null, null),
        ("hedge", "hedge", null, null),
        ("oldtree", "oldtree", null, null),
        ("orchard-", "orchard-", null, null),
        ("pond", "pond", null, null),
    ];

    private static readonly string[] Atlases = ["map", "stands", "woods"];

    private sealed class Store : RuntimePart
    {
        public readonly Dictionary<(Sprite, GroundKind), Sprite?> Known = [];
    }

    /// <summary>
    /// Returns the drawing like `drawing` that suits the ground at a position; mostly that is `drawing` itself. Null when nothing like it
    /// grows on that ground.
    /// </summary>
    public static Sprite? At(Vector2 place, Sprite drawing)
    {
        if (TerrainManager.Instance.CurrentFieldChangeTerrainData is not { ChunkResourceAssetType: EChunkResourceAssetType.MainChunk })
            return drawing;
        var key = (drawing, TerrainManager.Instance.GroundAt(place));
        var known = Runtime.Part<Store>().Known;
        if (!known.TryGetValue(key, out var found))
            known[key] = found = Find(drawing, key.Item2);
        return found;
    }

    /// <summary>
    /// Whether a wood is green. By night, the effect that lights windows also gives green woods a deep green. Palms and trees under snow
    /// are drawn without it, so that they match the sand or the snow around them.
    /// </summary>
    public static bool IsGreen(Sprite wood) =>
        !wood.Name.StartsWith("snow-", StringComparison.Ordinal) && !wood.Name.StartsWith("palm-", StringComparison.Ordinal);

    private static Sprite? Find(Sprite drawing, GroundKind ground)
    {
        var replacement = Array.Find(Replacements, one => drawing.Name.StartsWith(one.Name, StringComparison.Ordinal));
        if (replacement.Name is null)
            return drawing;
        var name = ground switch
        {
            GroundKind.Sand => replacement.Sand,
            GroundKind.Snow => replacement.Snow,
            _ => replacement.Grass,
        };
        if (name is null || name == replacement.Name)
            return name is null ? null : drawing;
        var atlas = Array.Find(Atlases, one => FieldSprites.Get($"{one}/{drawing.Name}") == drawing);
        // Takes the replacement with the same number, such as "palm-2" for "oak-2". If there is none, takes the first one.
        return FieldSprites.Get($"{atlas}/{name}{drawing.Name[replacement.Name.Length..]}") ?? FieldSprites.Get($"{atlas}/{name}1");
    }
}
