namespace Engine;

/// <summary>One point of a curve, with the slopes of the curve before and after it.</summary>
public readonly record struct CurveKey(float Time, float Value, float In = 0, float Out = 0);

/// <summary>
/// A value that changes over time through the given keys. Before the first and after the last key it stays the same. Without keys it goes
/// from 0 to 1 in a straight line.
/// </summary>
public sealed class Curve
{
    private readonly CurveKey[] _keys;

    public Curve(params CurveKey[] keys)
    {
        _keys = keys;
        Array.Sort(_keys, static (a, b) => a.Time.CompareTo(b.Time));
    }

    /// <summary>Makes a curve of straight lines between the points.</summary>
    public static Curve Lines(params (float Time, float Value)[] points)
    {
        var keys = new CurveKey[points.Length];
        for (var i = 0; i < points.Length; i++)
            keys[i] = new CurveKey(points[i].Time, points[i].Value, i > 0 ? Slope(i - 1) : 0, i < points.Length - 1 ? Slope(i) : 0);
        return new Curve(keys);

        float Slope(int from)
        {
            var time = points[from + 1].Time - points[from].Time;
            return time > 0 ? (points[from + 1].Value - points[from].Value) / time : 0;
        }
    }

    /// <summary>
    /// Reads "time value, time value ..." as straight lines. If any key has two more numbers, these are its slopes, and the curve is level
    /// at keys without them: "0 0 0 2, 1 1 0 0".
    /// </summary>
    public static Curve Parse(string text)
    {
        var keys = text.Split(',', StringSplitOptions.RemoveEmptyEntries).Select(key => TextValues.Numbers(key, 2, 4)).ToArray();
        return keys.Any(key => key.Length == 4)
            ? new Curve([.. keys.Select(key => new CurveKey(key[0], key[1], key.ElementAtOrDefault(2), key.ElementAtOrDefault(3)))])
            : Lines([.. keys.Select(key => (key[0], key[1]))]);
    }

    public float At(float time)
    {
        if (_keys.Length == 0)
            return Math.Clamp(time, 0, 1);
        if (time <= _keys[0].Time)
            return _keys[0].Value;
        if (time >= _keys[^1].Time)
            return _keys[^1].Value;
        var next = 1;
        while (_keys[next].Time <= time)
            next++;
        var (a, b) = (_keys[next - 1], _keys[next]);
        var span = b.Time - a.Time;
        // An infinite slope holds the value until the next key.
        if (float.IsInfinity(a.Out) || float.IsInfinity(b.In))
            return a.Value;
        var t = (time - a.Time) / span;
        var (t2, t3) = (t * t, t * t * t);
        return (2 * t3 - 3 * t2 + 1) * a.Value + (t3 - 2 * t2 + t) * span * a.Out + (3 * t2 - 2 * t3) * b.Value + (t3 - t2) * span * b.In;
    }
}

/// <summary>A colour that changes over time. Before the first and after the last key it stays the same.</summary>
public sealed class ColorRamp(params (float Time, Color Color)[] keys)
{
    private readonly (float Time, Color Color)[] _keys = [.. keys.OrderBy(key => key.Time)];

    /// <summary>Reads "time colour, time colour ...": "0 #ffffff, 1 #ff800000".</summary>
    public static ColorRamp Parse(string text) =>
        new([
            .. text.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)
                .Select(key =>
                    key.Split(' ', StringSplitOptions.RemoveEmptyEntries) is [var time, var color]
                        ? (TextValues.Numbers(time, 1)[0], Color.Parse(color))
                        : throw new FormatException($"'{key}' should be a time and a colour")
                ),
        ]);

    public Color At(float time)
    {
        if (_keys.Length == 0)
            return Color.White;
        if (time <= _keys[0].Time)
            return _keys[0].Color;
        if (time >= _keys[^1].Time)
            return _keys[^1].Color;
        var next = 1;
        while (_keys[next].Time <= time)
            next++;
        var (a, b) = (_keys[next - 1], _keys[next]);
        return Color.Mix(a.Color, b.Color, (time - a.Time) / (b.Time - a.Time));
    }
}
