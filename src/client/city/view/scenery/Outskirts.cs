using System.Numerics;

namespace Verdanth;

/// <summary>
/// The land before a city's walls: lanes that run on from the gates, fields beside them, a brook, and woods that frame it all.
/// </summary>
public sealed class Outskirts : Component
{
    private const int BankOrder = -59;
    private const int LaneOrder = -58;
    private const int FlowerOrder = -57;
    private const int WaterOrder = -57;
    private const int PondOrder = -56;
    private const int DeepOrder = Castle.LastStillOrder + 1;
    private const int ShineOrder = -52;
    private const int BridgeOrder = -51;
    private const int FireflyOrder = 5;

    // Cells from the wall to the end of the lanes and of the woods.
    private const int Reach = 20;

    // Length of the end of a lane that fades into the grass, in cells.
    private const int LaneFadeLength = 6;

    // Cells from one grove to the next.
    private const float GroveStep = 2.9f;

    // Least distance from a grove to the middle of a lane, a farm or the brook, in cells.
    private const float LaneMargin = 3.4f;
    private const float FarmMargin = 3.9f;
    private const float BrookMargin = 2.9f;

    // Least distance from the map's roads and rivers to the middle of a small thing such as reeds, in map units.
    private const float ThingRoom = 2;

    // The same distance for the middle of a field.
    private const float FieldRoom = 4.5f;

    // The same distance for the middle of a grove.
    private const float WoodRoom = 3;

    private const float FadeSeconds = 0.35f;

    // How many points at each end of the brook's line lie in the pool below its spring, or in its pond.
    private const int MouthPoints = 4;

    // Number of drawings for the rocks from which a brook springs, so that not all cities have the same.
    private const int SpringDrawings = 3;

    // Width of the brook, in map units.
    private const float BrookWidth = 1.25f;

    // Length of the brook that one picture covers, in map units.
    private const float BrookPictureLength = 7;

    // How fast the brook flows, in lengths of its picture per second.
    private const float FlowSpeed = 0.055f;

    // Lanes and the light on them, in map units.
    private const float LaneGlowWidth = 2.6f;
    private const float LaneWidth = 1.05f;
    private const float LanePictureLength = 10;

    // The two parts of a lane have an extra point this many cells from their ends, so that they meet in the same direction.
    private const float JointLength = 0.05f;

    // Tint of the woods far from the city. They grow darker with the distance, which leads the eye to the city.
    private static readonly Color DeepWood = Color.Parse("#98b8c0");

    // Tint of blossoming trees far from the city. That of the other woods would turn them grey.
    private static readonly Color DeepBlossom = Color.Parse("#cc9cb4");

    // Colour of the evening light on the lanes.
    private static readonly Color Afterglow = Color.Parse("#d08c00");

    // Tint that darkens the water at night, but not the pale shallows at its edge.
    private static readonly Color WaterByNight = Color.Parse("#c8ccec");

    // The sand, snow or dry earth around the city is laid in square patches: their side, in cells.
    private const int EarthStep = 2;

    // Cells by which the sand, snow or dry earth goes on beyond the woods.
    private const int EarthBeyondWoods = 6;

    // Cells from the brook within which `_dryBanks` covers its green banks.
    private const float BankReach = 6;

    // Cells by which the rim of the sand, snow or dry earth strays in and out.
    private const float RimStraying = 3;

    // Map units from one bay of the rim of the sand, snow or dry earth to the next.
    private const float RimBayLength = 17;
    private static readonly string[] Trees = ["oak", "mixed", "fir"];
    private static readonly Vector2[] Gates = [new(1, 0), new(-1, 0), new(0, 1), new(0, -1)];

    // The farms. Each lies before one of the `Gates`: `Out` is the distance from the wall, and `Aside` that from the gate to the left as
    // one leaves it, in cells.
    private static readonly (string Drawing, int Gate, float Out, float Aside)[] Farms =
    [
        ("wheat", 1, 3, 3.6f),
        ("greens", 1, 3, -3.7f),
        ("lavender", 1, 3, -7.9f),
        ("wheat", 1, 7.3f, -3.4f),
        ("blossoms", 1, 3.2f, 8.1f),
        ("pasture", 3, 7.8f, 5),
        ("blossoms", 0, 7.6f, -4.4f),
        ("wheat", 2, 3, 3.8f),
    ];

