namespace Verdanth;

/// <summary>
/// Keeps how far an army on a march is drawn behind its record, in map units. An army starts slowly and catches up later.
/// </summary>
internal sealed class MarchPace
{
    // An army reaches its full speed while its record covers this many map units.
    private const float StartLength = 9;

    // Ahead of its record, an army slows down by a part of its speed, between these two.
    private const float LeastSlowDown = 0.2f;
    private const float MostSlowDown = 0.7f;

    // Behind its record, an army speeds up by a part of its speed, between these two.
    private const float LeastCatchUp = 0.3f;
    private const float MostCatchUp = 0.5f;

    // To arrive on time, an army speeds up by at most this part of its speed.
    private const float MostHurry = 1.6f;

    // The part of its speed by which an army speeds up for each map unit that it is behind, within the limits above.
    private const float CatchUpByLag = 1 / 60f;

    // How far the record has gone since the army set out, up to `StartLength`.
    private float _gone = StartLength;

    // How far the army is behind its record, in map units; below 0 when the army is ahead.
    public float Lag { get; private set; }

    /// <summary>Lets the army set out slowly, `lag` map units behind its record.</summary>
    public void SetOut(float lag) => (Lag, _gone) = (lag, 0);

    /// <summary>Lets the army march at full speed from the beginning, as nobody has seen it set out.</summary>
    public void ForgetStart() => _gone = StartLength;

    /// <summary>Keeps the army where it is while its record goes on by `units`.</summary>
    public void Wait(float units) => Lag += units;

    /// <summary>Puts the army where its record is.</summary>
    public void Settle() => Lag = 0;

    /// <summary>
    /// Lets the army follow its record, which has gone on by `units` and has `left` map units still before it. An army whose record stands
    /// is left as it is.
    /// </summary>
    public void GoOn(float units, float left)
    {
        if (units <= 0)
            return;
        _gone = MathF.Min(StartLength, _gone + units);
        var pace = _gone / StartLength;
        var hurry = MathF.Min(Lag / left, MostHurry);
        var catchUp = MathF.Max(Math.Clamp(Lag * CatchUpByLag, LeastCatchUp, MostCatchUp), hurry);
        var slowDown = Math.Clamp(-Lag / left, LeastSlowDown, MostSlowDown);
        Lag = Math.Clamp(0, Lag - units * pace * catchUp, Lag + units * pace * slowDown) + units * (1 - pace);
    }
}
