using System.Numerics;

namespace Verdanth;

// On a stage's narrow field two columns face each other.
public sealed partial class BattleLines
{
    // So steeply who stands beyond the enemy's last army looks back at it, at most: the sine of that angle.
    private const float MostBend = 0.8f;

    // How far to the right the fronts of both sides of a stage meet; null while nobody fights there.
    private float? _stageLine;

    /// <summary>Another stage is entered, where both sides have not met yet.</summary>
    public void EnterStage() => _stageLine = null;

    // Where they first met both sides stay, however many join in or fall: their own places would lead them astray, step by step. Who has nobody against
    // him keeps his stand.
    private void LineUp((float Low, float High) field)
    {
        var sides = _armies.Values.ToLookup(static one => one.IsFriend);
        if (!sides.Contains(true) || !sides.Contains(false))
        {
            _stageLine = null;
            return;
        }
        _stands.Clear();
        // The enemies come between those who still wait for their turn, so each stays in its row. The player's troops go where they are.
        var room = 2 * _armies.Values.Max(static one => one.HalfWidth);
        var foes = Stack(sides[false], static foe => foe.Place.Y, room, field);
        var friends = Stack(sides[true], friend => HeightOfEnemies(friend, foes), room * Apart, field);
        var isFriendLeft = friends.Average(static one => one.Army.Place.X) <= foes.Average(static one => one.Army.Place.X);
        var ahead = isFriendLeft ? Vector2.UnitX : -Vector2.UnitX;
        var line = _stageLine ??= (FrontOf(friends, ahead) + FrontOf(foes, -ahead)) / 2;
        Face(friends, foes, line, ahead);
        Face(foes, friends, line, -ahead);
    }

    private static float FrontOf(List<(Army Army, float Height)> side, Vector2 ahead) =>
        side.Average(one => one.Army.Place.X + ahead.X * one.Army.Line);

    private static float HeightOfEnemies(Army friend, List<(Army Army, float Height)> foes) =>
        foes.Where(foe => foe.Army.Id == friend.EnemyId || foe.Army.EnemyId == friend.Id)
            .Select(static foe => foe.Height)
            .DefaultIfEmpty(friend.Place.Y)
            .Average();

    // Each has room of its own within the field, as near as can be to where it is wanted. None changes places with another one.
    private static List<(Army Army, float Height)> Stack(
        IEnumerable<Army> side,
        Func<Army, float> wanted,
        float room,
        (float Low, float High) field
    )
    {
        var armies = side.OrderBy(static one => one.Place.Y).ToList();
        var heights = armies.Select(wanted).Order().ToArray();
        var last = heights.Length - 1;
        room = MathF.Min(room, (field.High - field.Low) / Math.Max(1, last));
        for (var round = 0; round < Rounds; round++)
        for (var i = 1; i <= last; i++)
        {
            var missing = MathF.Max(0, room - (heights[i] - heights[i - 1]));
            heights[i] += missing / 2;
            heights[i - 1] -= missing / 2;
        }
        return [.. armies.Select((army, i) => (army, Math.Clamp(heights[i], field.Low + i * room, field.High - (last - i) * room)))];
    }

    // Their fronts are on one line, whatever stands behind them. Where one side has more armies it bends around the enemy's, so that nobody looks at
    // empty ground.
    private void Face(List<(Army Army, float Height)> side, List<(Army Army, float Height)> enemies, float line, Vector2 ahead)
    {
        foreach (var (army, height) in side)
        {
            _stands[army.Id] = new Stand(new Vector2(line - ahead.X * army.Line, height), ahead);
            if (side.Count <= enemies.Count)
                continue;
            var enemy = enemies.MinBy(one => MathF.Abs(one.Height - height));
            var distance = enemy.Army.Line + army.Line;
            var bend = Math.Clamp((height - enemy.Height) / distance, -MostBend, MostBend);
            var outward = new Vector2(-ahead.X * MathF.Sqrt(1 - bend * bend), bend);
            _stands[army.Id] = new Stand(new Vector2(line + ahead.X * enemy.Army.Line + outward.X * distance, height), -outward);
        }
    }
}
