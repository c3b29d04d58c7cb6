using System.Numerics;
using Engine;

namespace Cook.Sprites.Iso;

/// <summary>
/// The heights of a mountain. A few long spurs run down from its crest, with broad flanks between them. A rugged mountain also has ribs and
/// gullies on its flanks. Everything is in units of the drawing, around its pivot; x runs to the right, and y into the depth.
/// </summary>
public sealed class Relief
{
    // The height of the crest between two peaks, as a fraction of the lower peak's.
    private const float SaddleHeight = 0.84f;

    // How steep a spur is, as a fraction of the flanks' slope.
    private const float SpurFall = 0.45f;

    // Units from one bend of a spur to the next.
    private const float SpurStep = 24;

    // A spur that runs away from the viewer is at least this steep, so that it is hidden behind the mountain. Otherwise its end would show
    // as an upright edge.
    private const float LeastFallBehind = 1.8f;

    // How far the spurs at both ends of the crest turn towards the viewer, in radians.
    private const float EndSpurTurn = 0.3f;

    // The width of the teeth along a crest, in units.
    private const float NotchWidth = 4.5f;

    // The height of the teeth along a crest, in units.
    private const float NotchHeight = 2.4f;

    // Units along a ridge from one rib to the next, or up to twice as many.
    private const float RibSpacing = 9;

    // Units from one bend of a rib to the next, or up to twice as many.
    private const float RibStep = 9;

    // How steep a rib is, as a fraction of the flanks' slope.
    private const float RibFall = 0.76f;

    // How much the steepness of ribs differs from rib to rib.
    private const float RibFallSwing = 0.1f;

    // How much a rib's steepness changes from bend to bend.
    private const float RibFallChange = 0.15f;

    // The angle between a rib and its ridge, in radians.
    private const float RibTurn = 1.2f;

    // How much a rib turns from bend to bend, in radians.
    private const float RibBendAngle = 0.3f;

    private readonly float _fineness,
        _slope;
    private readonly Random _chance;

    // Null for a mountain without ribs. Ribs have random numbers of their own, so that they do not change the ridges.
    private readonly Random? _ribChance;
    private float[] _heights;

    /// <summary>
    /// Creates the heights. `crest` are the peaks, `fineness` is the number of samples a unit, and a flank falls by `slope` with each unit
    /// away from its ridge.
    /// </summary>
    public Relief(IReadOnlyList<Vector3> crest, float radius, float slope, float fineness, int seed, bool hasRibs = false)
    {
        (_fineness, _slope, _chance) = (fineness, slope, new Random(seed));
        _ribChance = hasRibs ? new Random(seed) : null;
        Side = (int)(2 * radius * fineness);
        _heights = new float[Side * Side];
        for (var i = 0; i < crest.Count; i++)
        {
            if (i > 0)
                AddSaddle(crest[i - 1], crest[i]);
            var spurs = 3 + _chance.Next(2);
            var turn = _chance.NextSingle();
            for (var spur = 0; spur < spurs; spur++)
                AddSpur(crest[i], (spur + turn + Swing(0.18f)) * MathF.Tau / spurs);
        }
        // At both ends of the crest, a spur runs outwards and a little towards the viewer.
        AddSpur(crest.MinBy(peak => peak.X - peak.Z / slope), MathF.PI + EndSpurTurn);
        AddSpur(crest.MaxBy(peak => peak.X + peak.Z / slope), -EndSpurTurn);
    }

    /// <summary>The number of samples along each axis.</summary>
    public int Side { get; }

    /// <summary>The height at a sample; 0 outside the area.</summary>
    public float this[int x, int y] => (uint)x < Side && (uint)y < Side ? _heights[x + y * Side] : 0;

    /// <summary>Replaces each height with what `change` returns for it, which makes hollow flanks, ledges or flat tops.</summary>
    public void Reshape(Func<float, float> change)
    {
        for (var i = 0; i < _heights.Length; i++)
            if (_heights[i] > 0)
                _heights[i] = MathF.Max(0, change(_heights[i]));
    }

    /// <summary>Adds buttresses and bays that are `width` units wide, and change the height by up to `height`.</summary>
    public void Roughen(float width, float height)
    {
        for (var i = 0; i < _heights.Length; i++)
            if (_heights[i] > 0)
                _heights[i] = MathF.Max(0, _heights[i] + height * Noise.Swing(PlaceOf(i % Side, i / Side), width, 11));
    }

    /// <summary>Rounds off everything that is narrower than `width` units.</summary>
    public void Soften(float width) => _heights = Softened(width);

    /// <summary>
    /// Rounds off the foot of the mountain, up to `height` and more and more towards the ground. A spur then ends in a round toe.
    /// </summary>
    public void SoftenFoot(float width, float height)
    {
        var soft = Softened(width);
        for (var i = 0; i < soft.Length; i++)
            _heights[i] = float.Lerp(soft[i], _heights[i], Math.Clamp(_heights[i] / height, 0, 1));
    }