    private readonly List<WorldSprite> _sprites = [];
    private readonly List<(WorldLine Line, float StartAlpha, float EndAlpha)> _lines = [];
    private readonly List<Vector2> _farms = [];
    private Homeland _homeland = new();
    private HomeWoods? _woods;
    private readonly List<WorldLine> _streams = [];
    private Brook? _brook;
    private WorldSprite? _pond,
        _pool;

    // Number of entries for lanes and farms at the start of `_sprites`, and for lanes at the start of `_lines`.
    private int _farmSprites,
        _laneLines;

    // Covers the green banks of the brook while the camera is over the map, where the brook is not shown.
    private HomeGround? _dryBanks;
    private float _alpha = 1,
        _night,
        _targetAlpha = 1;
    private int _half;

    // Whether the map's picture of a city has fields of its own, so that the fields around the city fade out when the picture appears. It
    // has none on the tutorial's small map.
    private static bool HasPictureWithFields => !TerrainManager.Instance.SingleLOD;

    public void Build(int half, Homeland homeland)
    {
        foreach (var old in Owner.Children.ToArray())
            old.DestroyNow();
        _sprites.Clear();
        _lines.Clear();
        _farms.Clear();
        _streams.Clear();
        _pond = _pool = null;
        _dryBanks = null;
        (_half, _homeland) = (half, homeland);
        _woods = new HomeWoods(Owner);
        Settle();
        foreach (var gate in Gates)
        {
            var road = AddLane(gate, -1, Reach - LaneFadeLength, 1);
            // The texture continues that of the lane's first part.
            AddLane(gate, Reach - LaneFadeLength, Reach, 0).TextureShift = -LengthOf(road) / LanePictureLength;
            for (var away = 1; away < Reach / 2; away += 3)
                Shine(Before(gate, away, Bend(away)));
        }
        foreach (var (drawing, gate, away, aside) in Farms)
        {
            _farms.Add(Before(Gates[gate], away, aside));
            var farm = Put(_homeland.Of($"city/farm-{drawing}"), _farms[^1], room: FieldRoom);
            if (drawing is "lavender" or "blossoms")
                farm?.ByNight = Townscape.PetalsByNight;
        }
        (_farmSprites, _laneLines) = (_sprites.Count, _lines.Count);
        AddBrook();
        LayEarth();
        Plant(_woods);
        Paint();
    }

    /// <summary>Lays everything anew after the city has moved: fields, brook and woods keep clear of the map's rivers and roads.</summary>
    public void Renew() => Build(_half, _homeland);

    // Clears the map's own plants from the city's ground, unless the city is hidden.
    private void Settle()
    {
        if (Owner.Active)
            TerrainManager.Instance.Settle(new Town(this, MathUtil.SwizzleXY(Owner.Position), _half, _homeland.Ground));
    }

    /// <summary>Fades fields, lanes and brook in or out with the city. Its ground and its woods belong to the land, and stay.</summary>
    public void Show(bool isShown) => _targetAlpha = isShown ? 1 : 0;

    /// <summary>
    /// Shows or hides everything, including the ground and the woods. Used for other players' cities, which are only built while the camera
    /// is near them: on the map, their woods would appear and vanish as the camera moves past.
    /// </summary>
    public void ShowAll(bool isShown)
    {
        Show(isShown);
        Owner.Active = isShown;
        if (isShown)
            Settle();
        else
            TerrainManager.Instance.Leave(this);
    }

    private void Paint()
    {
        var deep = Color.Mix(Color.White, WaterByNight, _night);
        var land = HasPictureWithFields ? _alpha : 1;
        for (var i = 0; i < _sprites.Count; i++)
        {
            _sprites[i].Alpha = i < _farmSprites ? land : _alpha;
            _sprites[i].Owner.Active = _sprites[i].Alpha > 0;
        }
        _dryBanks?.Owner.Active = _alpha == 0;
        _woods?.Paint();
        _pond?.Color = deep.WithAlpha(_alpha);
        _pool?.Color = deep.WithAlpha(_alpha);
        for (var i = 0; i < _lines.Count; i++)
        {
            var (line, startAlpha, endAlpha) = _lines[i];
            var color = _streams.Contains(line) ? deep : Color.White;
            var alpha = i < _laneLines ? land : _alpha;
            (line.StartColor, line.EndColor) = (color.WithAlpha(alpha * startAlpha), color.WithAlpha(alpha * endAlpha));
            line.Owner.Active = alpha > 0;
        }
    }

