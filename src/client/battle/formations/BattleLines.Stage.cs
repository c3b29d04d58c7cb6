using System.Numerics;

namespace Verdanth;

// Fights on the adventure's narrow fields, where both sides form a column and face each other.
public sealed partial class BattleLines
{
    // An army beyond the end of the enemy's column turns towards that column. The sine of the angle by which it turns is at most this.
    private const float MaxTurn = 0.8f;

    // The map's x at which both front lines met on this stage; null while nobody fights.
    private float? _frontX;

    /// <summary>Forgets where both sides met on the last stage.</summary>
    public void EnterStage() => _frontX = null;

    // Puts both sides into columns that face each other. The line on which they meet stays where it was when the fight began. If it
    // followed the armies, it would drift with each army that joins or falls. If one side has no army on the field, the armies of the other
    // stay where they are.
    private void LineUp((float Low, float High) field)
    {
        var sides = _armies.Values.ToLookup(static one => one.IsFriend);
        if (!sides.Contains(true) || !sides.Contains(false))
        {
            _frontX = null;
            return;
        }
        _stands.Clear();
        // Enemies stay as high on the map as they are, since other groups of monsters wait above and below them. The player's armies move
        // up or down until they face their enemies.
        var room = 2 * _armies.Values.Max(static one => one.HalfWidth);
        var foes = Stack(sides[false], static foe => foe.Place.Y, room, field);
        var friends = Stack(sides[true], friend => HeightOfEnemies(friend, foes), room * RowSpacing, field);
        var isFriendLeft = friends.Average(static one => one.Army.Place.X) <= foes.Average(static one => one.Army.Place.X);
        var ahead = isFriendLeft ? Vector2.UnitX : -Vector2.UnitX;
        var line = _frontX ??= (FrontOf(friends, ahead) + FrontOf(foes, -ahead)) / 2;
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

    // Returns how high on the map each army stands (its y), as near to the wanted height as the room on the field allows. No army moves
    // past another.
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
        for (var round = 0; round < SpacingRounds; round++)
        for (var i = 1; i <= last; i++)
        {
            var missing = MathF.Max(0, room - (heights[i] - heights[i - 1]));
            heights[i] += missing / 2;
            heights[i - 1] -= missing / 2;
        }
        return [.. armies.Select((army, i) => (army, Math.Clamp(heights[i], field.Low + i * room, field.High - (last - i) * room)))];
    }

    // Puts the fronts of one side's armies on the line where both sides meet. The side with more armies bends around the other side, so
    // that each army looks at an enemy.
    private void Face(List<(Army Army, float Height)> side, List<(Army Army, float Height)> enemies, float line, Vector2 ahead)
    {
        foreach (var (army, height) in side)
        {
            _stands[army.Id] = new Stand(new Vector2(line - ahead.X * army.Line, height), ahead);
            if (side.Count <= enemies.Count)
                continue;
            var enemy = enemies.MinBy(one => MathF.Abs(one.Height - height));
            var distance = enemy.Army.Line + army.Line;
            var bend = Math.Clamp((height - enemy.Height) / distance, -MaxTurn, MaxTurn);
            var outward = new Vector2(-ahead.X * MathF.Sqrt(1 - bend * bend), bend);
            _stands[army.Id] = new Stand(new Vector2(line + ahead.X * enemy.Army.Line + outward.X * distance, height), -outward);
        }
    }
}
