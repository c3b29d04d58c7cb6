using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// What people keep on ground that nobody has built on: orchards, beds, hens, linen in the sun; in a grown town rows of homes and small
/// squares. All of it gives way to whatever the player puts there, and is out of sight while a place for something is chosen.
/// </summary>
public sealed class Yards : Component
{
    // Cells from the middle, where lamps and flowers stand; and from the wall, whose upper edge would cut what stands right before it.
    private const int FromMiddle = 2;
    private const int FromWall = 1;

    // In cells from the middle: nearer behind the temple, only tips of what stands there would be seen.
    private const int BehindTemple = 6;

    // Lots lie in rows, as far apart as those of a town's buildings.
    private const int Step = 4;

    private const double FadeSeconds = 0.25;

    // By night, before a home's door: to the side, and down.
    private const float LightAside = 0.42f;
    private const float LightAhead = 0.24f;
    private const float LightSize = 1.5f;

    // Of the homes in rows, one in so many has a fire burning.
    private const int Hearths = 7;

    // From the fourth age on the town has squares and gardens where villages keep hay and hens.
    private const int TownAge = 4;

    // Of a hundred open cells, how many belong to rows of homes in each age.
    private static readonly int[] HomeShares = [0, 0, 24, 40, 52];

    private static readonly string[] Large =
        ["yard-orchard", "yard-washing", "yard-kitchen", "yard-geese", "yard-hay", "yard-roses", "yard-bees", "yard-hens"],
        LargeInTown = ["yard-well", "yard-roses", "yard-market", "yard-washing", "yard-statue", "yard-grove", "yard-orchard"],
        Small = ["corner-trees", "corner-linen", "corner-beds", "corner-cart", "corner-stall", "corner-wood"],
        SmallInTown = ["corner-trees", "corner-stall", "corner-linen", "corner-beds", "corner-pots"];

    // Along a narrow place between two ways: a market.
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
    private CastleGrid _grid = null!;

    /// <summary>A place for a yard. What it shows is chosen and made when it is first seen.</summary>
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
        _rows = HomeShares[age - 1] > 0 ? new HomeRows(half, IsAsideIn) : null;
        _lots.Clear();
        (_half, _cells, _homeland) = (half, cells, homeland);
        // Larger yards choose first. The order is the same each time, so that a new building only changes what lies around it.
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

    private static bool IsLotStart(int place, int size) => (place < 0 ? -place - size : place) % Step == FromMiddle;

    private static bool IsAside(GridPosition ground, int half)
    {
        var (fromX, fromY) = (Nearest(ground.X, ground.Size), Nearest(ground.Y, ground.Size));
        var isHidden = ground.X > 0 && ground.Y > 0 && Math.Max(ground.X, ground.Y) < BehindTemple;
        return !isHidden
            && Math.Min(fromX, fromY) >= FromMiddle
            && Math.Max(fromX, fromY) > StreetPlan.SquareHalf
            && Math.Min(ground.X, ground.Y) >= FromWall - half
            && Math.Max(ground.X, ground.Y) + ground.Size <= half - FromWall;
    }

    private static int Nearest(int start, int size) => start >= 0 ? start : -start - size;

    public bool Covers(GridPosition ground) =>
        _covered.Overlaps(ground.Cells().Select(static cell => GridPosition.IndexToGridPosition(cell)));

    /// <summary>Finds room for yards between what stands in the city now.</summary>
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
            // Nothing stands right before a building either.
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
        ShowHomes(_rows?.Choose(open, open.Count * HomeShares[_age - 1] / 100, ground => !cells.IsEmpty(ground)) ?? []);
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
        // Places are counted from beyond the city's edge.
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
        var light = Townscape.AddGlow(view.Owner, "city/lamplight", -LightAhead, LightSize, Castle.LightOrder);
        light.Owner.LocalPosition = new Vector3(home.IsAlongX ? LightAside : -LightAside, -LightAhead, 0);
        light.Alpha = _alpha;
        var hasFire = !home.IsLandmark && (home.Ground.X + home.Ground.Y * 3) % Hearths == 0;
        var smoke = hasFire ? Townscape.AddSmoke(view) : null;
        smoke?.Alpha = _alpha;
        return (view, light, smoke);
    }

    private void Mark(GridPosition ground)
    {
        foreach (var index in ground.Cells())
            _covered.Add(GridPosition.IndexToGridPosition(index));
    }

    // A strip of grass stays between two yards.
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

    // The place alone decides, so that a garden is the same after the next start. No two yards share a square that is one cell wider than they
    // are, and those of neighbouring squares differ.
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
