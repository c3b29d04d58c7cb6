using System.Numerics;

namespace Verdanth;

/// <summary>Houses, lamps, trees and flowers where nobody has built. They make way for whatever the player puts there.</summary>
public sealed class Townscape : Component
{
    private const int HouseSize = 2;

    // Cells from the wall to the houses.
    private const int HouseBelt = 1;

    // How many of a hundred places have a house, a plant or a patch of flowers on them.
    private const int HousePercent = 55;
    private const int HousePercentInRows = 88;
    private const int ParkPlantPercent = 22;
    private const int PlantPercent = 18;
    private const int TownPlantPercent = 32;
    private const int ParkFlowerPercent = 24;
    private const int FlowerPercent = 15;

    // From this age on, homes stand wall to wall.
    private const int RowAge = 3;

    // Cells from one street lamp to the next.
    private const int LampStep = 5;

    // Cells from one plant to the next where plants line a street.
    private const int AvenueStep = 2;

    // From this age on, plants line the streets.
    private const int AvenueAge = 3;

    // Sorting order of patches of flowers: above the city's ground and its unpaved streets, below all paving.
    private const int LawnOrder = -57;

    // One in this many houses has a fire burning, so that its chimney smokes.
    private const int HousesPerFire = 3;
    private const double SmokePictureSeconds = 0.16;
    private const float SmokeScale = 0.42f;

    // How far in front of a lamp its light lies on the ground, in map units. For a house, this is multiplied by the cells of its side.
    private const float LightDistance = 0.1f;

    // Width of the light on the ground in front of a lamp or a house, in map units.
    private const float LightWidth = 1.3f;

    // Map units from a lamp's foot to its flame.
    private const float LanternHeight = 0.46f;

    /// <summary>Tint of blossoms at night. The night's blue light would turn pink into violet, and make lavender look like water.</summary>
    internal static readonly Color PetalsByNight = new(1.18f, 0.85f, 0.64f);

    // What grows and stands between the houses of the first ages. A drawing that is listed twice is used twice as often.
    private static readonly string[] VillagePlants =
    [
        "city/tree",
        "city/tree-apple",
        "city/tree-blossom",
        "city/bush",
        "city/bush-flowers",
        "city/tree",
        "city/tree-cypress",
        "city/flowers",
        "city/cart",
        "city/barrels",
        "city/flowers",
    ];

    // What grows and stands beside the rows of homes in later ages.
    private static readonly string[] PlantsInTown =
    [
        "city/tree",
        "city/bush-flowers",
        "city/tree-blossom",
        "city/tree-cypress",
        "city/bush-flowers",
        "city/bench",
        "city/tree",
        "city/barrels",
        "city/bush",
        "city/cart",
        "city/tree-cypress",
    ];

    private readonly List<(GridPosition Ground, SceneObject View, bool IsHouse)> _spots = [];
    private CityCells? _cells;
    private Homeland _homeland = new();

    [Required]
    public SceneObject Root { get; private set; }

    public void Build(int half, ECivilizationType civilization, int age, CityCells cells, Homeland homeland)
    {
        foreach (var (_, view, _) in _spots)
            view.Destroy();
        _spots.Clear();
        (_cells, _homeland) = (cells, homeland);

        // The seed gives the same town each time, whatever other random numbers the game has drawn.
        var chance = new Random(half * 31 + (int)civilization);
        var taken = new HashSet<(int, int)>();
        foreach (var plot in Plots(half))
        {
            var ground = plot.Cells().Select(static index => GridPosition.IndexToGridPosition(index)).ToArray();
            // The first age has little ground, so the place along its front wall on the right is left to the player.
            var isKeptFree = age == 1 && plot.Y < 0 && plot.X > plot.Y;
            if (
                chance.Next(100) >= (age < RowAge ? HousePercent : HousePercentInRows)
                || isKeptFree
                || !Array.TrueForAll(ground, cell => IsFree(cell.X, cell.Y))
            )
                continue;
            foreach (var cell in ground)
                taken.Add(cell);
            var isAlongX = Math.Max(plot.Y, -plot.Y - HouseSize) > Math.Max(plot.X, -plot.X - HouseSize);
            var look = 1 + chance.Next(3);
            var drawing = age < RowAge ? $"House{(isAlongX ? "" : "Twin")}-{look}" : HomeRows.DrawingOf(new Home(plot, isAlongX));
            var house = Put(plot, $"buildings-{civilization}-{age}/{drawing}");
            if (chance.Next(HousesPerFire) == 0)
                AddSmoke(house);
        }
        for (var x = -half; x < half; x++)
        for (var y = -half; y < half; y++)
            if (IsFree(x, y))
                Plant(new GridPosition(x, y), half, age, chance);

        bool IsFree(int x, int y) => !Castle.IsStreet(x, y) && !Castle.IsBeforeGuardPost(x, y, half) && !taken.Contains((x, y));
    }

