namespace Verdanth;

/// <summary>
/// A home on two by two cells. With `IsAlongX` its door is to the lower right, otherwise to the lower left. A few homes are replaced by a
/// landmark, such as baths.
/// </summary>
internal readonly record struct Home(GridPosition Ground, bool IsAlongX, bool IsLandmark = false);

/// <summary>Finds the places for a grown town's homes, which stand wall to wall, in rows as long as the free ground allows.</summary>
internal sealed class HomeRows
{
    public const int HomeSize = 2;

    private const int MostHomesInRow = 4;
    private const int LeastHomesInRow = 2;

    // Added to a cell's x and y, so that neither is negative.
    private const int Edge = 100;

    // Cells from the start of one row of homes to that of the next.
    private const int RowDistance = 4;

    // Least number of cells from one landmark to the next.
    private const int LandmarkDistance = 8;

    private static readonly string[] Landmarks = ["bells", "baths", "market"];

    // The four quarters of a town. Each has some of the eight drawings of homes, in this order along x, and a tint. The tints tell the
    // quarters apart, and make all homes less striking than the player's buildings.
    private static readonly (int[] Looks, Color Tone) Front = ([7, 2, 6, 1, 8], Color.Parse("#e8d8c6")),
        Left = ([3, 5, 4], Color.Parse("#f6e6cc")),
        Right = ([8, 2, 1, 6], Color.Parse("#f6e6da")),
        Back = ([4, 5, 3], Color.Parse("#d8d8da"));

    // Further tint for the homes near the walls, so that the temple and the player's buildings stand out.
    private static readonly Color OuterTint = Color.Parse("#c2c8d0");

    // Cells from the city's middle at which `OuterTint` begins to show.
    private const float OuterTintStart = 5;

    // Cells from the city's middle from which `OuterTint` is fully applied.
    private const float OuterTintEnd = 13;

    private readonly List<Home[]> _rows;

    /// <summary>
    /// Finds all possible rows in a city with `half` cells from its middle to its wall. `isAside` tells where homes may stand at all.
    /// </summary>
    public HomeRows(int half, Func<GridPosition, bool> isAside)
    {
        // The random order is the same each time, so that a new building only changes the homes around it.
        var chance = new Random(half);
        var rows =
            from length in Enumerable.Range(LeastHomesInRow, MostHomesInRow - LeastHomesInRow + 1)
            from x in Enumerable.Range(-half, 2 * half)
            from y in Enumerable.Range(-half, 2 * half)
            from isAlongX in new[] { true, false }
            let row = Row(x, y, isAlongX, length)
            where Array.TrueForAll(row, home => isAside(home.Ground))
            orderby length descending, IsInLine(isAlongX ? y : x) descending, chance.Next()
            select row;
        _rows = [.. rows];
    }

    /// <summary>Returns the name of a home's drawing.</summary>
    public static string DrawingOf(Home home)
    {
        var ground = home.Ground;
        if (home.IsLandmark)
            return $"House-{Landmarks[((ground.X + Edge) / LandmarkDistance + (ground.Y + Edge) / LandmarkDistance) % Landmarks.Length]}";
        return $"House{(home.IsAlongX ? "" : "Twin")}-{LookAt(ground)}";
    }

    // Returns the number of a home's drawing. Neighbours have different ones, both in a row along x and in one along y.
    private static int LookAt(GridPosition ground)
    {
        var looks = QuarterOf(ground).Looks;
        return looks[((ground.X + Edge) / HomeSize + (ground.Y + Edge) / HomeSize * 2) % looks.Length];
    }

    /// <summary>Returns the tint of a home: that of its quarter times `OuterTint`, which fades in towards the walls.</summary>
    public static Color ToneAt(GridPosition ground)
    {
        var away = Math.Max(Math.Abs(ground.X + HomeSize / 2), Math.Abs(ground.Y + HomeSize / 2));
        return QuarterOf(ground).Tone
            * Color.Mix(Color.White, OuterTint, Math.Clamp((away - OuterTintStart) / (OuterTintEnd - OuterTintStart), 0, 1));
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

    private static bool IsInLine(int place) => (place < 0 ? -place - HomeSize : place) % RowDistance == HomeSize;

    /// <summary>
    /// Returns rows of homes on free ground, until they cover `cells` cells. Removes their ground, and a strip around it, from `open`.
    /// `isBuilt` tells where the player's buildings are.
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

        // A landmark is high, so it must not stand right in front of a building of the player's.
        bool MayBeLandmark(GridPosition ground) =>
            !isBuilt(new GridPosition(ground.X + HomeSize, ground.Y + HomeSize, HomeSize))
            && !homes.Exists(other =>
                other.IsLandmark && Math.Max(Math.Abs(other.Ground.X - ground.X), Math.Abs(other.Ground.Y - ground.Y)) < LandmarkDistance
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

    /// <summary>Removes a square, and a strip of one cell around it, from the free cells.</summary>
    public static void CloseAround(GridPosition ground, HashSet<(int X, int Y)> open)
    {
        for (var x = ground.X - 1; x <= ground.X + ground.Size; x++)
        for (var y = ground.Y - 1; y <= ground.Y + ground.Size; y++)
            open.Remove((x, y));
    }
}
