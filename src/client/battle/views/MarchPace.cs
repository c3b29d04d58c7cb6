namespace Verdanth;

/// <summary>
/// How far a march is drawn behind its record, in units of the map. Who sets out gets going in a moment, who lets others go first walks
/// more slowly, and both walk faster later.
/// </summary>
internal sealed class MarchPace
{
    // The record comes so far while he gets going.
    private const float GetsGoing = 9;

    // Of his pace: how much slower he walks to fall behind, and until his record has caught up with him, if that has the time; how much faster to
    // catch up; faster still for each unit that he is behind, and as fast as he must to arrive with his record.
    private const float SlowDown = 0.7f,
        AheadSlowDown = 0.2f,
        CatchUp = 0.3f,
        MostCatchUp = 0.5f,
        MostHurry = 1.6f,
        CatchUpByLag = 1 / 60f;

    private float _wanted,
        _gone = GetsGoing;

    public float Lag { get; private set; }

    /// <summary>He sets out so far behind.</summary>
    public void SetOut(float lag) => (Lag, _gone) = (lag, 0);

    /// <summary>Nobody has seen him set out.</summary>
    public void ForgetStart() => _gone = GetsGoing;

    /// <summary>He has not set out yet.</summary>
    public void Wait(float units) => Lag += units;

    /// <summary>He is to fall so far behind.</summary>
    public void FallBehind(float lag) => _wanted = lag;

    /// <summary>He is as far behind as he is to be.</summary>
    public void Settle() => Lag = _wanted;

    /// <summary>His record has gone on by so many units, and has so many before it. Who goes nowhere stays as he is.</summary>
    public void GoOn(float units, float left)
    {
        if (units <= 0)
            return;
        _gone = MathF.Min(GetsGoing, _gone + units);
        var pace = _gone / GetsGoing;
        var hurry = MathF.Min(Lag / left, MostHurry);
        var catchUp = MathF.Max(Math.Clamp(Lag * CatchUpByLag, CatchUp, MostCatchUp), hurry);
        var slowDown = _wanted > 0 ? SlowDown : Math.Clamp(-Lag / left, AheadSlowDown, SlowDown);
        Lag = Math.Clamp(_wanted, Lag - units * pace * catchUp, Lag + units * pace * slowDown) + units * (1 - pace);
    }
}