    private float[] Softened(float width)
    {
        var reach = (int)(width * _fineness / 2);
        var heights = _heights;
        foreach (var (along, aside) in (ReadOnlySpan<(int, int)>)[(1, Side), (Side, 1)])
        {
            var soft = new float[heights.Length];
            for (var line = 0; line < Side; line++)
            {
                // The sum of all samples within reach of the next one.
                var sum = 0d;
                for (var i = -reach; i < Side; i++)
                {
                    if (i + reach < Side)
                        sum += heights[line * aside + (i + reach) * along];
                    if (i >= 0)
                        soft[line * aside + i * along] = (float)(sum / (2 * reach + 1));
                    if (i >= reach)
                        sum -= heights[line * aside + (i - reach) * along];
                }
            }
            heights = soft;
        }
        return heights;
    }

    public Vector2 PlaceOf(int x, int y) => new Vector2(x - Side / 2f, y - Side / 2f) / _fineness;

    private float Swing(float most) => (_chance.NextSingle() * 2 - 1) * most;

    private void AddSaddle(Vector3 from, Vector3 to)
    {
        var saddle = (from + to) / 2 + new Vector3(Swing(5), Swing(9), 0);
        saddle.Z = MathF.Min(from.Z, to.Z) * SaddleHeight;
        AddRibbed(from, saddle);
        AddRibbed(saddle, to);
    }

    private void AddSpur(Vector3 from, float angle)
    {
        for (var side = _chance.Next(2) * 2 - 1; from.Z > 0; side = -side)
        {
            var (sin, cos) = MathF.SinCos(angle + side * 0.3f + Swing(0.2f));
            var fall = MathF.Max(_slope * (SpurFall + Swing(0.2f)), LeastFallBehind * sin);
            var to = from + new Vector3(cos, sin, -fall) * (SpurStep + Swing(4));
            AddRibbed(from, to);
            from = to;
        }
    }

    private void AddRibbed(Vector3 from, Vector3 to)
    {
        AddRidge(from, to, _ribChance is null ? 0 : NotchHeight);
        if (_ribChance is not { } chance)
            return;
        var (way, length) = (to - from, (to - from).AsVector2().Length());
        for (var at = RibSpacing * chance.NextSingle(); at < length; at += RibSpacing * (1 + chance.NextSingle()))
        {
            AddRib(from + way * (at / length), MathF.Atan2(way.Y, way.X) - RibTurn, chance);
            AddRib(from + way * (at / length), MathF.Atan2(way.Y, way.X) + RibTurn, chance);
        }
    }

    // Adds a rib, which rises from its flank little by little.
    private void AddRib(Vector3 from, float angle, Random chance)
    {
        angle += RibBendAngle * (chance.NextSingle() - 0.5f) * 2;
        var fall = RibFall + RibFallSwing * (chance.NextSingle() * 2 - 1);
        for (var side = chance.Next(2) * 2 - 1; from.Z > 0; side = -side)
        {
            var (sin, cos) = MathF.SinCos(angle + side * RibBendAngle * (0.5f + chance.NextSingle()));
            var to = from + new Vector3(cos, sin, -_slope * (fall + side * RibFallChange)) * RibStep * (1 + chance.NextSingle());
            // Pieces of a rib on the mountain's far side are not seen.
            if (sin < 0.2f)
                AddRidge(from, to);
            from = to;
        }
    }

    // Returns the height of the teeth and gaps along a crest, from -1 to 1. Without them the crest would look drawn with a ruler. At both
    // of its ends this is 0.
    private static float NotchAt(float part, float length, int x)
    {
        var (tooth, end) = (part / NotchWidth, MathF.Min(part, length - part) / NotchWidth);
        var before = (int)tooth;
        return MathF.Min(end, 1) * (2 * float.Lerp(Noise.At(before, x, 12), Noise.At(before + 1, x, 12), tooth - before) - 1);
    }

    private void AddRidge(Vector3 from, Vector3 to, float notch = 0)
    {
        var (start, way) = (from.AsVector2(), (to - from).AsVector2());
        var reach = new Vector2(MathF.Max(from.Z, to.Z) / _slope);
        var low = (Vector2.Min(start, start + way) - reach) * _fineness + new Vector2(Side / 2f);
        var high = (Vector2.Max(start, start + way) + reach) * _fineness + new Vector2(Side / 2f);
        var (along, length) = (Vector2.Normalize(way), way.Length());
        var rise = (to.Z - from.Z) / length;
        for (var y = Math.Max((int)low.Y, 0); y < Math.Min(high.Y, Side); y++)
        for (var x = Math.Max((int)low.X, 0); x < Math.Min(high.X, Side); x++)
        {
            // A ridge has flat faces: one on each side, and four at each of its ends.
            var offset = PlaceOf(x, y) - start;
            var (ahead, aside) = (Vector2.Dot(offset, along), MathF.Abs(Vector2.Cross(offset, along)));
            var part = Math.Clamp(ahead, 0, length);
            var beyond = MathF.Abs(ahead - part);
            var away = MathF.Max(aside + beyond * 0.45f, beyond * 1.1f + aside * 0.45f);
            ref var height = ref _heights[x + y * Side];
            height = MathF.Max(height, from.Z + rise * part + notch * NotchAt(part, length, x: (int)start.X) - away * _slope);
        }
    }
}
