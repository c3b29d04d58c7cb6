namespace Verdanth;

/// <summary>How far a march is drawn behind its record, in units of the map. Who sets out gets going in a moment, and walks faster later.</summary>
internal sealed class MarchPace
{
    // The record comes so far while he gets going.
    private const float GetsGoing = 9;

    // Of his pace: how much slower he walks until his record has caught up with him, at least and at most; how much faster to catch up; faster still for
    // each unit that he is behind, and as fast as he must to arrive with his record.
    private const float SlowDown = 0.2f;
    private const float MostSlowDown = 0.7f;
    private const float CatchUp = 0.3f;
    private const float MostCatchUp = 0.5f;
    private const float MostHurry = 1.6f;
    private const float CatchUpByLag = 1 / 60f;

    private float _gone = GetsGoing;

    public float Lag { get; private set; }

    /// <summary>He sets out so far behind.</summary>
    public void SetOut(float lag) => (Lag, _gone) = (lag, 0);

    /// <summary>Nobody has seen him set out.</summary>
    public void ForgetStart() => _gone = GetsGoing;

    /// <summary>He has not set out yet.</summary>
    public void Wait(float units) => Lag += units;

    /// <summary>He is where his record is.</summary>
    public void Settle() => Lag = 0;

    /// <summary>His record has gone on by so many units, and has so many before it. Who goes nowhere stays as he is.</summary>
    public void GoOn(float units, float left)
    {
        if (units <= 0)
            return;
        _gone = MathF.Min(GetsGoing, _gone + units);
        var pace = _gone / GetsGoing;
        var hurry = MathF.Min(Lag / left, MostHurry);
        var catchUp = MathF.Max(Math.Clamp(Lag * CatchUpByLag, CatchUp, MostCatchUp), hurry);
        var slowDown = Math.Clamp(-Lag / left, SlowDown, MostSlowDown);
        Lag = Math.Clamp(0, Lag - units * pace * catchUp, Lag + units * pace * slowDown) + units * (1 - pace);
    }
}
