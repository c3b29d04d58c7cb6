using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The land before a city's walls: lanes that run on from the gates, fields beside them, and woods that frame it all.</summary>
public sealed class Outskirts : Component
{
    private const int LaneOrder = -58,
        FlowerOrder = -57,
        FireflyOrder = 5;

    // In cells from the wall: how far lanes run and woods stand; over the last few a lane is lost in the grass.
    private const int Reach = 20,
        LaneEnd = 6;

    // Cells from one grove to the next, and how near to a lane's or a farm's middle one may stand.
    private const float GroveStep = 3.1f,
        LaneMargin = 3.4f,
        FarmMargin = 4.1f;

    private const float GateLight = 2.8f,
        LaneWidth = 1.05f,
        LanePictureLength = 10;

    // Woods grow darker away from the city, which leads the eye to it.
    private static readonly Color DeepWood = Color.Parse("#98b8c0");
    private static readonly string[] Trees = ["oak", "mixed", "fir"];
    private static readonly Vector2[] Gates = [new(1, 0), new(-1, 0), new(0, 1), new(0, -1)];

    // The gate that it lies before, cells from the wall, and cells from the gate to the left as one leaves.
    private static readonly (string Drawing, int Gate, float Out, float Aside)[] Farms =
    [
        ("wheat", 1, 3.2f, 3.8f),
        ("greens", 1, 3.2f, -3.9f),
        ("wheat", 1, 3.2f, -8),
        ("blossoms", 1, 3.2f, 8.1f),
        ("pond", 3, 4, -5),
        ("pasture", 3, 4.2f, 5.2f),
        ("blossoms", 0, 3.4f, -4.2f),
        ("wheat", 2, 3.2f, 4.2f),
    ];

    private readonly List<WorldSprite> _sprites = [];
    private readonly List<(WorldLine Line, float EndAlpha)> _lanes = [];
    private readonly List<Vector2> _farms = [];
    private int _half;

    public void Build(int half)
    {
        foreach (var old in Owner.Children.ToArray())
            old.DestroyNow();
        _sprites.Clear();
        _lanes.Clear();
        _farms.Clear();
        _half = half;
        foreach (var gate in Gates)
        {
            AddLane(gate, -1, Reach - LaneEnd, 1);
            AddLane(gate, Reach - LaneEnd, Reach, 0);
            if (Put("city/lamplight", Before(gate, 0.4f, 0), Castle.LightOrder) is { } torchlight)
                (torchlight.Glows, torchlight.Size) = (true, new Vector2(GateLight, 0));
        }
        foreach (var (drawing, gate, away, aside) in Farms)
        {
            _farms.Add(Before(Gates[gate], away, aside));
            Put($"city/farm-{drawing}", _farms[^1]);
        }
        Plant();
    }

    /// <summary>From 1, all there, to 0, gone.</summary>
    public void Fade(float alpha)
    {
        Owner.Active = alpha > 0;
        foreach (var sprite in _sprites)
            sprite.Alpha = alpha;
        foreach (var (lane, endAlpha) in _lanes)
            (lane.StartColor, lane.EndColor) = (Color.White.WithAlpha(alpha), Color.White.WithAlpha(alpha * endAlpha));
    }

    private Vector2 Before(Vector2 gate, float away, float aside) => gate * (_half + away) + new Vector2(-gate.Y, gate.X) * aside;

    // A lane leaves its gate straight and begins to wind.
    private static float Bend(float away) => MathF.Sin(away * 0.42f) * MathF.Min(away * away * 0.02f, 1.3f);

    private void AddLane(Vector2 gate, int from, int to, float endAlpha)
    {
        var lane = SceneObject
            .Detached("Lane")
            .Add(
                new WorldLine
                {
                    IsLit = true,
                    Width = LaneWidth,
                    Texture = FieldSprites.Get("ground/road")?.Texture,
                    TextureLength = LanePictureLength,
                    EndColor = Color.White.WithAlpha(endAlpha),
                    SortingOrder = LaneOrder,
                }
            );
        lane.SetPoints([.. Enumerable.Range(from, to - from + 1).Select(away => Local(Before(gate, away, Bend(away))))]);
        lane.Owner.Place(Owner);
        _lanes.Add((lane, endAlpha));
    }

    private void Plant()
    {
        // The same woods each time.
        var chance = new Random(_half);
        var isDesert = TerrainManager.Instance.GetThemeTypeToPosition(MathUtil.SwizzleXY(Owner.Position)) == ThemeType.Desert;
        for (float x = -_half - Reach; x < _half + Reach; x += GroveStep)
        for (float y = -_half - Reach; y < _half + Reach; y += GroveStep)
        {
            var cell = new Vector2(x + chance.NextSingle() * 1.4f, y + chance.NextSingle() * 1.4f);
            var fromWall = Vector2.Max(Vector2.Abs(cell) - new Vector2(_half), Vector2.Zero).Length();
            if (fromWall < 1.5f || fromWall > Reach - 2 * chance.NextSingle() || !IsOpen(cell))
                continue;
            // Woods come near behind the city, and keep away before it, where they would hide the wall.
            var clearing = (cell.X + cell.Y > 0 ? 4.2f : 7.5f) + 2.2f * MathF.Sin(cell.X * 0.45f + 1) * MathF.Sin(cell.Y * 0.4f);
            var kind = Trees[(int)(1.5f + 1.4f * MathF.Sin(cell.X * 0.19f - cell.Y * 0.23f + 1))];
            if (fromWall > clearing)
                Put(isDesert ? $"woods/palm-{1 + chance.Next(2)}" : $"woods/{kind}-{1 + chance.Next(3)}", cell)?.Color = Color.Mix(
                    Color.White,
                    DeepWood,
                    Math.Clamp((fromWall - 3) / 9, 0, 1)
                );
            else if (fromWall > 2.5f && chance.Next(2) == 0)
                Put($"city/copse-{2 + chance.Next(4)}", cell);
            else
            {
                Put($"city/lawn-{1 + chance.Next(3)}", cell, FlowerOrder);
                Put("city/fireflies", cell, FireflyOrder)?.Glows = true;
            }
        }
    }

    private bool IsOpen(Vector2 cell) =>
        MathF.Min(MathF.Abs(cell.X), MathF.Abs(cell.Y)) > LaneMargin
        && _farms.TrueForAll(farm => Vector2.Distance(farm, cell) > FarmMargin);

    private static Vector3 Local(Vector2 cell) => GridPosition.GridPositionToLocalPosition(cell.X, cell.Y);

    /// <summary>Null where a river or a road of the map runs.</summary>
    private WorldSprite? Put(string address, Vector2 cell, int order = 0)
    {
        if (TerrainManager.Instance.IsBare(MathUtil.SwizzleXY(Owner.Position + Local(cell)), 2))
            return null;
        var one = SceneObject.Detached(address);
        var sprite = one.Add(new WorldSprite { SortingOrder = order });
        sprite.Sprite = FieldSprites.Get(address);
        one.LocalPosition = Local(cell);
        one.Place(Owner);
        _sprites.Add(sprite);
        return sprite;
    }
}
