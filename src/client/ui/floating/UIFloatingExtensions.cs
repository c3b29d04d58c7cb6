/*
 * Decides whether a floating-interface event passes for a target: its lists are alternatives, and
 * within one list all conditions must hold.
 */
using static Verdanth.EFloatingEventConditionType;

namespace Verdanth;

/// <summary>Checks whether the conditions of floating interface hold for a target.</summary>
public static class UIFloatingExtensions
{
    // Conditions that have no opposite: a "!" before them is ignored.
    private static readonly EFloatingEventConditionType[] WithoutOpposite = [IsCity, IsAllianceResourceActive, IsFullHp];

    public static bool IsPassesConditionsList(this UIFloatingEvent one, IFloatable? target)
    {
        // An empty inner list passes too, because `TrueForAll` is true for no elements.
        if (one.FloatingConditionsList.Length == 0)
            return true;
        foreach (var list in one.FloatingConditionsList)
            if (Array.TrueForAll(list, condition => condition.IsPassesConditions(target)))
                return true;
        return false;
    }

    public static bool IsPassesConditions(this UIFloatingEventCondition condition, IFloatable? target)
    {
        if (condition.Type == LODRange)
        {
            // Both ends count: for 1 to 2, level 2 is inside.
            var level = CameraManager.Instance.CurrentLod;
            return (level >= condition.MinLevelOfDetail && level <= condition.MaxLevelOfDetail) == condition.IsTrue;
        }
        // A null answer fails the condition even when `IsTrue` is false, so unknown never counts
        // as "not".
        return FloatingFacts.Current.Ask(condition.Type, target) is { } fact
            && fact == (condition.IsTrue || WithoutOpposite.Contains(condition.Type));
    }
}
