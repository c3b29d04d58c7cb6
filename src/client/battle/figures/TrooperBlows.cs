namespace Verdanth;

/// <summary>What blows do to a figure: they throw it back from its slot, or through the air. Lengths are in formation units.</summary>
internal sealed class TrooperBlows
{
    // How high a figure flies when a blow throws it back. With a larger value it flies higher.
    private const float ThrowHeight = 1.5f;

    // How fast a figure comes back to its slot. Its speed per second is the remaining distance times this factor.
    private const float ReturnRate = 6;

    // A figure that is thrown through the air flies for `TossSeconds`, lies on the ground for `LyingSeconds`, and then runs back.
    private const float TossSeconds = 0.6f;
    private const float LyingSeconds = 0.45f;

    // The height of a flight through the air, as a fraction of the flight's length.
    private const float TossHeight = 0.5f;

    // How far a figure leans while it lies on the ground, measured like `Leaning`.
    private const float LyingLean = 5.4f;

    private float _thrown,
        _force,
        _toss;
    private double _thrownAt = double.PositiveInfinity,
        _tossedAt = double.PositiveInfinity;

    /// <summary>
    /// How far the figure leans, measured by a throw: the value is 2 if the figure leans like one that a blow has thrown back by 2
    /// formation units.
    /// </summary>
    public float Leaning { get; set; }

    /// <summary>Whether a blow has hit the figure, or is about to.</summary>
    public bool AreFelt => _thrown > 0 || _thrownAt < double.PositiveInfinity || IsToBeTossed;

    public bool IsToBeTossed => _tossedAt < double.PositiveInfinity;

    public void ThrowBack(double at, float force) => (_thrownAt, _force) = (at, force);

    public void Toss(double at, float way) => (_tossedAt, _toss) = (at, way);

    /// <summary>Whether the figure flies through the air, or lies where it has come down.</summary>
    public bool IsTossed(double now) => now >= _tossedAt;

    public bool HasLain(double now) => (float)(now - _tossedAt) >= TossSeconds + LyingSeconds;

    /// <summary>Ends what blows have done. The figure goes on from where it is.</summary>
    public void Stop() => (_thrown, _tossedAt) = (0, double.PositiveInfinity);

    /// <summary>Returns how far back from its slot the figure is, how high, and how far it leans.</summary>
    public (float Back, float Up, float Lean) Move(double now, float seconds)
    {
        if (now >= _thrownAt)
            (_thrown, _thrownAt) = (_force, double.PositiveInfinity);
        else if (_thrown > 0)
            _thrown = MathF.Max(0, _thrown - _thrown * ReturnRate * seconds - 0.1f * seconds);
        var up = _thrown > 0 ? ThrowHeight * _thrown * MathF.Max(0, 1 - _thrown / _force) : 0;
        if (!IsTossed(now))
            return (_thrown, up, _thrown);
        var part = MathF.Min(1, (float)(now - _tossedAt) / TossSeconds);
        return (_thrown + _toss * part, up + _toss * TossHeight * 4 * part * (1 - part), _thrown + LyingLean * MathF.Sqrt(part));
    }
}