    private void LayEarth()
    {
        if (_homeland.Cover == 0)
            return;
        var (sheet, banks) = (new GroundSheet(Field.GrainSize), new GroundSheet(Field.GrainSize));
        var end = _half + Reach + EarthBeyondWoods;
        for (var x = -end; x < end; x += EarthStep)
        for (var y = -end; y < end; y += EarthStep)
        {
            Add(sheet, x, y, isDry: false);
            if (_brook?.DistanceTo(new Vector2(x, y)) < BankReach)
                Add(banks, x, y, isDry: true);
        }
        Lay(sheet);
        _dryBanks = _brook is null ? null : Lay(banks);

        HomeGround Lay(GroundSheet sheet)
        {
            var ground = SceneObject.Detached("ground").Add(new HomeGround());
            ground.Owner.Place(Owner);
            ground.Lay(sheet);
            return ground;
        }

        void Add(GroundSheet sheet, int x, int y, bool isDry)
        {
            GroundSheet.Corner[] patch =
            [
                At(x, y, isDry),
                At(x + EarthStep, y, isDry),
                At(x + EarthStep, y + EarthStep, isDry),
                At(x, y + EarthStep, isDry),
            ];
            if (Array.Exists(patch, static corner => corner.Colour.A > Field.LeastCover))
                sheet.Add(patch);
        }

        GroundSheet.Corner At(int x, int y, bool isDry)
        {
            var cell = new Vector2(x, y);
            var place = MathUtil.SwizzleXY(Owner.Position + Local(cell));
            var fromWall = Vector2.Max(Vector2.Abs(cell) - new Vector2(_half), Vector2.Zero).Length();
            var toEnd = Reach + EarthBeyondWoods - RimStraying - fromWall + Noise.Swing(place, RimBayLength, 72) * RimStraying;
            return Field.Cover(place, _homeland.Earth, _homeland.CoverAt(place, toEnd, isDry ? end : _brook?.DistanceTo(cell) ?? end));
        }
    }

    // Adds the day's last light to a lane, which would turn grey at night.
    private void Shine(Vector2 cell)
    {
        if (Put("city/afterglow", cell, Castle.LightOrder) is { } glow)
            (glow.Glows, glow.Size, glow.Color) = (true, new Vector2(LaneGlowWidth, 0), Afterglow);
    }

    private Vector2 Before(Vector2 gate, float away, float aside) => gate * (_half + away) + new Vector2(-gate.Y, gate.X) * aside;

    // Returns how far aside a lane bends at a distance from the wall. It is straight as far as the brook, and then begins to wind.
    private static float Bend(float away)
    {
        var beyond = MathF.Max(0, away - 4);
        return MathF.Sin(beyond * 0.5f) * MathF.Min(beyond * 0.3f, 1.3f);
    }

    private WorldLine AddLane(Vector2 gate, int from, int to, float endAlpha)
    {
        // Where two parts of a lane meet in a bend, both need the same direction, or a gap would open between them.
        float[] places = [from, from + JointLength, .. Enumerable.Range(from + 1, to - from - 1), to - JointLength, to];
        return AddLine(
            _homeland.Of("ground/road"),
            places.Select(away => Before(gate, away, Bend(away))),
            new WorldLine
            {
                Width = LaneWidth,
                TextureLength = LanePictureLength,
                SortingOrder = LaneOrder,
            },
            endAlpha: endAlpha
        );
    }

    private static float LengthOf(WorldLine line)
    {
        var length = 0f;
        for (var i = 1; i < line.Points.Length; i++)
            length += Vector3.Distance(line.Points[i - 1], line.Points[i]);
        return length;
    }

    protected override void OnFrame()
    {
        foreach (var stream in _streams)
            stream.TextureShift = (stream.TextureShift + FlowSpeed * (float)GameClock.Delta) % 1;
        if (_alpha != _targetAlpha || _night != WorldView.Current.Night)
        {
            var step = (float)GameClock.Delta / FadeSeconds;
            (_alpha, _night) = (Math.Clamp(_targetAlpha, _alpha - step, _alpha + step), WorldView.Current.Night);
            Paint();
        }
        _woods?.Update(isOnMap: _targetAlpha == 0 && HasPictureWithFields);
    }

