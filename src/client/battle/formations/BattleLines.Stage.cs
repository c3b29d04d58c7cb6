using System.Numerics;

namespace Verdanth;

// On a stage's narrow field two columns face each other.
public sealed partial class BattleLines
{
    // So steeply who stands beyond the enemy's last army looks back at it, at most: the sine of that angle.
    private const float MostBend = 0.8f;

    // Where both sides of a stage meet; null while nobody fights there.
    private Vector2? _stageMiddle;

    /// <summary>Another stage is entered, where both sides have not met yet.</summary>
    public void EnterStage() => _stageMiddle = null;

    // Where they first met both sides stay, however many join in or fall: their own places would lead them astray, step by step. Who has nobody against
    // him keeps his stand.
    private void LineUp(float fieldHeight)
    {
        var sides = _armies.Values.ToLookup(static one => one.IsFriend);
        var most = Math.Max(sides[true].Count(), sides[false].Count());
        if (!sides.Contains(true) || !sides.Contains(false))
        {
            _stageMiddle = null;
            return;
        }
        _stands.Clear();
        // Each has a lane of its own, with open ground between two of them, and so has whoever faces him.
        var lane = MathF.Min(2 * _armies.Values.Max(static one => one.HalfWidth) * Apart, fieldHeight / most);
        var (friends, foes) = (Stack(sides[true], lane), Stack(sides[false], lane));
        var isFriendLeft = friends.Average(static one => one.Army.Place.X) <= foes.Average(static one => one.Army.Place.X);
        var ahead = isFriendLeft ? Vector2.UnitX : -Vector2.UnitX;
        var middle = _stageMiddle ??= (FrontOf(friends, ahead) + FrontOf(foes, -ahead)) / 2;
        Face(friends, foes, middle, ahead);
        Face(foes, friends, middle, -ahead);
    }

    private static Vector2 FrontOf(List<(Army Army, float Up)> side, Vector2 ahead) =>
        new(side.Average(one => one.Army.Place.X + ahead.X * one.Army.Line), side.Average(static one => one.Army.Place.Y));

    // With how far up from the middle each stands.
    private static List<(Army Army, float Up)> Stack(IEnumerable<Army> side, float lane)
    {
        var armies = side.OrderBy(static one => one.Place.Y).ToList();
        return [.. armies.Select((army, number) => (army, lane * (number - (armies.Count - 1) / 2f)))];
    }

    // Their fronts are on one line, whatever stands behind them. Where one side has more armies its ends bend around the enemy's last ones, so that
    // nobody looks at empty ground.
    private void Face(List<(Army Army, float Up)> side, List<(Army Army, float Up)> enemies, Vector2 middle, Vector2 ahead)
    {
        foreach (var (army, up) in side)
        {
            var place = middle + new Vector2(0, up) - ahead * army.Line;
            _stands[army.Id] = new Stand(place, ahead);
            if (side.Count <= enemies.Count)
                continue;
            var (enemy, enemysUp) = up > 0 ? enemies[^1] : enemies[0];
            var beyond = up > 0 ? up - enemysUp : enemysUp - up;
            if (beyond <= 0)
                continue;
            var distance = enemy.Line + army.Line;
            var bend = MathF.Min(beyond / distance, MostBend);
            var outward = new Vector2(-ahead.X * MathF.Sqrt(1 - bend * bend), up > 0 ? bend : -bend);
            _stands[army.Id] = new Stand(middle + new Vector2(0, enemysUp) + ahead * enemy.Line + outward * distance, -outward);
        }
    }
}
