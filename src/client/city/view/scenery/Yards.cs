using System.Numerics;

namespace Verdanth;

/// <summary>
/// Yards on ground that nobody has built on: orchards, flower beds, hens, washing lines; in a grown town also rows of homes and small
/// squares. They make way for whatever the player puts there, and are hidden while the player chooses a place for something.
/// </summary>
public sealed class Yards : Component
{
    // Least number of cells from the middle of a street to a yard: lamps and flowers stand between them.
    private const int StreetDistance = 2;

    // Least number of cells from the wall to a yard: the wall's upper edge would cut through whatever stands closer.
    private const int WallDistance = 1;

    // Cells from the city's middle. Nearer than this, the temple would hide a yard that lies behind it.
    private const int HiddenBehindTemple = 6;

    // Cells from the start of one yard to that of the next in a row.
    private const int LotDistance = 4;

    private const double FadeSeconds = 0.25;

    // The light in front of a home's door at night, in map units from the middle of the home's ground.
    private const float LightAside = 0.42f;
    private const float LightDown = 0.24f;
    private const float LightWidth = 1.5f;

    // One in this many homes in rows has a fire burning, so that its chimney smokes.
    private const int HomesPerFire = 7;

    // From this age on, squares and gardens replace the yards for hay and hens.
    private const int TownAge = 4;

    // Percentage of the free cells that rows of homes may take, for each age.
    private static readonly int[] HomePercents = [0, 0, 24, 40, 52];

    // Drawings of yards: large ones take three by three cells, small ones two by two.
    private static readonly string[] Large =
        ["yard-orchard", "yard-washing", "yard-kitchen", "yard-geese", "yard-hay", "yard-roses", "yard-bees", "yard-hens"],
        LargeInTown = ["yard-well", "yard-roses", "yard-market", "yard-washing", "yard-statue", "yard-grove", "yard-orchard"],
        Small = ["corner-trees", "corner-linen", "corner-beds", "corner-cart", "corner-stall", "corner-wood"],
        SmallInTown = ["corner-trees", "corner-stall", "corner-linen", "corner-beds", "corner-pots"];

    // What stands in the narrow gaps between two streets or paths of a rich town.
    private static readonly string[] Market =
    [
        "stall-1",
        "lamp",
        "stall-2",
        "cart",
        "stall-3",
        "crates",
        "stall-1",
        "lamp",
        "stall-2",
        "bench",
    ];

    private readonly List<Lot> _lots = [],
        _made = [];
    private readonly Dictionary<(int X, int Y), WorldSprite[]> _stalls = [];
    private readonly HashSet<(int X, int Y)> _covered = [];
    private readonly Dictionary<Home, (WorldSprite View, WorldSprite Light, WorldSprite? Smoke)> _homes = [];
    private HomeRows? _rows;
    private string _buildings = "";
    private int _age;
    private CityCells? _cells;
    private Homeland _homeland = new();
    private float _alpha = 1;
    private int _half;

    [Required]
    private CastleGrid _grid;

    /// <summary>A possible place for a yard. Its drawing is chosen and made when the yard is first shown.</summary>
    private sealed record Lot(GridPosition Ground)
    {
        public WorldSprite? View { get; set; }
    }

    public void Build(int half, ECivilizationType civilization, int age, CityCells cells, Homeland homeland)
    {
        foreach (var lot in _made)
            lot.View?.Owner.Destroy();
        foreach (var (view, _, _) in _homes.Values)
            view.Owner.Destroy();
        foreach (var stall in _stalls.Values)
            stall[0].Owner.Destroy();
        _made.Clear();
        _homes.Clear();
        _stalls.Clear();
        (_age, _buildings) = (age, $"buildings-{civilization}-{age}");
        _rows = HomePercents[age - 1] > 0 ? new HomeRows(half, IsAsideIn) : null;
        _lots.Clear();
        (_half, _cells, _homeland) = (half, cells, homeland);
        // Larger yards choose their ground first. The random order is the same each time, so that a new building only changes the yards
        // around it.
        var chance = new Random(half);
        foreach (var size in new[] { 3, 2 })
        {
            var places =
                from x in Enumerable.Range(-half, 2 * half - size + 1)
                from y in Enumerable.Range(-half, 2 * half - size + 1)
                let ground = new GridPosition(x, y, size)
                where IsAside(ground, half)
                orderby IsInRow(ground) descending, chance.Next()
                select ground;
            _lots.AddRange(places.Select(static ground => new Lot(ground)));
        }

        bool IsAsideIn(GridPosition ground) => IsAside(ground, half);
    }