    private WorldLine AddLine(string picture, IEnumerable<Vector2> cells, WorldLine line, float startAlpha = 1, float endAlpha = 1)
    {
        SceneObject.Detached(picture).Add(line);
        line.IsLit = true;
        line.Texture = FieldSprites.Get(picture)?.Texture;
        line.SetPoints([.. cells.Select(Local)]);
        line.Owner.Place(Owner);
        _lines.Add((line, startAlpha, endAlpha));
        return line;
    }

    // Adds the brook, unless a river or a road of the map is in its way.
    private void AddBrook()
    {
        var brook = new Brook(_half);
        _brook = brook.Way.Exists(IsBare) ? null : brook;
        if (_brook is null)
            return;
        AddWater("ground/river-bank", brook.Way, BankOrder);
        AddWater("ground/river-shallows", brook.Way, WaterOrder);
        // The brook's current begins in the pool, and ends in the pond.
        AddStream(brook.Way, 0, MouthPoints, startAlpha: 0);
        AddStream(brook.Way, MouthPoints, brook.Way.Count - 1 - MouthPoints);
        AddStream(brook.Way, brook.Way.Count - 1 - MouthPoints, brook.Way.Count - 1, endAlpha: 0);
        var look = Noise.At((int)Owner.Position.X, (int)Owner.Position.Y, 73);
        Put(_homeland.Of($"city/brook-spring-{1 + (int)(look * SpringDrawings)}"), brook.Spring);
        Put("city/brook-shore", brook.Spring, BankOrder);
        _pool = Put("city/brook-pool", brook.Spring, PondOrder);
        Put("city/farm-shore", brook.Pond, BankOrder);
        _pond = Put("city/farm-water", brook.Pond, PondOrder);
        Put("city/brook-bridge", brook.UpperFord, BridgeOrder);
        Put("city/brook-bridge-y", brook.LowerFord, BridgeOrder);
        _farms.AddRange([brook.Spring, brook.Pond]);
        // Groups of trees beside the brook, where no wood has room.
        Put(_homeland.Of("city/copse-2"), new Vector2(_half + 1.7f, -_half * 0.55f));
        Put(_homeland.Of("city/copse-1"), new Vector2(_half + 6.2f, -_half * 0.4f));
        Put(_homeland.Of("city/copse-5"), new Vector2(_half * 0.6f, -_half - 1.7f));
        for (var i = 4; i < brook.Way.Count - 6; i += 3)
        {
            var bank = brook.Way[i] + Vector2.Normalize(brook.Way[i]) * (i % 2 == 0 ? 1 : -1);
            if (MathF.Min(MathF.Abs(bank.X), MathF.Abs(bank.Y)) > 2)
                Put(i % 4 == 0 ? "city/brook-stones" : "city/brook-reeds", bank);
            if (i % 2 == 0)
                Put("city/fireflies", bank, FireflyOrder)?.Glows = true;
            Put("city/moonshine", brook.Way[i], ShineOrder)?.Glows = true;
        }
        foreach (var aside in (ReadOnlySpan<float>)[-0.8f, 0.7f])
            Put("city/moonshine", brook.Pond + new Vector2(aside, aside / 3), ShineOrder)?.Glows = true;
    }

    // Adds the moving water on a part of the brook. Its texture continues from one part to the next.
    private void AddStream(List<Vector2> way, int from, int to, float startAlpha = 1, float endAlpha = 1)
    {
        var stream = AddWater("ground/river-deep", way[from..(to + 1)], DeepOrder, startAlpha, endAlpha);
        for (var i = 0; i < from; i++)
            stream.TextureShift -= Vector3.Distance(Local(way[i]), Local(way[i + 1])) / BrookPictureLength;
        _streams.Add(stream);
    }

    private WorldLine AddWater(string picture, List<Vector2> way, int order, float startAlpha = 1, float endAlpha = 1) =>
        AddLine(
            picture,
            way,
            new WorldLine
            {
                Width = BrookWidth,
                TextureLength = BrookPictureLength,
                SortingOrder = order,
            },
            startAlpha,
            endAlpha
        );

