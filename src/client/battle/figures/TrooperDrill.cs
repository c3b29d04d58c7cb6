using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// Somebody's turns of a drill, the first one so many seconds after the fight has begun, and a rider's when he has come. A rider or one who
/// rushes strikes at `mark`, from his slot: x away from the fight's middle, y ahead.
/// </summary>
internal sealed class TrooperDrill(Trooper man, Drill drill, double after, Vector2 mark)
{
    // Who comes to a city's wall while others rush has caught up with them after so many seconds.
    private const float CatchUpSeconds = 1;

    // The one that he has last begun, when the first began, and how many were over when he came.
    private double _turn = double.NaN,
        _from,
        _cameAt;
    private bool _takesPart,
        _catchesUp,
        _hasActed;
    private DrillMoment _moment = Drills.Await(drill);

    public string Action => _moment.Action;

    /// <summary>Where he goes; nowhere when he looks at the enemy.</summary>
    public Vector2 Course { get; private set; }

    /// <summary>He is somewhere else, and takes part again when he is back.</summary>
    public void Stop() => (_turn, Course) = (double.NaN, Vector2.Zero);

    /// <summary>
    /// How far from his place he is. Who comes in the middle of a turn waits for the next one. A rush he joins at once: no enemy's turn
    /// comes between two of them. A rider waits for nobody, and his turns begin when he has come.
    /// </summary>
    public Vector2 Move(double now, ITroopDataProvider troop)
    {
        var seconds = Drills.SecondsOf(drill);
        var isFirst = double.IsNaN(_turn);
        if (isFirst)
            _from = drill == Drill.Charge ? now : troop.FightsFrom + after;
        var turns = (now - _from) / seconds;
        var turn = Math.Floor(turns);
        if (turn != _turn)
        {
            _catchesUp = isFirst && drill == Drill.Rush;
            (_takesPart, _hasActed) = (!isFirst || drill is Drill.Charge or Drill.Rush, _catchesUp);
            (_turn, _cameAt) = (turn, turns);
        }
        if (_takesPart)
        {
            var second = MathF.Max(0, (float)(turns - turn) * seconds - man.Luck * Drills.Raggedness);
            _moment = Drills.At(drill, second, mark);
            var caughtUp = _catchesUp ? MathF.Min(1, (float)(turns - _cameAt) * seconds / CatchUpSeconds) : 1;
            _moment = _moment with { Shift = _moment.Shift * Ease.InOutSine.Apply(caughtUp) };
            if (!_hasActed && second >= Drills.ActsAt(drill))
            {
                _hasActed = true;
                if (drill is Drill.Charge or Drill.Rush)
                    man.Strike();
                else
                    man.Shoot(isArrow: drill == Drill.Volley);
            }
        }
        else
            _moment = Drills.Await(drill);
        // Marks are measured as its slot is, also when it looks at another wall than its army.
        var degrees = drill == Drill.Rush ? troop.GetDirectionDegree() : man.Degrees;
        var ahead = TroopAppearance.PlaceOf(Vector2.UnitY, degrees, fights: true);
        var aside = TroopAppearance.PlaceOf(new Vector2(MathF.Sign(man.LocalPosition.X), 0), degrees, fights: true);
        Course = ahead * _moment.Way.Y + aside * _moment.Way.X;
        return ahead * _moment.Shift.Y + aside * _moment.Shift.X;
    }
}
