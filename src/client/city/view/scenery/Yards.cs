using Engine;

namespace Verdanth;

/// <summary>
/// What people keep on ground that nobody has built on: orchards, beds, hens, linen in the sun. Yards give way to whatever the player puts
/// there, and are out of sight while a place for something is chosen.
/// </summary>
public sealed class Yards : Component
{
    // Cells from the middle, where lamps and flowers stand; and from the wall, whose upper edge would cut what stands right before it.
    private const int FromMiddle = 2,
        FromWall = 1;

    // Lots lie in rows, as far apart as those of a town's buildings.
    private const int Step = 4;

    private const double FadeSeconds = 0.25;

    private static readonly string[] Large = ["orchard", "washing", "kitchen", "geese", "hay", "roses", "bees", "hens"],
        Small = ["trees", "linen", "beds", "cart", "stall", "wood"];

    private readonly List<Lot> _lots = [];
    private readonly HashSet<(int X, int Y)> _covered = [];
    private CityCells? _cells;
    private float _alpha = 1;
    private int _half;

    [Required]
    private CastleGrid _grid = null!;

    /// <summary>A place for a yard. What it shows is made when it is first seen.</summary>
    private sealed record Lot(GridPosition Ground, string Address)
    {
        public WorldSprite? View { get; set; }
    }

    public void Build(int half, CityCells cells)
    {
        foreach (var lot in _lots)
            lot.View?.Owner.Destroy();
        _lots.Clear();
        (_half, _cells) = (half, cells);
        // Larger yards choose first. The order is the same each time, so that a new building only changes what lies around it.
        var chance = new Random(half);
        foreach (var (size, kinds) in new[] { (3, Large), (2, Small) })
        {
            var places =
                from x in Enumerable.Range(-half, 2 * half - size + 1)
                from y in Enumerable.Range(-half, 2 * half - size + 1)
                let ground = new GridPosition(x, y, size)
                where IsAside(ground)
                orderby IsInRow(ground) descending, chance.Next()
                select ground;
            foreach (var ground in places)
                _lots.Add(new Lot(ground, $"city/{(size == 3 ? "yard" : "corner")}-{KindAt(ground, kinds)}"));
        }
    }

    /// <summary>Neighbours keep different things.</summary>
    private static string KindAt(GridPosition ground, string[] kinds)
    {
        var (column, row) = ((ground.X + 64) / Step, (ground.Y + 64) / Step);
        return kinds[(column * 3 + row * 5) % kinds.Length];
    }

    private static bool IsInRow(GridPosition ground) => IsLotStart(ground.X, ground.Size) && IsLotStart(ground.Y, ground.Size);

    private static bool IsLotStart(int place, int size) => (place < 0 ? -place - size : place) % Step == FromMiddle;

    private bool IsAside(GridPosition ground)
    {
        var (fromX, fromY) = (Nearest(ground.X, ground.Size), Nearest(ground.Y, ground.Size));
        return Math.Min(fromX, fromY) >= FromMiddle
            && Math.Max(fromX, fromY) > StreetPlan.SquareHalf
            && Math.Min(ground.X, ground.Y) >= FromWall - _half
            && Math.Max(ground.X, ground.Y) + ground.Size <= _half - FromWall;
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
            if (cells.IsEmpty(cell.Index) && !streets.IsStreet(x, y) && !streets.HasPath(cell) && !streets.IsDoor(x, y) && !hasHouse(cell))
                open.Add((x, y));
        }
        foreach (var lot in _lots)
        {
            var isOpen = lot.Ground.Cells().All(index => open.Contains(GridPosition.IndexToGridPosition(index)));
            if (isOpen)
                Cover(lot.Ground, open);
            if (isOpen && lot.View is null)
                lot.View = MakeView(lot);
            lot.View?.Owner.Active = isOpen;
        }
    }

    // A strip of grass stays between two yards.
    private void Cover(GridPosition ground, HashSet<(int X, int Y)> open)
    {
        foreach (var index in ground.Cells())
            _covered.Add(GridPosition.IndexToGridPosition(index));
        foreach (var index in new GridPosition(ground.X - 1, ground.Y - 1, ground.Size + 2).Cells())
            open.Remove(GridPosition.IndexToGridPosition(index));
    }

    private WorldSprite MakeView(Lot lot)
    {
        var (ground, address) = lot;
        var view = SceneObject.Detached(address).Add(new WorldSprite { Alpha = _alpha });
        view.Sprite = Assets.Get<Sprite>(address).EndWith(view.Life).Value;
        view.Owner.LocalPosition = GridPosition.GridPositionToLocalPosition(ground.X + ground.Size / 2f, ground.Y + ground.Size / 2f);
        view.Owner.Place(Owner);
        return view;
    }

    protected override void OnFrame()
    {
        var wanted = _grid.ShowsFreeGround ? 0 : 1;
        if (_alpha == wanted)
            return;
        var step = (float)(GameClock.Delta / FadeSeconds);
        _alpha = Math.Clamp(wanted, _alpha - step, _alpha + step);
        foreach (var lot in _lots)
            lot.View?.Alpha = _alpha;
    }
}
