using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// Calculates the speed of troops and the duration of marches. Each leg of a path is rounded down to whole seconds; without a speed or a
/// path the duration is 0.
/// </summary>
public static class FieldObjectTimeUtil
{
    public static TimeSpan GetEstimatedArrivalTime(Vector2 start, Vector2 target, float speed)
    {
        var seconds = Math.Floor(Vector2.Distance(start, target) / speed);
        // If a position is invalid, the result is not a number or far too large. The duration is then 0.
        return seconds is > 0 and < int.MaxValue ? TimeSpan.FromSeconds(seconds) : default;
    }

    public static TimeSpan GetEstimatedArrivalTime(IReadOnlyList<Vector2>? path, float speed) =>
        path is { Count: > 1 } ? GetEstimatedArrivalTime(path, speed, 1, path[0]) : default;

    /// <summary>
    /// Returns the time for the rest of a path: from the position `current` to the path's point with the index `pathIndex`, and from there
    /// to the path's end.
    /// </summary>
    public static TimeSpan GetEstimatedArrivalTime(IReadOnlyList<Vector2>? path, float speed, int pathIndex, Vector2 current)
    {
        if (path is not { Count: > 1 } || pathIndex < 0 || pathIndex >= path.Count)
            return default;
        var total = GetEstimatedArrivalTime(current, path[pathIndex], speed);
        for (var i = pathIndex; i < path.Count - 1; i++)
            total += GetEstimatedArrivalTime(path[i], path[i + 1], speed);
        return total;
    }

    public static TimeSpan GetEstimatedArrivalTime(FieldObjectMoveData? move) => GetEstimatedArrivalTime(move?.path, move?.speed ?? 0);

    public static TimeSpan GetEstimatedArrivalTime(FieldObjectMoveData? move, Vector2 current) =>
        GetEstimatedArrivalTime(move, move?.pathIndex ?? 0, current);

    public static TimeSpan GetEstimatedArrivalTime(FieldObjectMoveData? move, int pathIndex, Vector2 current) =>
        GetEstimatedArrivalTime(move?.path, move?.speed ?? 0, pathIndex, current);

    public static TimeSpan GetEstimatedArrivalTime(StationTroopData? troop) => GetEstimatedArrivalTime(troop?.moveData);

    /// <summary>Returns minutes and seconds, with hours when there are any. Empty when no time is left.</summary>
    public static string GetCountDownText(TimeSpan left) =>
        left <= TimeSpan.Zero
            ? ""
            : TimeStringFormatter.GetTimeString(
                left,
                left.TotalHours < 1 ? TimeStringFormatter.ETimeFormat.CountDownShort : TimeStringFormatter.ETimeFormat.CountDown
            );

    /// <summary>
    /// Returns a troop's speed in map units a second: that of its slowest living soldiers, with the bonuses of its commanders and, if
    /// `includeGlobalStat` is true, those of the player, such as from research. 0 without living soldiers.
    /// </summary>
    public static float GetTroopSpeed(
        IEnumerable<SoldierData> soldiers,
        int commanderId,
        int subCommanderId,
        bool includeGlobalStat = true,
        bool isRallyTroop = false
    )
    {
        var stats = StatManager.Instance;
        var main = CommanderManager.Instance.GetCommander(commanderId)?.Stats;
        var sub = CommanderManager.Instance.GetCommander(subCommanderId)?.Stats;
        var slowest = float.MaxValue;
        foreach (var group in soldiers)
        {
            if (group.state != ESoldierState.Alive || group.GetSoldierData() is not { } kind)
                continue;
            var bonus = TroopRules.GetSpeedBonus(includeGlobalStat ? stats : null, kind.UnitCategory, main, sub, isRallyTroop);
            slowest = MathF.Min(slowest, TroopRules.Increase(stats, kind.MoveSpeed, bonus));
        }
        return slowest < float.MaxValue ? slowest : 0;
    }
}
