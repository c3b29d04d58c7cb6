using System.Numerics;

namespace Verdanth;

/// <summary>
/// Lets a figure repeat a drill in rounds. The first round of a charge begins when the rider reaches his slot. That of all other drills
/// begins `after` seconds after the start of the fight. Riders and runners strike at `mark`, which is measured from the slot: x away from
/// the fight's middle, y ahead.
/// </summary>
internal sealed class TrooperDrill(Trooper man, Drill drill, double after, Vector2 mark)
{
    // A figure may come to a city's wall while others are in the middle of a rush. It catches up with them within this many seconds.
    private const float CatchUpSeconds = 1;

    // The number of the drill's round that the figure has begun; NaN before the first one.
    private double _turn = double.NaN;

    // The time at which the drill's first round began.
    private double _from;

    // How many rounds of the drill were over when the figure began this one. It has a fraction if the figure came in the middle of a round.
    private double _cameAt;

    private bool _takesPart,
        _catchesUp,
        _hasActed;
    private DrillMoment _moment = Drills.Await(drill);

    public string Action => _moment.Action;

    /// <summary>The direction in which the figure goes; zero while it looks at the enemy.</summary>
    public Vector2 Course { get; private set; }

    /// <summary>
    /// Ends the figure's round of the drill, since the figure is moved elsewhere. The figure takes part again when it is back.
    /// </summary>
    public void Stop() => (_turn, Course) = (double.NaN, Vector2.Zero);

    /// <summary>
    /// Returns how far the figure is from its slot. If an archer or a siege engine comes in the middle of a round, it waits for the next
    /// one, since both sides take turns to shoot. In a rush, a figure joins the others at once. The rounds of a charge begin when the rider
    /// reaches his slot.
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
        // In a rush, the point where the figure strikes is measured in the army's direction, even at the city's other front wall.
        var degrees = drill == Drill.Rush ? troop.GetDirectionDegree() : man.Degrees;
        var ahead = TroopAppearance.PlaceOf(Vector2.UnitY, degrees, fights: true);
        var aside = TroopAppearance.PlaceOf(new Vector2(MathF.Sign(man.LocalPosition.X), 0), degrees, fights: true);
        Course = ahead * _moment.Way.Y + aside * _moment.Way.X;
        return ahead * _moment.Shift.Y + aside * _moment.Shift.X;
    }
}
