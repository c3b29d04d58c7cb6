namespace Verdanth;

/// <summary>
/// Finds the map's drawings by their address. Their atlases are kept as long as the game runs, but pictures that nothing shows may be
/// unloaded.
/// </summary>
public static class FieldSprites
{
    /// <summary>The names of the map's atlases. Those that are needed first when the camera rises from the city come first.</summary>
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

    // One drawing from each atlas page that is needed while the camera is in the city. Loading one drawing loads its whole page.
    private static readonly string[] SeenInTheCity =
    [
        "woods/oak-1",
        "woods/fir-1",
        "troops/woman-idle-1-0",
        "troops/woman-walk-1-0",
        "map/birds-0",
        "map/streamer-0",
    ];

    // For these atlases a smaller mip level is enough while the camera zooms quickly, since nobody sees details then.
    private static readonly string[] BlurredInPassing = ["map", "stands", "troops", "woods", "small", "mountains", "peaks"];

    // Large pictures of the atlas `ground` that are only needed near the sea.
    private static readonly string[] SeenByTheSea = ["coast", "sea", "surf"];

    // One drawing from each atlas page that is only needed on sand and snow. Loading one drawing loads its whole page.
    private static readonly string[] SeenOnFarLand = ["stands/mesa-1", "stands/snow-1"];

    private static readonly string[] SeenFromFar = ["terrain", "small"];

    // One drawing from each atlas page that is needed for the land outside the city. Loading one drawing loads its whole page.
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

    // Actions that show a single picture from the series for a figure's blow. "ready" shows the first picture, "draw" the second, and so
    // on.
    private static readonly string[] SinglePictures = ["ready", "draw", "aim", "loosed"];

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

    /// <summary>Whether a page holds the drawings for sand or snow, on which little is green.</summary>
    internal static bool IsOfFarLand(Texture page) => Array.Exists(SeenOnFarLand, address => Get(address)?.Texture == page);

    /// <summary>Begins to load the pictures that the city needs when the game starts.</summary>
    public static void Prepare()
    {
        foreach (var name in Atlases)
            GetAtlas(name)?.ComesLate = true;
        SetPassed(true);
        ExpectGround(isSeaNear: false);
        foreach (var address in SeenInTheCity)
            Assets.Get<Sprite>(address).Dispose();
        // Keeps the clouds loaded all the time, since they close over the screen as soon as the player changes to another field.
        Assets.Keep(Get("curtain/cloud-1"));
        // Keeps the icons loaded all the time, since the player can zoom out to them at any moment. All of them except the boss's share one
        // atlas page, so one of them is enough here.
        Assets.Keep(Get("small/town"));
        Assets.Expect("curtain");
    }

    /// <summary>
    /// Sets whether the camera only passes over the map quickly. If so, smaller mip levels of the map's pictures are used. Afterwards,
    /// everything that the camera sees gets its sharp pictures.
    /// </summary>
    public static void SetPassed(bool isPassed)
    {
        foreach (var name in BlurredInPassing)
            GetAtlas(name)?.IsPassed = isPassed;
    }

    /// <summary>Begins to load the pictures of the ground. If the sea is near, loads those of the shore, too.</summary>
    public static void ExpectGround(bool isSeaNear)
    {
        if (GetAtlas("ground") is not { } ground)
            return;
        foreach (var name in ground.Names)
            if (isSeaNear || !SeenByTheSea.Contains(name))
                Assets.Expect(ground.Sprite(name));
    }

    /// <summary>
    /// Begins to load the pictures of the land. With `isFar`, also loads those that are only seen when the camera is far away. The pictures
    /// of cities, troops and other objects are loaded by `ViewPictures`.
    /// </summary>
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

    /// <summary>Returns the drawing at an address such as "woods/oak-1"; null when there is none.</summary>
    public static Sprite? Get(string? address) => address?.Split('/') is [var atlas, var name] ? GetAtlas(atlas)?.Sprite(name) : null;

    /// <summary>Returns the pictures of a motion: "{address}-0", "{address}-1" and so on.</summary>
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
    /// Returns the pictures of a figure's action. If the action has no pictures of its own, others are returned: standing for sitting, the
    /// beginning of a blow for a salute, and walking for all others. For a fall without pictures the list is empty.
    /// </summary>
    public static IReadOnlyList<Sprite?> GetFigure(string who, string action, int facing)
    {
        if (Current.Figures.TryGetValue((who, action, facing), out var book))
            return book;
        if (action == "aghast")
            return Current.Figures[(who, action, facing)] = [.. GetFigure(who, "trudge", facing).Take(1)];
        var blow = Array.IndexOf(SinglePictures, action);
        if (blow >= 0)
            return Current.Figures[(who, action, facing)] = [.. GetFigure(who, "strike", facing).Skip(blow).Take(1)];
        // A charge is only drawn from the side, since armies meet from the left and the right.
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

    /// <summary>Returns the name of a similar figure in other clothes. If there is none, returns `who`.</summary>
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
