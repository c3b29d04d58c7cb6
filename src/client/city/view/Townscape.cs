using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// Houses, trees and flowers where nobody has built. They give way to whatever the player puts there.
public sealed class Townscape : Component
{
    private const int HouseSize = 2;

    // The part of the way from the wall to the middle where people live, and how many of a hundred free places there have a house, or elsewhere something green.
    private const int HousePart = 3, Houses = 18, Plants = 14;

    // How many cells the clearing around the city is wide, and tries to plant something there for each cell of half a side.
    private const int Clearing = 9, Outside = 4;

    // Before a house, and under a lamp.
    private const float LightAhead = 0.12f, LightSize = 1.8f;

    private static readonly string[] Green = ["city/tree", "city/tree-apple", "city/tree-blossom", "city/bush", "city/bush-flowers", "city/flowers", "city/tree", "city/tree-cypress"];
    private static readonly string[] Wild = ["city/tree-pine", "city/tree-pine", "city/tree", "city/bush", "city/rock", "city/tree-pine"];
    private static readonly string[] Things = ["city/lamp", "city/well", "city/bench", "city/crates", "city/barrels", "city/cart"];

    private readonly List<(GridPosition Ground, SceneObject View)> _spots = [];
    private IDisposable? _listening;
    private CityCells? _cells;
    private bool _isStale;

    [Required] public SceneObject Root { get; private set; } = null!;

    public void Build(int half, ECivilizationType civilization, int age, CityCells cells)
    {
        foreach (var (_, view) in _spots) view.Destroy();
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
                if (!IsFree(x, y)) continue;
                var fromWall = Math.Min(Math.Min(x + half, half - 1 - x), Math.Min(y + half, half - 1 - y));
                var isHouse = fromWall < half / HousePart && chance.Next(100) < Houses && IsFree(x + 1, y) && IsFree(x, y + 1) && IsFree(x + 1, y + 1);
                if (isHouse)
                {
                    foreach (var cell in new GridPosition(x, y, HouseSize).Cells()) taken.Add(GridPosition.IndexToGridPosition(cell));
                    Put(new GridPosition(x, y, HouseSize), $"buildings-{civilization}-{age}/House-{1 + chance.Next(3)}");
                }
                else if (chance.Next(100) < Plants)
                {
                    taken.Add((x, y));
                    var isBesideStreet = Castle.IsStreet(x + 1, y) || Castle.IsStreet(x - 1, y) || Castle.IsStreet(x, y + 1) || Castle.IsStreet(x, y - 1);
                    var kinds = isBesideStreet && chance.Next(2) == 0 ? Things : Green;
                    Put(new GridPosition(x, y), kinds[chance.Next(kinds.Length)]);
                }
            }
        // Outside the walls, but not before the gates.
        for (var i = 0; i < Outside * half; i++)
        {
            var (x, y) = (chance.Next(-half - Clearing, half + Clearing), chance.Next(-half - Clearing, half + Clearing));
            var isOutside = Math.Max(Math.Max(x, y), -1 - Math.Min(x, y)) > half;
            if (isOutside && x is < -2 or > 1 && y is < -2 or > 1 && taken.Add((x, y))) Put(new GridPosition(x, y), Wild[chance.Next(Wild.Length)]);
        }
        _isStale = true;

        bool IsFree(int x, int y) => x < half && y < half && !Castle.IsStreet(x, y) && !Castle.IsBeforeGuardPost(x, y, half) && !taken.Contains((x, y));
    }

    protected override void OnLateFrame()
    {
        if (!_isStale || _cells is not { } cells) return;
        _isStale = false;
        foreach (var (ground, view) in _spots) view.Active = cells.IsEmpty(ground);
    }

    private void Put(GridPosition ground, string address)
    {
        var one = SceneObject.Detached(address, active: false);
        one.Add<WorldSprite>().Sprite = Assets.Get<Sprite>(address).EndWith(one.Life).Value;
        one.LocalPosition = GridPosition.GridPositionToLocalPosition(ground.X + ground.Size / 2f, ground.Y + ground.Size / 2f);
        if (ground.Size == HouseSize || address == "city/lamp") AddLight(one, ground.Size);
        one.Place(Root);
        _spots.Add((ground, one));
    }

    private static void AddLight(SceneObject place, int size)
    {
        place.Add<WorldGroup>();
        var light = SceneObject.Detached("Light");
        light.LocalPosition = new Vector3(0, -LightAhead * size, 0);
        var sprite = light.Add<WorldSprite>();
        (sprite.Sprite, sprite.Size, sprite.Glows, sprite.SortingOrder) = (Assets.Get<Sprite>("map/glow").EndWith(light.Life).Value, new Vector2(LightSize, 0), true, 1);
        light.Place(place);
    }
}
