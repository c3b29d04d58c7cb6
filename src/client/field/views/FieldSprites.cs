using Engine;

namespace Verdanth;

/// <summary>
/// The map's drawings by address, held as long as the game runs: views come and go, but their pictures are always needed.
/// </summary>
public static class FieldSprites
{
    /// <summary>In the order in which a rising camera needs them.</summary>
    internal static readonly string[] Atlases =
    [
        "ground",
        "terrain",
        "woods",
        "map",
        "troops",
        "cities",
        "small",
        "mountains",
        "stands",
        "peaks",
    ];

    // Each stands for the page that it lies on: what the city shows of them.
    private static readonly string[] SeenInTheCity =
    [
        "woods/oak-1",
        "woods/fir-1",
        "troops/woman-idle-1-0",
        "troops/woman-walk-1-0",
        "map/birds-0",
        "map/streamer-0",
    ];

    // A camera that quickly comes nearer or goes away leaves them behind, so that smaller copies do.
    private static readonly string[] LeftBehind = ["map", "stands", "troops", "woods", "small", "mountains", "peaks"];

    // Large pictures of the atlas `ground` that only the shore shows.
    private static readonly string[] SeenByTheSea = ["coast", "sea", "surf"];

    // What the other lands' woods and mesas lie on.
    private static readonly string[] SeenOnFarLand = ["stands/mesa-1", "stands/snow-1"];

    private static readonly string[] SeenFromFar = ["terrain", "small"];

    // Each stands for its page too: woods in one piece, a city's fields, stones and bushes, gather points, meadows with the tokens for places,
    // bridges, and brooks with boats.
    private static readonly string[] SeenOnLand =
    [
        "woods/oak-1",
        "woods/fir-1",
        "stands/oak-1",
        "stands/crop-wheat",
        "map/bushes",
        "map/gold-1",
        "map/sward-lush",
        "map/bridge-across",
        "map/brook-1",
    ];

    // What a figure does that stays at one picture of its blow, from drawing back to its end.
    private static readonly string[] Held = ["ready", "draw", "aim", "loosed"];

    private sealed class Store : RuntimePart
    {
        public readonly Dictionary<string, Asset<Atlas>> Atlases = [];
        public readonly Dictionary<string, IReadOnlyList<Sprite?>> Books = [];
        public readonly Dictionary<(string Who, string Action, int Facing), IReadOnlyList<Sprite?>> Figures = [];

        protected override void End()
        {
            foreach (var atlas in Atlases.Values)
                atlas.Dispose();
        }
    }

    private static Store Current => Runtime.Part<Store>();

    /// <summary>A page with what stands on snow or on sand, and little that is green.</summary>
    internal static bool IsOfFarLand(Texture page) => Array.Exists(SeenOnFarLand, address => Get(address)?.Texture == page);

    /// <summary>Begins to load what the first look at the city needs.</summary>
    public static void Prepare()
    {
        foreach (var name in Atlases)
            GetAtlas(name)?.ComesLate = true;
        SetPassed(true);
        ExpectGround(isSeaNear: false);
        foreach (var address in SeenInTheCity)
            Assets.Get<Sprite>(address).Dispose();
        // Clouds close over the screen at once, whenever a field changes.
        Assets.Keep(Get("curtain/cloud-1"));
        // As does the wheel the map's icons, after however long a stay in the city. They share a page.
        Assets.Keep(Get("small/town"));
        Assets.Expect("curtain");
    }

    /// <summary>The camera only flies past the map; when it no longer does, all that is in view is as sharp as it can be.</summary>
    public static void SetPassed(bool isPassed)
    {
        foreach (var name in LeftBehind)
            GetAtlas(name)?.IsPassed = isPassed;
    }

    /// <summary>What the land itself is laid with may come into view soon.</summary>
    public static void ExpectGround(bool isSeaNear)
    {
        if (GetAtlas("ground") is not { } ground)
            return;
        foreach (var name in ground.Names)
            if (isSeaNear || !SeenByTheSea.Contains(name))
                Assets.Expect(ground.Sprite(name));
    }

    /// <summary>The map may come into view soon, near by or from far out. What stands there is expected by `ViewPictures`.</summary>
    public static void ExpectLand(bool isFar)
    {
        foreach (var address in SeenOnLand)
            Assets.Expect(Get(address));
        if (!isFar)
            return;
        foreach (var address in SeenOnFarLand)
            Assets.Expect(Get(address));
        foreach (var name in SeenFromFar)
            Assets.Expect(name);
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

    /// <summary>
    /// The pictures of a figure's action. Who has none of it walks, and who cannot sit stands. Who is ready stays at the beginning of his blow, and so
    /// does who cannot salute; who is aghast at that of his way home. Riders charge with a level lance. Not all lie when they fall, and some are drawn from their side alone.
    /// </summary>
    public static IReadOnlyList<Sprite?> GetFigure(string who, string action, int facing)
    {
        if (Current.Figures.TryGetValue((who, action, facing), out var book))
            return book;
        if (action == "aghast")
            return Current.Figures[(who, action, facing)] = [.. GetFigure(who, "trudge", facing).Take(1)];
        var held = Array.IndexOf(Held, action);
        if (held >= 0)
            return Current.Figures[(who, action, facing)] = [.. GetFigure(who, "strike", facing).Skip(held).Take(1)];
        // Both sides meet from the left and from the right.
        if (action == "charge" && facing != Figure.Sideways)
            return Current.Figures[(who, action, facing)] = GetFigure(who, action, Figure.Sideways);
        if (facing != Figure.Sideways && GetBook($"troops/{who}-walk-{facing}").Count == 0)
            return Current.Figures[(who, action, facing)] = GetFigure(who, action, Figure.Sideways);
        book = GetBook($"troops/{who}-{action}-{facing}");
        if (book.Count == 0 && action == "salute")
            book = GetFigure(who, "ready", facing);
        else if (book.Count == 0 && action != "fall")
            book = GetBook($"troops/{who}-{(action == "sit" ? "idle" : "walk")}-{facing}");
        return Current.Figures[(who, action, facing)] = book;
    }

    /// <summary>Somebody of the same kind with other clothes, or the same figure where only one is drawn.</summary>
    public static string FindOtherLook(string who)
    {
        var other = KnownTexts.Of($"{who}-2");
        return GetFigure(other, "walk", 0).Count > 0 ? other : who;
    }

    internal static Atlas? GetAtlas(string name)
    {
        if (!Current.Atlases.TryGetValue(name, out var atlas))
            Current.Atlases[name] = atlas = Assets.GetBare(name);
        return atlas.Value;
    }
}
