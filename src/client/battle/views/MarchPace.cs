namespace Verdanth;

/// <summary>
/// Remembers how far a marching army is drawn behind its position on the server. An army sets out slowly, and catches up later.
/// </summary>
internal sealed class MarchPace
{
    // An army sets out slowly. It has reached its full speed once the server has moved it this far, in map units.
    private const float StartLength = 9;

    // On a short way, the army has reached its full speed after this part of the way.
    private const float StartPart = 0.25f;

    // An army that is drawn ahead of its position on the server slows down. It loses at least and at most these fractions of its speed.
    private const float LeastSlowDown = 0.2f;
    private const float MostSlowDown = 0.7f;

    // An army that is drawn behind its position on the server speeds up. It gains at least and at most these fractions of its speed.
    private const float LeastCatchUp = 0.3f;
    private const float MostCatchUp = 0.5f;

    // An army that would arrive late may speed up even more than `MostCatchUp`: by up to this many times its speed.
    private const float MostHurry = 1.6f;

    // How much an army speeds up for each map unit that it is behind the server's position, as a fraction of its speed.
    private const float CatchUpByLag = 1 / 60f;

    // How far the server's position has moved since the army set out, in map units, up to `_startLength`.
    private float _gone = StartLength;
    private float _startLength = StartLength;

    /// <summary>How far the army is behind the server's position, in map units; below 0 when the army is ahead.</summary>
    public float Lag { get; private set; }

    /// <summary>Lets the army set out slowly, `lag` map units behind the server's position, on a way that is `length` map units long.</summary>
    public void SetOut(float lag, float length) => (Lag, _gone, _startLength) = (lag, 0, Math.Clamp(length * StartPart, 1, StartLength));

    /// <summary>Lets the army march at full speed at once. This is for an army that nobody has seen set out.</summary>
    public void ForgetStart() => _gone = _startLength;

    /// <summary>Keeps the army where it is while the server's position moves on by `units`.</summary>
    public void Wait(float units) => Lag += units;

    /// <summary>Puts the army at the server's position.</summary>
    public void Settle() => Lag = 0;

    /// <summary>
    /// Lets the army follow the server's position, which has moved on by `units` and has `left` map units still before it. When `units` is
    /// 0, nothing changes.
    /// </summary>
    public void GoOn(float units, float left)
    {
        if (units <= 0)
            return;
        _gone = MathF.Min(_startLength, _gone + units);
        var pace = _gone / _startLength;
        var hurry = MathF.Min(Lag / left, MostHurry);
        var catchUp = MathF.Max(Math.Clamp(Lag * CatchUpByLag, LeastCatchUp, MostCatchUp), hurry);
        var slowDown = Math.Clamp(-Lag / left, LeastSlowDown, MostSlowDown);
        Lag = Math.Clamp(0, Lag - units * pace * catchUp, Lag + units * pace * slowDown) + units * (1 - pace);
    }
}