    private static bool IsInRow(GridPosition ground) => IsLotStart(ground.X, ground.Size) && IsLotStart(ground.Y, ground.Size);

    private static bool IsLotStart(int place, int size) => (place < 0 ? -place - size : place) % LotDistance == StreetDistance;

    private static bool IsAside(GridPosition ground, int half)
    {
        var (fromX, fromY) = (Nearest(ground.X, ground.Size), Nearest(ground.Y, ground.Size));
        var isHidden = ground.X > 0 && ground.Y > 0 && Math.Max(ground.X, ground.Y) < HiddenBehindTemple;
        return !isHidden
            && Math.Min(fromX, fromY) >= StreetDistance
            && Math.Max(fromX, fromY) > StreetPlan.SquareHalf
            && Math.Min(ground.X, ground.Y) >= WallDistance - half
            && Math.Max(ground.X, ground.Y) + ground.Size <= half - WallDistance;
    }

    private static int Nearest(int start, int size) => start >= 0 ? start : -start - size;

    public bool Covers(GridPosition ground) =>
        _covered.Overlaps(ground.Cells().Select(static cell => GridPosition.IndexToGridPosition(cell)));

    /// <summary>Shows yards wherever there is room between what stands in the city now.</summary>
    public void Show(Streets streets, Func<GridPosition, bool> hasHouse)
    {
        if (_cells is not { } cells)
            return;
        _covered.Clear();
        var open = new HashSet<(int X, int Y)>();
        for (var x = -_half; x < _half; x++)
        for (var y = -_half; y < _half; y++)
        {
            var cell = new GridPosition(x, y);
            // The cells right in front of a building stay free too.
            if (
                cells.IsEmpty(cell with { Size = 2 })
                && !streets.IsStreet(x, y)
                && !streets.HasPath(cell)
                && !streets.IsDoor(x, y)
                && !streets.IsGap(x, y)
                && !hasHouse(cell)
            )
                open.Add((x, y));
        }
        ShowHomes(_rows?.Choose(open, open.Count * HomePercents[_age - 1] / 100, ground => !cells.IsEmpty(ground)) ?? []);
        foreach (var lot in _lots)
        {
            var isOpen = HomeRows.IsOpen(lot.Ground, open);
            if (isOpen)
                Cover(lot.Ground, open);
            if (isOpen && lot.View is null)
                Lay(lot);
            lot.View?.Owner.Active = isOpen;
        }
        ShowMarket(streets);
    }

    private void ShowMarket(Streets streets)
    {
        foreach (var (cell, stall) in _stalls)
            stall[0].Owner.Active = streets.IsGap(cell.X, cell.Y);
        // Added to the cells' x and y, so that their sum is not negative.
        const int edge = 100;
        for (var x = -_half; x < _half; x++)
        for (var y = -_half; y < _half; y++)
        {
            if (!streets.IsGap(x, y))
                continue;
            var ground = new GridPosition(x, y);
            Mark(ground);
            if (!_stalls.ContainsKey((x, y)))
                _stalls[(x, y)] = MakeStall(Market[(x + y * 3 + edge * 4) % Market.Length], ground);
        }
    }

