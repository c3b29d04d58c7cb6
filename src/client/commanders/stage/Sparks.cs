using System.Numerics;

namespace Verdanth;

/// <summary>
/// Draws small sparks in a rectangle. They drift through it for ever or, with `_bursts`, burst from its middle each time that it is shown.
/// </summary>
public sealed class Sparks : Component
{
    // The latest start of a spark in a burst, as a fraction of the burst's time.
    private const float LatestStart = 0.3f;

    // Sparks that fall down again start upwards, with at most this slant.
    private const float MostSlantDegrees = 68;

    // Sparks that fall down again spin by up to this angle in their whole life.
    private const float MostSpinDegrees = 320;

    private readonly record struct Spark(Picture Picture, Vector2 Start, Vector2 Way, float Phase, float Size, float Turn);

    private readonly List<Spark> _sparks = [];

    [Required]
    private Template _spark;
    private int _count = 12;
    private float _seconds = 4;
    private bool _bursts;

    // How far a drifting spark moves in its life, in canvas units.
    private Vector2 _drift = new(0, 160);

    // How far the sparks of a burst fall in all, in canvas units; 0 when they only fly apart.
    private float _fall;
    private double _shownAt;

    public Color Color = Color.White;

    protected override void OnActivated()
    {
        _shownAt = GameClock.Time;
        while (_sparks.Count < _count)
            _sparks.Add(Make(_sparks.Count));
        OnFrame();
    }

    protected override void OnFrame()
    {
        var lives = (float)((GameClock.Time - _shownAt) / _seconds);
        var room = Owner.MakeRect().Size;
        foreach (var spark in _sparks)
        {
            var age = _bursts ? Math.Clamp((lives - spark.Phase) / (1 - spark.Phase), 0, 1) : (lives + spark.Phase) % 1;
            var gone = _bursts ? 1 - MathF.Pow(1 - age, 3) : age;
            var light = _bursts ? (age > 0 ? 1 - age * age : 0) : MathF.Sin(age * MathF.PI);
            var way = _bursts ? spark.Way * room / 2 : spark.Way;
            spark.Picture.Rect.Offset = spark.Start * room + way * gone - new Vector2(0, _fall * age * age);
            spark.Picture.Owner.LocalScale = new Vector3(spark.Size * (0.4f + 0.6f * light));
            if (spark.Turn != 0)
                spark.Picture.Owner.LocalAngles = new Vector3(0, 0, spark.Turn * age);
            spark.Picture.Color = Color with { A = Color.A * light };
        }
    }

    private Spark Make(int number)
    {
        var picture = _spark.Make(Owner).Find<Picture>()!;
        var size = Chance.Between(0.5f, 1.2f);
        if (!_bursts)
        {
            var start = new Vector2(Chance.Between(-0.5f, 0.5f), Chance.Between(-0.5f, 0.5f));
            return new Spark(picture, start, _drift * Chance.Between(0.6f, 1.2f), Chance.Unit(), size, 0);
        }
        var delay = Chance.Between(0, LatestStart);
        if (_fall > 0)
        {
            var aslant = float.DegreesToRadians(Chance.Between(-MostSlantDegrees, MostSlantDegrees));
            var from = new Vector2(Chance.Between(-0.12f, 0.12f), 0);
            var up = new Vector2(MathF.Sin(aslant), MathF.Cos(aslant));
            return new Spark(
                picture,
                from,
                up * Chance.Between(0.35f, 1.15f),
                delay,
                size,
                Chance.Between(-MostSpinDegrees, MostSpinDegrees)
            );
        }
        var (sin, cos) = MathF.SinCos((number + Chance.Unit()) * MathF.Tau / _count);
        return new Spark(picture, Vector2.Zero, new Vector2(cos, sin) * Chance.Between(0.45f, 1), delay, size, 0);
    }
}
