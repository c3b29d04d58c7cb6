using Engine;

namespace Verdanth;

/// <summary>
/// The map's drawings by address, held as long as the game runs: views come and go, but their pictures are always needed.
/// </summary>
public static class FieldSprites
{
    private static readonly string[] Needed = ["map", "ground", "terrain", "stands", "cities", "troops", "woods", "mountains"];

    // Those of which the city shows little or nothing, in the order in which a rising camera needs them.
    private static readonly string[] MapOnly = ["ground", "cities", "mountains", "stands"];

    private sealed class Store : RuntimePart
    {
        public readonly Dictionary<string, Asset<Atlas>> Atlases = [];
        public readonly Dictionary<string, IReadOnlyList<Sprite?>> Books = [];

        protected override void End()
        {
            foreach (var atlas in Atlases.Values)
                atlas.Dispose();
        }
    }

    private static Store Current => Runtime.Part<Store>();

    /// <summary>Begins to load what the first look at the map needs.</summary>
    public static void Prepare()
    {
        foreach (var name in Needed)
            if (!Current.Atlases.ContainsKey(name))
                Current.Atlases[name] = Assets.Load<Atlas>(name);
    }

    /// <summary>Whether what only the map shows may give up its memory while it is not drawn.</summary>
    public static void LetMapRest(bool mayRest)
    {
        foreach (var name in MapOnly)
            RestingAtlases.Allow(name, mayRest);
    }

    /// <summary>The map may come into view soon.</summary>
    public static void ExpectMap()
    {
        foreach (var name in MapOnly)
            RestingAtlases.Expect(name);
    }

    /// <summary>Null when there is no such drawing.</summary>
    public static Sprite? Get(string? address) => address?.Split('/') is [var atlas, var name] ? GetAtlas(atlas)?.Sprite(name) : null;

    /// <summary>The pictures "{address}-0", "{address}-1" and so on.</summary>
    public static IReadOnlyList<Sprite?> GetBook(string address)
    {
        if (Current.Books.TryGetValue(address, out var book))
            return book;
        var pictures = new List<Sprite?>();
        while (Get($"{address}-{pictures.Count}") is { } picture)
            pictures.Add(picture);
        Current.Books[address] = pictures;
        return pictures;
    }

    private static Atlas? GetAtlas(string name)
    {
        var held = Current.Atlases;
        if (!held.TryGetValue(name, out var atlas) || !atlas.IsOver)
        {
            // Needed now: a load that is still under way ends on the spot.
            var now = Assets.Get<Atlas>(name);
            atlas?.Dispose();
            held[name] = atlas = now;
        }
        return atlas.Value;
    }
}
