/*
 * Adds up a player's bonuses by stat id, by type and target, or by type and reason. Rows are
 * looked up and values parsed once at construction, so later changes need a new instance. Formulas
 * come from `formulaOf`, which is handed this snapshot to read from.
 */
using System.Globalization;
using DataCenter;

namespace Realm;

/// <summary>A snapshot of a player's lasting bonuses.</summary>
internal sealed class PlayerStats(DataTables tables, IEnumerable<StatData> stats, Func<PlayerStats, string, StatFormula?> formulaOf)
    : IPlayerStats
{
    private readonly (DataCenter.Stat.DataNode Row, float Value, EStatReason Reason)[] _entries =
    [
        .. stats.Select(one => (tables.Stat.GetDataNodeByIndex(one.templateId)!, Parse(one.value), one.reason)),
    ];

    public float GetTotal(string statId) => _entries.Where(one => one.Row.Id == statId).Sum(static one => one.Value);

    public float GetTotal(EStatType type, EStatTargetType targetType = default, string targetId = "") =>
        _entries.Where(one => Is(one.Row, type, targetType, targetId)).Sum(static one => one.Value);

    /// <summary>
    /// Counts only bonuses without a particular target.
    /// </summary>
    public float GetPart(EStatType type, EStatReason reason) =>
        _entries.Where(one => one.Reason == reason && Is(one.Row, type, default, "")).Sum(static one => one.Value);

    public StatFormula? GetStatFormula(string id) => formulaOf(this, id);

    /// <summary>
    /// Missing or unreadable text counts as 0. The invariant culture keeps "1.5" the same on any
    /// machine.
    /// </summary>
    public static float Parse(string? text) => float.TryParse(text, CultureInfo.InvariantCulture, out var value) ? value : 0;

    private static bool Is(DataCenter.Stat.DataNode row, EStatType type, EStatTargetType targetType, string targetId) =>
        row.StatType == type
        && (row.TargetDataNode?.TargetType ?? default) == targetType
        && (row.TargetDataNode?.TargetId ?? "") == targetId;
}