    private void Plant(HomeWoods woods)
    {
        // The seed gives the same woods each time.
        var chance = new Random(_half);
        var isDesert = TerrainManager.Instance.GetThemeTypeToPosition(MathUtil.SwizzleXY(Owner.Position)) == ThemeType.Desert;
        for (float x = -_half - Reach; x < _half + Reach; x += GroveStep)
        for (float y = -_half - Reach; y < _half + Reach; y += GroveStep)
        {
            var cell = new Vector2(x + chance.NextSingle() * 1.4f, y + chance.NextSingle() * 1.4f);
            var fromWall = Vector2.Max(Vector2.Abs(cell) - new Vector2(_half), Vector2.Zero).Length();
            if (fromWall < 1.5f || fromWall > Reach - 2 * chance.NextSingle() || !IsOpen(cell))
                continue;
            // Woods come near to the city behind it, and keep away in front, where they would hide the wall.
            var clearing = (cell.X + cell.Y > 0 ? 2.4f : 5.5f) + 0.8f * MathF.Sin(cell.X * 0.45f + 1) * MathF.Sin(cell.Y * 0.4f);
            var kind = Trees[(int)(1.5f + 1.4f * MathF.Sin(cell.X * 0.19f - cell.Y * 0.23f + 1))];
            if (fromWall > clearing)
            {
                if (!_homeland.HasTreesAt(MathUtil.SwizzleXY(Owner.Position + Local(cell))))
                    continue;
                var drawing = isDesert ? $"woods/palm-{1 + chance.Next(2)}" : $"woods/{kind}-{1 + chance.Next(3)}";
                if (_homeland.Groves is { Count: > 0 } groves)
                    drawing = groves[chance.Next(groves.Count)].Address;
                if (Put(drawing, cell, room: WoodRoom) is not { } trees)
                    continue;
                // Fields and lanes may fade, but trees stay: they are not among the sprites that do.
                _sprites.Remove(trees);
                var isInBloom = drawing == "city/farm-blossoms";
                if (isInBloom)
                    trees.ByNight = Townscape.PetalsByNight;
                var tint = Color.Mix(Color.White, isInBloom ? DeepBlossom : DeepWood, Math.Clamp((fromWall - 3) / 9, 0, 1));
                var isBehind = cell.X > 0 && cell.Y > 0;
                // Whatever moves near these trees passes in front of them, so that they can be part of the still picture of the ground.
                if (isBehind)
                    trees.SortingOrder = Castle.LastStillOrder;
                var isInFront = cell.X + cell.Y < -_half * 0.8f;
                var own = isInBloom ? _homeland.Blossom : Color.White;
                woods.Add(trees, tint, own, chance.NextSingle(), fromWall, isBehind, isInFront);
            }
            else if (fromWall > 2.2f && chance.Next(3) > 0)
                Put(_homeland.Of($"city/copse-{2 + chance.Next(4)}"), cell);
            else if (_homeland.Ground is null)
            {
                Put($"city/lawn-{1 + chance.Next(3)}", cell, FlowerOrder);
                Put("city/fireflies", cell, FireflyOrder)?.Glows = true;
            }
        }
    }

    private bool IsOpen(Vector2 cell) =>
        MathF.Min(MathF.Abs(cell.X), MathF.Abs(cell.Y)) > LaneMargin
        && (_brook is null || _brook.DistanceTo(cell) > BrookMargin)
        && _farms.TrueForAll(farm => Vector2.Distance(farm, cell) > FarmMargin);

    private bool IsBare(Vector2 cell) => IsBare(cell, ThingRoom);

    private bool IsBare(Vector2 cell, float room) => TerrainManager.Instance.IsBare(MathUtil.SwizzleXY(Owner.Position + Local(cell)), room);

    private static Vector3 Local(Vector2 cell) => GridPosition.GridPositionToLocalPosition(cell.X, cell.Y);

    // Whether the moon lights a drawing at night: treetops and rocks, and wheat, which stays golden.
    private static bool IsMoonlit(string address) =>
        address.StartsWith("woods/", StringComparison.Ordinal)
        || address.StartsWith("city/copse", StringComparison.Ordinal)
        || address.StartsWith("city/brook-spring", StringComparison.Ordinal)
        || address == "city/farm-wheat";

    // Adds a drawing to the land. Returns null, and adds nothing, where a river or a road of the map runs within `room` map units.
    private WorldSprite? Put(string address, Vector2 cell, int order = 0, float room = ThingRoom)
    {
        if (IsBare(cell, room))
            return null;
        var one = SceneObject.Detached(address);
        var sprite = one.Add(new WorldSprite { SortingOrder = order, HasPanes = IsMoonlit(address) });
        sprite.Sprite = FieldSprites.Get(address);
        one.LocalPosition = Local(cell);
        one.Place(Owner);
        _sprites.Add(sprite);
        return sprite;
    }
}
