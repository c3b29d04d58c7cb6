using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>Small lights on a canvas: they drift through its rectangle for ever, or burst from its middle each time that it is shown.</summary>
public sealed class Sparks : Component
{
    private readonly record struct Spark(Picture Picture, Vector2 Start, Vector2 Way, float Phase, float Size);

    private readonly List<Spark> _sparks = [];

    [Required]
    private Template _spark = null!;
    private int _count = 12;
    private float _seconds = 4;
    private bool _bursts;

    /// <summary>How far a drifting one gets in its life.</summary>
    private Vector2 _drift = new(0, 160);

    /// <summary>How far those of a burst have fallen by its end.</summary>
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
            var age = _bursts ? Math.Min(1, lives) : (lives + spark.Phase) % 1;
            var gone = _bursts ? 1 - MathF.Pow(1 - age, 3) : age;
            var light = _bursts ? 1 - age * age : MathF.Sin(age * MathF.PI);
            var way = _bursts ? spark.Way * room / 2 : spark.Way;
            spark.Picture.Rect.Offset = spark.Start * room + way * gone - new Vector2(0, _fall * age * age);
            spark.Picture.Owner.LocalScale = new Vector3(spark.Size * (0.4f + 0.6f * light));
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
            return new Spark(picture, start, _drift * Chance.Between(0.6f, 1.2f), Chance.Unit(), size);
        }
        var (sin, cos) = MathF.SinCos((number + Chance.Unit()) * MathF.Tau / _count);
        return new Spark(picture, Vector2.Zero, new Vector2(cos, sin) * Chance.Between(0.45f, 1), 0, size);
    }
}
