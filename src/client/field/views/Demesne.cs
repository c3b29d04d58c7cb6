using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// A city's fields on trodden earth, with its people's own crops, and the lanes that lead from its two gates: to the nearest road, or out into
/// the meadows, where they are lost in the grass. They start at the gates whatever the size of the city's picture.
/// </summary>
public sealed class Demesne : Component
{
    // Of the picture, from its middle; and how wide a lane is there.
    private static readonly Vector2 RightGate = new(0.76f, -0.38f);
    private const float Breadth = 0.19f;

    // Units within which a road is led to.
    private const float RoadReach = 130;

    // Sizes of the picture: how far a lane runs straight on from its gate, and its length where it leads nowhere.
    private const float Straight = 1.1f;
    private const float Shortest = 3.4f;

    // Units that a lane strays to each side, and points along it.
    private const float Straying = 3.2f;
    private const int Points = 26;

    // From the middle of a field to the middle of a road beside it, in sizes of the picture.
    private const float FieldRoom = 0.35f;

    private const float FadeSeconds = 0.35f;

    // Where the fields lie, by the city's place: in cells of its picture from the middle, to the upper right and to the upper left.
    private static readonly Vector2[][] Layouts =
    [
        [new(-4.7f, 2), new(-4.6f, -1.9f), new(2, -4.7f), new(-1.8f, -4.6f), new(4.7f, -1.6f)],
        [new(-4.6f, 2.3f), new(-6.8f, 2.1f), new(-1.4f, 4.8f), new(2.1f, -4.6f), new(4.4f, -4.7f)],
        [new(2.2f, -4.7f), new(2.4f, -6.7f), new(-1.9f, -4.6f), new(-4.7f, 1.9f), new(4.8f, 1.8f)],
        [new(-4.6f, -2), new(-4.8f, 4.3f), new(-4.7f, 2.2f), new(4.7f, -2), new(2.2f, -4.6f)],
    ];

    /// <summary>Trodden earth, on which the fields lie too: one for each place of a layout.</summary>
    [Required]
    private WorldSprite _earth = null!;

    private List<WorldSprite> _fields = [];

    [Required]
    private WorldLine _left = null!;

    [Required]
    private WorldLine _right = null!;

    private readonly Vector3[] _points = new Vector3[Points];
    private Matrix4x4 _laid;
    private (Vector2 Place, ECivilizationType People)? _tilled;
    private Vector2? _road;
    private int _roads;
    private City? _city;
    private float _alpha = 1;

    /// <summary>The middles of the fields around a city at this place, in cells of its picture.</summary>
    public static Vector2[] FieldsAt(Vector2 city)
    {
        var layout = Layouts[(int)(Noise.At((int)city.X, (int)city.Y, 3) * Layouts.Length)];
        return Array.ConvertAll(layout, static cell => new Vector2((cell.X - cell.Y) / 4, (cell.X + cell.Y) / 8));
    }

    protected override void OnCreated() => _fields = _earth.Owner.FindAllBelow<WorldSprite>(includeSelf: false);

    protected override void OnActivated()
    {
        var texture = FieldSprites.Get("ground/footpath")?.Texture;
        (_left.Texture, _right.Texture) = (texture, texture);
        _laid = default;
        _tilled = null;
        _city = FindAbove<City>();
    }

    protected override void OnFrame()
    {
        var roads = TerrainManager.Instance.RoadWays;
        var step = (float)GameClock.Delta / FadeSeconds;
        var alpha = Math.Clamp(_city?.PictureAlpha ?? 1, _alpha - step, _alpha + step);
        if (_laid == Owner.ToWorld && _roads == roads.Count && _alpha == alpha)
            return;
        _alpha = alpha;
        _earth.Alpha = alpha;
        foreach (var field in _fields)
            field.Alpha = alpha;
        var place = MathUtil.SwizzleXY(Owner.Position);
        var people = _city?.CityObjectData?.CivilType ?? default;
        if (_tilled != (place, people) || _roads != roads.Count)
        {
            (_tilled, _road) = ((place, people), FindRoad(place));
            Till(place, VillageResource.Instance.HomelandOf(people).Crops);
        }
        (_laid, _roads) = (Owner.ToWorld, roads.Count);
        Lay(place);
    }

