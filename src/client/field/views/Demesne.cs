using System.Numerics;

namespace Verdanth;

/// <summary>
/// A city's farm fields on trodden earth, with the crops of its civilization, and a lane from each of the two gates at the city's front.
/// One lane leads to the nearest road, if there is one near the city. Otherwise it ends in the meadows, as the other lane always does.
/// </summary>
public sealed class Demesne : Component
{
    // Where the right gate is, from the city's middle, in map units for a city's picture at scale 1.
    private static readonly Vector2 RightGate = new(0.76f, -0.38f);

    // In map units for a city's picture at scale 1.
    private const float LaneWidth = 0.19f;

    // A lane leads to a road if the road is no farther from the city than this, in map units.
    private const float MostRoadDistance = 130;

    // How far a lane runs straight on from its gate, in map units for a city's picture at scale 1.
    private const float StraightLength = 1.1f;

    // The length of a lane that leads to no road, in map units for a city's picture at scale 1.
    private const float OpenLaneLength = 3.4f;

    // How far a lane bends away from the straight line to each side, in map units.
    private const float LaneSway = 3.2f;

    // How many points the line of a lane has.
    private const int LanePoints = 26;

    // The least distance from the middle of a farm field to the middle of a road, in map units for a city's picture at scale 1.
    private const float LeastFromRoad = 0.35f;

    private const float FadeSeconds = 0.35f;

    // The possible layouts of the farm fields. The city's position decides which one is used. Each field is given by two distances from the
    // middle of the city's picture: the first to the upper right, the second to the upper left. They are counted in cells of a grid that is
    // seen at an angle. For a city's picture at scale 1, a cell is 0.5 map units wide and 0.25 deep.
    private static readonly Vector2[][] Layouts =
    [
        [new(-4.7f, 2), new(-4.6f, -1.9f), new(2, -4.7f), new(-1.8f, -4.6f), new(4.7f, -1.6f)],
        [new(-4.6f, 2.3f), new(-6.8f, 2.1f), new(-1.4f, 4.8f), new(2.1f, -4.6f), new(4.4f, -4.7f)],
        [new(2.2f, -4.7f), new(2.4f, -6.7f), new(-1.9f, -4.6f), new(-4.7f, 1.9f), new(4.8f, 1.8f)],
        [new(-4.6f, -2), new(-4.8f, 4.3f), new(-4.7f, 2.2f), new(4.7f, -2), new(2.2f, -4.6f)],
    ];

    // The trodden earth around the city. Its children in the scene are the drawings of the farm fields, as many as each row of `Layouts`
    // has positions.
    [Required]
    private WorldSprite _earth;

    private List<WorldSprite> _fields = [];

    [Required]
    private WorldLine _left;

    [Required]
    private WorldLine _right;

    private readonly Vector3[] _points = new Vector3[LanePoints];
    private Matrix4x4 _laid;
    private (Vector2 Place, ECivilizationType People)? _tilled;
    private Vector2? _road;
    private int _roads;
    private City? _city;
    private float _alpha = 1;

    /// <summary>
    /// Returns the middles of the farm fields around a city at the position `city`. They are offsets from the city's middle, in map units
    /// for a city's picture at scale 1.
    /// </summary>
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

    // Gives each field its position and its crop.
    private void Till(Vector2 place, List<AssetRef<Sprite>> crops)
    {
        var (x, y) = ((int)place.X, (int)place.Y);
        var places = FieldsAt(place);
        var first = (int)(Noise.At(x, y, 4) * crops.Count);
        for (var i = 0; i < places.Length; i++)
        {
            var field = _fields[i];
            field.Sprite = crops.Count == 0 ? null : FieldSprites.Get(crops[(first + i) % crops.Count].Address);
            // The drawing of a field is longer towards the upper right. Fields beside the walls that run to the upper left are mirrored, so
            // that they lie along the wall.
            field.Mirror = places[i].X * places[i].Y > 0;
            field.Owner.LocalPosition = new Vector3(places[i], 0);
        }
    }

    private void Lay(Vector2 middle)
    {
        var size = Owner.Scale.X;
        foreach (var field in _fields)
            field.Owner.Active = !IsOnRoad(MathUtil.SwizzleXY(field.Owner.LocalPosition) * size, middle, size);
        // The gate on the road's side gets the lane to the road.
        var side = _road?.X > middle.X ? 1 : -1;
        var (first, second) = side > 0 ? (_right, _left) : (_left, _right);
        var gate = RightGate * new Vector2(side, 1);
        var otherGate = RightGate * new Vector2(-side, 1);
        Lay(first, middle, gate, _road ?? middle + new Vector2(side * 0.62f, -0.78f) * OpenLaneLength * size, isFading: _road is null);
        var end = middle + new Vector2(-side * 0.78f, -0.62f) * OpenLaneLength * size;
        Lay(second, middle, otherGate, end, isFading: true);
    }

    // Whether a farm field would lie on the road. The road is treated as a straight line past the city.
    private bool IsOnRoad(Vector2 field, Vector2 middle, float size) =>
        _road is { } road && Vector2.Dot(field, Geometry.Direction(road - middle)) + LeastFromRoad * size > Vector2.Distance(road, middle);

    private void Lay(WorldLine line, Vector2 middle, Vector2 gate, Vector2 end, bool isFading)
    {
        var size = Owner.Scale.X;
        var start = middle + gate * size;
        var onward = start + Geometry.Direction(gate) * StraightLength * size;
        var before = Vector2.Lerp(end, onward, 0.4f);
        var across = Geometry.Direction(end - start);
        across = new Vector2(-across.Y, across.X) * LaneSway;
        for (var i = 0; i < LanePoints; i++)
        {
            var part = i / (LanePoints - 1f);
            var (first, second, third) = (
                Vector2.Lerp(start, onward, part),
                Vector2.Lerp(onward, before, part),
                Vector2.Lerp(before, end, part)
            );
            var place = Vector2.Lerp(Vector2.Lerp(first, second, part), Vector2.Lerp(second, third, part), part);
            var freedom = MathF.Min(part * 3, 1) * MathF.Min((1 - part) * 4, 1);
            _points[i] = new Vector3(place + across * Noise.Swing(place, 16, 12) * freedom, 0);
        }
        line.Width = LaneWidth * size;
        line.TextureLength = line.Width * 8;
        (line.StartColor, line.EndColor) = (Color.White.WithAlpha(_alpha), Color.White.WithAlpha(isFading ? 0 : _alpha));
        line.SetPoints(_points);
    }

    // Returns the nearest point of a road; null when there is none near, or when a river or a ridge lies between.
    private static Vector2? FindRoad(Vector2 city)
    {
        var (nearest, distance) = (Vector2.Zero, MostRoadDistance);
        foreach (var way in TerrainManager.Instance.RoadWays)
        foreach (var place in way.Places)
        {
            var away = Vector2.Distance(place, city);
            if (away < distance)
                (nearest, distance) = (place, away);
        }
        if (distance == MostRoadDistance || TerrainManager.Instance.MapInfo is not { } map)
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