    // Returns the places for houses: along the wall, towards its corners. The ground near the gates and the middle is left to the player.
    private static IEnumerable<GridPosition> Plots(int half)
    {
        var edge = half - HouseBelt - HouseSize;
        for (var along = edge; along > half / 3; along -= HouseSize)
            foreach (var (x, y) in new[] { (along, edge), (edge, along) }.Distinct())
            foreach (var mirroredX in new[] { x, -x - HouseSize })
            foreach (var mirroredY in new[] { y, -y - HouseSize })
                // The tower at the front corner would hide the house next to it.
                if (Math.Max(mirroredX, mirroredY) != HouseBelt - half)
                    yield return new GridPosition(mirroredX, mirroredY, HouseSize);
    }

    private void Plant(GridPosition cell, int half, int age, Random chance)
    {
        // Distances from the streets' middle lines, in cells, counted alike on both sides.
        var (x, y) = (Math.Max(cell.X, -1 - cell.X), Math.Max(cell.Y, -1 - cell.Y));
        var (aside, along) = (Math.Min(x, y), Math.Max(x, y));
        if (aside == 1 && (along + 1) % LampStep == 0 && along < half - 1)
        {
            Put(cell, "city/lamp");
            return;
        }
        if (along < LampStep || along == half - 1)
            return;
        if (aside == 1)
        {
            var fromLamp = (along + 1) % LampStep;
            if (age >= AvenueAge && fromLamp % AvenueStep == 0)
                Put(cell, fromLamp == AvenueStep ? "city/tree-cypress" : "city/bush-flowers");
            return;
        }
        var isPark = IsPark(cell.X, cell.Y, half);
        if (
            chance.Next(100)
            < (
                isPark ? ParkPlantPercent
                : age < RowAge ? PlantPercent
                : TownPlantPercent
            )
        )
        {
            var green = age < RowAge ? VillagePlants : PlantsInTown;
            Put(cell, green[chance.Next(green.Length)]);
        }
        else if (_homeland.Ground is null && chance.Next(100) < (isPark ? ParkFlowerPercent : FlowerPercent))
            Put(cell, $"city/lawn-{1 + chance.Next(3)}").SortingOrder = LawnOrder;
    }

    public bool HasHouseOn(GridPosition square) => _spots.Exists(spot => spot.IsHouse && spot.View.Active && spot.Ground.Overlaps(square));

    /// <summary>Sets the colour of each house and plant. `color` returns soot for those near a fire.</summary>
    public void Paint(Func<WorldSprite, Color> color)
    {
        foreach (var (ground, view, isHouse) in _spots)
            if (view.Find<WorldSprite>() is { } sprite)
                sprite.Color = color(sprite) * (isHouse ? HomeRows.ToneAt(ground) : Color.White);
    }

    /// <summary>Shows each house whose ground neither a building nor a street needs.</summary>
    public void ShowHouses(Streets streets)
    {
        foreach (var (ground, view, isHouse) in _spots)
            if (isHouse)
                view.Active = _cells?.IsEmpty(ground) == true && !streets.Crosses(ground);
    }