    private void Till(Vector2 place, List<AssetRef<Sprite>> crops)
    {
        var (x, y) = ((int)place.X, (int)place.Y);
        var places = FieldsAt(place);
        var first = (int)(Noise.At(x, y, 4) * crops.Count);
        for (var i = 0; i < places.Length; i++)
        {
            var field = _fields[i];
            field.Sprite = crops.Count == 0 ? null : FieldSprites.Get(crops[(first + i) % crops.Count].Address);
            // As drawn they are longer towards the upper right; they lie along the wall.
            field.Mirror = places[i].X * places[i].Y > 0;
            field.Owner.LocalPosition = new Vector3(places[i], 0);
        }
    }

    private void Lay(Vector2 middle)
    {
        var size = Owner.Scale.X;
        foreach (var field in _fields)
            field.Owner.Active = !IsOnRoad(MathUtil.SwizzleXY(field.Owner.LocalPosition) * size, middle, size);
        // The gate on the road's side has the lane to it.
        var side = _road?.X > middle.X ? 1 : -1;
        var (first, second) = side > 0 ? (_right, _left) : (_left, _right);
        var gate = RightGate * new Vector2(side, 1);
        var otherGate = RightGate * new Vector2(-side, 1);
        Lay(first, middle, gate, _road ?? middle + new Vector2(side * 0.62f, -0.78f) * Shortest * size, isFading: _road is null);
        var end = middle + new Vector2(-side * 0.78f, -0.62f) * Shortest * size;
        Lay(second, middle, otherGate, end, isFading: true);
    }

    // The road passes the city where it is nearest to it.
    private bool IsOnRoad(Vector2 field, Vector2 middle, float size) =>
        _road is { } road && Vector2.Dot(field, Geometry.Direction(road - middle)) + FieldRoom * size > Vector2.Distance(road, middle);

    private void Lay(WorldLine line, Vector2 middle, Vector2 gate, Vector2 end, bool isFading)
    {
        var size = Owner.Scale.X;
        var start = middle + gate * size;
        var onward = start + Geometry.Direction(gate) * Straight * size;
        var before = Vector2.Lerp(end, onward, 0.4f);
        var across = Geometry.Direction(end - start);
        across = new Vector2(-across.Y, across.X) * Straying;
        for (var i = 0; i < Points; i++)
        {
            var part = i / (Points - 1f);
            var (first, second, third) = (
                Vector2.Lerp(start, onward, part),
                Vector2.Lerp(onward, before, part),
                Vector2.Lerp(before, end, part)
            );
            var place = Vector2.Lerp(Vector2.Lerp(first, second, part), Vector2.Lerp(second, third, part), part);
            var freedom = MathF.Min(part * 3, 1) * MathF.Min((1 - part) * 4, 1);
            _points[i] = new Vector3(place + across * Noise.Swing(place, 16, 12) * freedom, 0);
        }
        line.Width = Breadth * size;
        line.TextureLength = line.Width * 8;
        (line.StartColor, line.EndColor) = (Color.White.WithAlpha(_alpha), Color.White.WithAlpha(isFading ? 0 : _alpha));
        line.SetPoints(_points);
    }

    // None beyond a river or a ridge.
    private static Vector2? FindRoad(Vector2 city)
    {
        var (nearest, distance) = (Vector2.Zero, RoadReach);
        foreach (var way in TerrainManager.Instance.RoadWays)
        foreach (var place in way.Places)
        {
            var away = Vector2.Distance(place, city);
            if (away < distance)
                (nearest, distance) = (place, away);
        }
        if (distance == RoadReach || TerrainManager.Instance.MapInfo is not { } map)
            return null;
        for (var part = 0.1f; part < 1; part += 0.1f)
        {
            var between = Vector2.Lerp(city, nearest, part);
            if (map.Rivers.Exists(river => river.Bed.Floods(between, 8)) || TerrainManager.Instance.IsRocky(between, 8))
                return null;
        }
        return nearest;
    }
}
