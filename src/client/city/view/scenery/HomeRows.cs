using Engine;

namespace Verdanth;

/// <summary>A home on two cells by two. Along x its door is to the lower right, else to the lower left. A few are landmarks instead.</summary>
internal readonly record struct Home(GridPosition Ground, bool IsAlongX, bool IsLandmark = false);

/// <summary>Where a grown town's homes stand: wall to wall, in rows as long as the free ground allows.</summary>
internal sealed class HomeRows
{
    public const int HomeSize = 2;

    // Homes in a row.
    private const int Longest = 4;
    private const int Shortest = 2;

    // Places are counted from beyond the city's edge.
    private const int Edge = 100;

    // Rows lie as far apart as a town's buildings and their yards.
    private const int Step = 4;

    // So many cells lie between two landmarks, and nothing of the player's right behind one, which is high.
    private const int LandmarkStep = 8;

    private static readonly string[] Landmarks = ["bells", "baths", "market"];

    // Each quarter has some of the eight drawings, in this order along a row, and one colour of roofs: clay before the temple and to its right,
    // straw-coloured tiles to its left and behind it. A tone over them sets the quarters apart, and all homes back behind what works.
    private static readonly (int[] Looks, Color Tone) Front = ([7, 2, 6, 1, 8], Color.Parse("#e8d8c6")),
        Left = ([3, 5, 4], Color.Parse("#f6e6cc")),
        Right = ([8, 2, 1, 6], Color.Parse("#f6e6da")),
        Back = ([4, 5, 3], Color.Parse("#d8d8da"));

    // Towards the walls they are quieter, so that the temple and what works stand out: cells from the middle at which that begins, and at which it ends.
    private static readonly Color Outlying = Color.Parse("#c2c8d0");
    private const float Inner = 5;
    private const float Outer = 13;

    private readonly List<Home[]> _rows;

    /// <summary>For a city that reaches so many cells from its middle. `isAside` tells where homes may stand at all.</summary>
    public HomeRows(int half, Func<GridPosition, bool> isAside)
    {
        // The order is the same each time, so that a new building only changes what lies around it.
        var chance = new Random(half);
        var rows =
            from length in Enumerable.Range(Shortest, Longest - Shortest + 1)
            from x in Enumerable.Range(-half, 2 * half)
            from y in Enumerable.Range(-half, 2 * half)
            from isAlongX in new[] { true, false }
            let row = Row(x, y, isAlongX, length)
            where Array.TrueForAll(row, home => isAside(home.Ground))
            orderby length descending, IsInLine(isAlongX ? y : x) descending, chance.Next()
            select row;
        _rows = [.. rows];
    }

    /// <summary>The name of a home's drawing.</summary>
    public static string DrawingOf(Home home)
    {
        var ground = home.Ground;
        if (home.IsLandmark)
            return $"House-{Landmarks[((ground.X + Edge) / LandmarkStep + (ground.Y + Edge) / LandmarkStep) % Landmarks.Length]}";
        return $"House{(home.IsAlongX ? "" : "Twin")}-{LookAt(ground)}";
    }

    // Neighbours differ, in a row along x and in one along y.
    private static int LookAt(GridPosition ground)
    {
        var looks = QuarterOf(ground).Looks;
        return looks[((ground.X + Edge) / HomeSize + (ground.Y + Edge) / HomeSize * 2) % looks.Length];
    }

    /// <summary>The colour that the homes of that quarter are painted over with.</summary>
    public static Color ToneAt(GridPosition ground)
    {
        var away = Math.Max(Math.Abs(ground.X + HomeSize / 2), Math.Abs(ground.Y + HomeSize / 2));
        return QuarterOf(ground).Tone * Color.Mix(Color.White, Outlying, Math.Clamp((away - Inner) / (Outer - Inner), 0, 1));
    }

    private static (int[] Looks, Color Tone) QuarterOf(GridPosition ground) =>
        (ground.X < 0, ground.Y < 0) switch
        {
            (true, true) => Front,
            (true, false) => Left,
            (false, true) => Right,
            _ => Back,
        };

    private static Home[] Row(int x, int y, bool isAlongX, int length) =>
        [
            .. Enumerable
                .Range(0, length)
                .Select(i => i * HomeSize)
                .Select(way => new Home(new GridPosition(isAlongX ? x + way : x, isAlongX ? y : y + way, HomeSize), isAlongX)),
        ];

    private static bool IsInLine(int place) => (place < 0 ? -place - HomeSize : place) % Step == HomeSize;

    /// <summary>
    /// Rows on open ground, until they cover that many cells of it. What they take, and a lane around it, is open no longer. `isBuilt` tells where
    /// the player's buildings are.
    /// </summary>
    public List<Home> Choose(HashSet<(int X, int Y)> open, int cells, Func<GridPosition, bool> isBuilt)
    {
        var homes = new List<Home>();
        foreach (var row in _rows)
        {
            if (homes.Count * HomeSize * HomeSize >= cells)
                break;
            if (!Array.TrueForAll(row, home => IsOpen(home.Ground, open)))
                continue;
            var landmark = Array.FindIndex(row, home => MayBeLandmark(home.Ground));
            homes.AddRange(row.Select((home, place) => home with { IsLandmark = place == landmark }));
            foreach (var home in row)
                CloseAround(home.Ground, open);
        }
        return homes;

        bool MayBeLandmark(GridPosition ground) =>
            !isBuilt(new GridPosition(ground.X + HomeSize, ground.Y + HomeSize, HomeSize))
            && !homes.Exists(other =>
                other.IsLandmark && Math.Max(Math.Abs(other.Ground.X - ground.X), Math.Abs(other.Ground.Y - ground.Y)) < LandmarkStep
            );
    }

    public static bool IsOpen(GridPosition ground, HashSet<(int X, int Y)> open)
    {
        for (var x = ground.X; x < ground.X + ground.Size; x++)
        for (var y = ground.Y; y < ground.Y + ground.Size; y++)
            if (!open.Contains((x, y)))
                return false;
        return true;
    }

    /// <summary>A strip of a cell stays free around it.</summary>
    public static void CloseAround(GridPosition ground, HashSet<(int X, int Y)> open)
    {
        for (var x = ground.X - 1; x <= ground.X + ground.Size; x++)
        for (var y = ground.Y - 1; y <= ground.Y + ground.Size; y++)
            open.Remove((x, y));
    }
}