    private WorldSprite[] MakeStall(string kind, GridPosition ground)
    {
        var stall = Put(_homeland.Of($"city/{kind}"), ground);
        if (kind != "lamp")
            return [stall];
        var (flame, pool) = Townscape.LightLamp(stall.Owner);
        return [stall, flame, pool];
    }

    private void ShowHomes(List<Home> wanted)
    {
        foreach (var (view, _, _) in _homes.Values)
            view.Owner.Active = false;
        foreach (var home in wanted)
        {
            if (!_homes.TryGetValue(home, out var made))
                _homes[home] = made = MakeHome(home);
            made.View.Owner.Active = true;
            Mark(home.Ground);
        }
    }

    private (WorldSprite View, WorldSprite Light, WorldSprite? Smoke) MakeHome(Home home)
    {
        var view = Put($"{_buildings}/{HomeRows.DrawingOf(home)}", home.Ground);
        view.HasPanes = true;
        view.Color = (home.IsLandmark ? Color.White : HomeRows.ToneAt(home.Ground)).WithAlpha(_alpha);
        var light = Townscape.AddGlow(view.Owner, "city/lamplight", -LightDown, LightWidth, Castle.LightOrder);
        light.Owner.LocalPosition = new Vector3(home.IsAlongX ? LightAside : -LightAside, -LightDown, 0);
        light.Alpha = _alpha;
        var hasFire = !home.IsLandmark && (home.Ground.X + home.Ground.Y * 3) % HomesPerFire == 0;
        var smoke = hasFire ? Townscape.AddSmoke(view) : null;
        smoke?.Alpha = _alpha;
        return (view, light, smoke);
    }

    private void Mark(GridPosition ground)
    {
        foreach (var index in ground.Cells())
            _covered.Add(GridPosition.IndexToGridPosition(index));
    }

    // Marks the ground of a yard as taken. No other yard may touch it.
    private void Cover(GridPosition ground, HashSet<(int X, int Y)> open)
    {
        Mark(ground);
        HomeRows.CloseAround(ground, open);
    }

    private WorldSprite Put(string address, GridPosition ground)
    {
        var view = SceneObject.Detached(address).Add(new WorldSprite { Alpha = _alpha });
        view.Sprite = Assets.Get<Sprite>(address).EndWith(view.Life).Value;
        var middle = ground.Size / 2f;
        view.Owner.LocalPosition = GridPosition.GridPositionToLocalPosition(ground.X + middle, ground.Y + middle);
        view.Owner.Place(Owner);
        return view;
    }

    // Makes the yard on a lot. Its drawing follows from its place alone, so that it is the same after the next start and differs from those
    // of its neighbours.
    private void Lay(Lot lot)
    {
        var isTown = _age >= TownAge;
        var kinds = lot.Ground.Size == 3 ? (isTown ? LargeInTown : Large) : (isTown ? SmallInTown : Small);
        var (x, y) = ((lot.Ground.X + _half) / (lot.Ground.Size + 1), (lot.Ground.Y + _half) / (lot.Ground.Size + 1));
        var kind = kinds[(x + y * 3) % kinds.Length];
        var view = Put(_homeland.Of($"city/{kind}"), lot.Ground);
        if (kind == "yard-bees")
            view.ByNight = Townscape.PetalsByNight;
        lot.View = view;
        _made.Add(lot);
    }

    protected override void OnFrame()
    {
        var wanted = _grid.ShowsFreeGround ? 0 : 1;
        if (_alpha == wanted)
            return;
        var step = (float)(GameClock.Delta / FadeSeconds);
        _alpha = Math.Clamp(wanted, _alpha - step, _alpha + step);
        foreach (var lot in _made)
            lot.View?.Alpha = _alpha;
        foreach (var stall in _stalls.Values)
        foreach (var part in stall)
            part.Alpha = _alpha;
        foreach (var (view, light, smoke) in _homes.Values)
        {
            view.Alpha = light.Alpha = _alpha;
            smoke?.Alpha = _alpha;
        }
    }
}
