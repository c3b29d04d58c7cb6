using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>Houses, trees and flowers where nobody has built. They give way to whatever the player puts there.</summary>
public sealed class Townscape : Component
{
    private const int HouseSize = 2;

    // The part of the way from the wall to the middle where people live, and how many of a hundred free places there have a house.
    private const int HousePart = 3,
        Houses = 14;

    // How many of a hundred free places have something on them: in a park, beside a street, elsewhere.
    private const int ParkPlants = 26,
        StreetThings = 20,
        Plants = 4;

    // Above the city's ground, below its streets.
    private const int LawnOrder = -57;

    // Of the homes, one in so many has a fire burning.
    private const int Hearths = 2;
    private const double SmokePace = 0.16;
    private const float SmokeSize = 0.42f;

    // Before a house, and under a lamp.
    private const float LightAhead = 0.1f,
        LightSize = 1.7f;

    private static readonly string[] Green =
    [
        "city/tree",
        "city/tree-apple",
        "city/tree-blossom",
        "city/bush",
        "city/bush-flowers",
        "city/flowers",
        "city/tree",
        "city/tree-cypress",
    ];
    private static readonly string[] Things =
    [
        "city/lamp",
        "city/lamp",
        "city/lamp",
        "city/well",
        "city/bench",
        "city/crates",
        "city/barrels",
        "city/cart",
    ];

    private readonly List<(GridPosition Ground, SceneObject View)> _spots = [];
    private IDisposable? _listening;
    private CityCells? _cells;
    private bool _isStale;

    [Required]
    public SceneObject Root { get; private set; } = null!;

    public void Build(int half, ECivilizationType civilization, int age, CityCells cells)
    {
        foreach (var (_, view) in _spots)
            view.Destroy();
        _spots.Clear();
        _cells = cells;
        _listening?.Dispose();
        _listening = cells.Changed.Listen(Life, () => _isStale = true);

        // The same town each time, whatever the order of the game's other chances.
        var chance = new Random(half * 31 + (int)civilization);
        var taken = new HashSet<(int, int)>();
        for (var x = -half; x < half; x++)
        for (var y = -half; y < half; y++)
        {
            if (!IsFree(x, y))
                continue;
            var fromWall = Math.Min(Math.Min(x + half, half - 1 - x), Math.Min(y + half, half - 1 - y));
            var isCorner = Math.Min(x + half, half - 1 - x) + Math.Min(y + half, half - 1 - y) < 3;
            var isHouse =
                !isCorner
                && fromWall < half / HousePart
                && chance.Next(100) < Houses
                && IsFree(x + 1, y)
                && IsFree(x, y + 1)
                && IsFree(x + 1, y + 1);
            if (isHouse)
            {
                foreach (var cell in new GridPosition(x, y, HouseSize).Cells())
                    taken.Add(GridPosition.IndexToGridPosition(cell));
                var house = Put(new GridPosition(x, y, HouseSize), $"buildings-{civilization}-{age}/House-{1 + chance.Next(3)}");
                house.HasPanes = true;
                if (chance.Next(Hearths) == 0)
                    AddSmoke(house);
                continue;
            }
            var isPark = IsPark(x, y, half);
            var isBesideStreet =
                Castle.IsStreet(x + 1, y) || Castle.IsStreet(x - 1, y) || Castle.IsStreet(x, y + 1) || Castle.IsStreet(x, y - 1);
            if (isPark)
                Put(new GridPosition(x, y), $"city/lawn-{1 + chance.Next(3)}").SortingOrder = LawnOrder;
            if (
                isCorner
                || chance.Next(100)
                    >= (
                        isPark ? ParkPlants
                        : isBesideStreet ? StreetThings
                        : Plants
                    )
            )
                continue;
            taken.Add((x, y));
            var kinds = isBesideStreet && !isPark ? Things : Green;
            Put(new GridPosition(x, y), kinds[chance.Next(kinds.Length)]);
        }
        _isStale = true;

        bool IsFree(int x, int y) =>
            x < half && y < half && !Castle.IsStreet(x, y) && !Castle.IsBeforeGuardPost(x, y, half) && !taken.Contains((x, y));
    }

    public bool HasHouseOn(GridPosition square) =>
        _spots.Exists(spot => spot.Ground.Size == HouseSize && spot.View.Active && spot.Ground.Overlaps(square));

    protected override void OnLateFrame()
    {
        if (!_isStale || _cells is not { } cells)
            return;
        _isStale = false;
        foreach (var (ground, view) in _spots)
            view.Active = cells.IsEmpty(ground);
    }

    // Green lies together where slow waves over the grid meet.
    private static bool IsPark(int x, int y, int half) =>
        MathF.Sin(x * 0.62f + half) + MathF.Sin(y * 0.57f + half * 1.7f) + MathF.Sin((x + y) * 0.33f - half) > 0.95f;

    private WorldSprite Put(GridPosition ground, string address)
    {
        var one = SceneObject.Detached(address, active: false);
        var sprite = one.Add<WorldSprite>();
        sprite.Sprite = Assets.Get<Sprite>(address).EndWith(one.Life).Value;
        one.LocalPosition = GridPosition.GridPositionToLocalPosition(ground.X + ground.Size / 2f, ground.Y + ground.Size / 2f);
        if (ground.Size == HouseSize || address == "city/lamp")
            AddLight(one, ground.Size);
        one.Place(Root);
        _spots.Add((ground, one));
        return sprite;
    }

    // A house's chimney is its highest point, over the middle of its ground.
    private static void AddSmoke(WorldSprite house)
    {
        if (house.Sprite is not { } drawing)
            return;
        var smoke = SceneObject.Detached("Smoke");
        smoke.LocalPosition = new Vector3(0, (drawing.Drawn.Top - drawing.Pivot.Y * drawing.Size.Y) / WorldSprite.PointsToUnit, 0);
        smoke.LocalScale = new Vector3(SmokeSize, SmokeSize, 1);
        smoke.Add<WorldSprite>().SortingOrder = 2;
        smoke.Add(new FlipBook { StartsAnywhere = true, Interval = SmokePace }).Show(FieldSprites.GetBook("city/steam"));
        smoke.Place(house.Owner);
    }

    private static void AddLight(SceneObject place, int size)
    {
        var light = SceneObject.Detached("Light");
        light.LocalPosition = new Vector3(0, -LightAhead * size, 0);
        var sprite = light.Add<WorldSprite>();
        (sprite.Sprite, sprite.Size, sprite.Glows, sprite.SortingOrder) = (
            Assets.Get<Sprite>("city/lamplight").EndWith(light.Life).Value,
            new Vector2(LightSize, 0),
            true,
            Castle.LightOrder
        );
        light.Place(place);
    }
}
