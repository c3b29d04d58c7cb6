using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>What is seen of the ground.</summary>
public enum GroundKind
{
    Grass,
    Sand,
    Snow,
}

/// <summary>
/// Plants look as the ground asks on which they stand. The lands' borders run in bends, so that some of what a chunk has grows on the snow or
/// the sand of the next one.
/// </summary>
public static class GroundDrawings
{
    // How a drawing's name begins, and that of the drawing in its place on grass, sand and snow. Null where there is nothing like it.
    private static readonly (string Name, string? Grass, string? Sand, string? Snow)[] Likes =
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
        ("brook-", "brook-", null, "frozen"),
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

    /// <summary>What stands there in place of the drawing, mostly itself. Null when nothing like it grows there.</summary>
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
    /// By night green woods have a deep green of their own, which they get as windows get their light. Palms and trees under snow keep the colour of
    /// the sand and the snow around them.
    /// </summary>
    public static bool IsGreen(Sprite wood) =>
        !wood.Name.StartsWith("snow-", StringComparison.Ordinal) && !wood.Name.StartsWith("palm-", StringComparison.Ordinal);

    private static Sprite? Find(Sprite drawing, GroundKind ground)
    {
        var like = Array.Find(Likes, one => drawing.Name.StartsWith(one.Name, StringComparison.Ordinal));
        if (like.Name is null)
            return drawing;
        var name = ground switch
        {
            GroundKind.Sand => like.Sand,
            GroundKind.Snow => like.Snow,
            _ => like.Grass,
        };
        if (name is null || name == like.Name)
            return name is null ? null : drawing;
        var atlas = Array.Find(Atlases, one => FieldSprites.Get($"{one}/{drawing.Name}") == drawing);
        // There are not as many drawings of each kind.
        return FieldSprites.Get($"{atlas}/{name}{drawing.Name[like.Name.Length..]}") ?? FieldSprites.Get($"{atlas}/{name}1");
    }
}