    /// <summary>
    /// Shows the lamps and plants that have room. They make way for buildings, even for those right in front of them, and for streets,
    /// paths and yards.
    /// </summary>
    public void ShowPlants(Streets streets, Yards? yards)
    {
        foreach (var (ground, view, isHouse) in _spots)
            if (!isHouse)
                view.Active =
                    _cells?.IsEmpty(new GridPosition(ground.X - 1, ground.Y - 1, ground.Size + 1)) == true
                    && !streets.Crosses(ground)
                    && !streets.HasPath(ground)
                    && yards?.Covers(ground) != true;
    }

    // Whether a cell belongs to a park. Parks lie where the sum of three long waves over the grid is high, which gives them irregular
    // shapes.
    private static bool IsPark(int x, int y, int half) =>
        MathF.Sin(x * 0.62f + half) + MathF.Sin(y * 0.57f + half * 1.7f) + MathF.Sin((x + y) * 0.33f - half) > 0.95f;

    private WorldSprite Put(GridPosition ground, string address)
    {
        address = _homeland.Of(address);
        var one = SceneObject.Detached(address, active: false);
        var isBlossom = address == "city/tree-blossom";
        var sprite = one.Add(new WorldSprite { HasPanes = !isBlossom, ByNight = isBlossom ? PetalsByNight : Color.White });
        sprite.Sprite = Assets.Get<Sprite>(address).EndWith(one.Life).Value;
        one.LocalPosition = GridPosition.GridPositionToLocalPosition(ground.X + ground.Size / 2f, ground.Y + ground.Size / 2f);
        var isHouse = address.StartsWith("buildings-", StringComparison.Ordinal);
        if (isHouse)
            AddGlow(one, "city/lamplight", -LightDistance * ground.Size, LightWidth, Castle.LightOrder);
        if (address == "city/lamp")
            LightLamp(one);
        one.Place(Root);
        if (isHouse)
            sprite.Color = HomeRows.ToneAt(ground);
        _spots.Add((ground, one, isHouse));
        return sprite;
    }

    /// <summary>Adds a lamp's flame, and its light on the ground.</summary>
    internal static (WorldSprite Flame, WorldSprite Pool) LightLamp(SceneObject lamp)
    {
        // Lamp and flame are sorted as a group, so that whatever stands in front of the lamp covers its flame too.
        lamp.Add<WorldGroup>();
        return (
            AddGlow(lamp, "city/lantern", LanternHeight, 0, 1),
            AddGlow(lamp, "city/lamplight", -LightDistance, LightWidth, Castle.LightOrder)
        );
    }

    // Adds smoke to a house. Its chimney is the highest point of its drawing, over the middle of its ground.
    internal static WorldSprite? AddSmoke(WorldSprite house)
    {
        if (house.Sprite is not { } drawing)
            return null;
        var smoke = SceneObject.Detached("Smoke");
        smoke.LocalPosition = new Vector3(0, (drawing.Drawn.Top - drawing.Pivot.Y * drawing.Size.Y) / WorldSprite.PointsToUnit, 0);
        smoke.LocalScale = new Vector3(SmokeScale, SmokeScale, 1);
        var sprite = smoke.Add(new WorldSprite { SortingOrder = 2 });
        smoke.Add(new FlipBook { StartsAnywhere = true, Interval = SmokePictureSeconds }).Show(FieldSprites.GetBook("city/steam"));
        smoke.Place(house.Owner);
        return sprite;
    }

    /// <summary>
    /// Adds a light that shines at night, `above` map units over an object's position. A `width` of 0 leaves the light as wide as its
    /// drawing.
    /// </summary>
    internal static WorldSprite AddGlow(SceneObject place, string address, float above, float width, int order)
    {
        var light = SceneObject.Detached("Light");
        light.LocalPosition = new Vector3(0, above, 0);
        var sprite = light.Add(
            new WorldSprite
            {
                Size = new Vector2(width, 0),
                Glows = true,
                SortingOrder = order,
                LeavesGroup = order < 0,
            }
        );
        sprite.Sprite = Assets.Get<Sprite>(address).EndWith(light.Life).Value;
        light.Place(place);
        return sprite;
    }
}
