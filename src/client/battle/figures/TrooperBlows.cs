using Engine;

namespace Verdanth;

/// <summary>What blows do to somebody: they throw him back in his place, or through the air. In units of the formation.</summary>
internal sealed class TrooperBlows
{
    // How high he flies, and how fast he is in his place again.
    private const float ThrownHigh = 1.5f;
    private const float Recovery = 6;

    // Who is thrown through the air flies, lies there and runs back: seconds, how high for each unit of his way, and as he leans when he
    // lies.
    private const float TossSeconds = 0.6f;
    private const float LiesSeconds = 0.45f;
    private const float TossHeight = 0.5f;
    private const float OnHisBack = 5.4f;

    private float _thrown,
        _force,
        _toss;
    private double _thrownAt = double.PositiveInfinity,
        _tossedAt = double.PositiveInfinity;

    /// <summary>By how many units he is drawn leaning.</summary>
    public float Leaning { get; set; }

    /// <summary>One has hit him, or is about to.</summary>
    public bool AreFelt => _thrown > 0 || _thrownAt < double.PositiveInfinity || IsToBeTossed;

    public bool IsToBeTossed => _tossedAt < double.PositiveInfinity;

    public void ThrowBack(double at, float force) => (_thrownAt, _force) = (at, force);

    public void Toss(double at, float way) => (_tossedAt, _toss) = (at, way);

    /// <summary>He is thrown through the air, or lies there.</summary>
    public bool IsTossed(double now) => now >= _tossedAt;

    public bool HasLain(double now) => (float)(now - _tossedAt) >= TossSeconds + LiesSeconds;

    /// <summary>He goes on from where he is.</summary>
    public void Stop() => (_thrown, _tossedAt) = (0, double.PositiveInfinity);

    /// <summary>How far back from his place he is and how high, and how many units he leans.</summary>
    public (float Back, float Up, float Lean) Move(double now, float seconds)
    {
        if (now >= _thrownAt)
            (_thrown, _thrownAt) = (_force, double.PositiveInfinity);
        else if (_thrown > 0)
            _thrown = MathF.Max(0, _thrown - _thrown * Recovery * seconds - 0.1f * seconds);
        var up = _thrown > 0 ? ThrownHigh * _thrown * MathF.Max(0, 1 - _thrown / _force) : 0;
        if (!IsTossed(now))
            return (_thrown, up, _thrown);
        var part = MathF.Min(1, (float)(now - _tossedAt) / TossSeconds);
        return (_thrown + _toss * part, up + _toss * TossHeight * 4 * part * (1 - part), _thrown + OnHisBack * MathF.Sqrt(part));
    }
}
