using System.Numerics;
using DataCenter;
using DataCenter.TroopFormation;

namespace Verdanth;

/// <summary>A number of figures of one appearance, side by side.</summary>
public sealed record TrooperLine(EUnitAppearance Appearance, int Count);

/// <summary>A line of figures of one appearance, with the kind of soldier that each one shows.</summary>
public sealed record TrooperKindsLine(EUnitAppearance Appearance, DataCenter.Soldier.DataNode[] Kinds);

/// <summary>
/// Decides by the formation table which lines of figures show a troop's soldiers. The code uses no lists of tuples and no dictionaries with
/// enumerations as keys: they are not compiled ahead of time, so the game stood still for a moment when the first army came into view.
/// </summary>
public sealed class TroopFormationRules(Root table)
{
    private const int DefaultPerLine = 5;

    private readonly List<FormationNode> _sizes = [.. table.FormationList.OrderBy(static row => row.SoldierCount)];
    private readonly TrooperPositionNOrderNode[] _units = table.CommonNode.TrooperPositionNOrderList;
    private readonly MaxTrooperPerLineNode[] _perLine = table.CommonNode.MaxTrooperPerLineList;

    /// <summary>The farthest zoom level at which armies have all their figures. Farther out, half of them are shown.</summary>
    public ELevelOfDetail ExtendedMaxLod { get; } = table.CommonNode.TrooperExtensionRuleNode.ExtendedMaxLod;

    /// <summary>
    /// Returns the distances for a line of figures, in formation units: x from one figure to the next, y from the line before. For the
    /// second commander and for the banner, returns the way from the leader to their slots instead.
    /// </summary>
    public Vector2 GetTrooperShiftValue(EFormationUnit unit) =>
        (FindUnit(unit) ?? FindUnit(EFormationUnit.Common)) is { } row ? new Vector2(row.ShiftX, -row.ShiftY) : Vector2.Zero;

    private TrooperPositionNOrderNode? FindUnit(EFormationUnit unit)
    {
        foreach (var row in _units)
            if (row.FormationUnit == unit)
                return row;
        return null;
    }

    public Vector2 GetTrooperShiftValue(EUnitAppearance appearance) => GetTrooperShiftValue(GetFormationUnitByAppearance(appearance));

    public int GetMaxTrooperPerLine(ETroopFormationType type, EUnitAppearance appearance)
    {
        foreach (var row in _perLine)
            if (row.FormationType == type && row.UnitAppearance == appearance)
                return Math.Max(1, row.TrooperCount);
        return DefaultPerLine;
    }

    public static int GetMaxTrooperLine(ETroopFormationType type) =>
        type switch
        {
            ETroopFormationType.Rally => 5,
            ETroopFormationType.Scout or ETroopFormationType.RaidBoss => 1,
            _ => 4,
        };

    /// <summary>Returns how many figures of which appearance stand in each line, the front line first.</summary>
    public List<TrooperLine> SoldierDataToTrooperFormation(ETroopFormationType type, IReadOnlyList<SoldierData> soldiers)
    {
        var lines = new List<TrooperLine>();
        foreach (var plan in PlanLines(type, GetAlive(soldiers)))
        {
            // The figures are divided evenly among the lines. If some are left over, the front lines get one more each. Figures for which
            // the lines have no room are not shown.
            var shown = Math.Min(plan.Reserved, plan.PerLine * plan.Lines);
            for (var line = 0; line < plan.Lines; line++)
                lines.Add(new(plan.Appearance, shown / plan.Lines + (line < shown % plan.Lines ? 1 : 0)));
        }
        return lines.Count == 1 ? Fold(type, lines[0].Appearance, lines[0].Count) : lines;
    }

    /// <summary>
    /// Returns the lines with the kind of soldier of each figure. Each kind has its share of the figures, and the highest tiers are in
    /// front.
    /// </summary>
    public List<TrooperKindsLine> CreateTroopersData(ETroopFormationType type, IReadOnlyList<SoldierData> soldiers)
    {
        var (formation, alive) = (SoldierDataToTrooperFormation(type, soldiers), GetAlive(soldiers));
        var lines = new List<TrooperKindsLine>();
        List<DataCenter.Soldier.DataNode> kinds = [];
        foreach (var line in formation)
        {
            if (lines.Count == 0 || lines[^1].Appearance != line.Appearance)
                kinds = ShareOut(
                    alive.FindAll(group => group.Kind.UnitAppearance == line.Appearance),
                    formation.Where(other => other.Appearance == line.Appearance).Sum(static other => other.Count)
                );
            lines.Add(new(line.Appearance, [.. kinds[..line.Count]]));
            kinds.RemoveRange(0, line.Count);
        }
        return lines;
    }

    private static List<DataCenter.Soldier.DataNode> ShareOut(List<Group> groups, int figures)
    {
        var total = (float)groups.Sum(static group => group.Amount);
        var kinds = groups
            .OrderByDescending(static group => group.Kind.UnitTier)
            .SelectMany(group => Enumerable.Repeat(group.Kind, (int)MathF.Ceiling(group.Amount / total * figures)))
            .ToList();
        while (kinds.Count < figures)
            kinds.Add(kinds[^1]);
        return kinds;
    }

    private static List<Group> GetAlive(IReadOnlyList<SoldierData> soldiers)
    {
        var alive = new List<Group>();
        foreach (var group in soldiers)
            if (group is { state: ESoldierState.Alive, amount: > 0 } && group.GetSoldierData() is { } kind)
                alive.Add(new(kind, group.amount));
        return alive;
    }

    private List<LinePlan> PlanLines(ETroopFormationType type, List<Group> alive)
    {
        var plans = new List<LinePlan>();
        foreach (var unit in _units)
        {
            var appearance = GetAppearanceByFormationUnit(unit.FormationUnit);
            var groups = alive.FindAll(group => group.Kind.UnitAppearance == appearance);
            if (groups.Count == 0 || plans.Exists(plan => plan.Appearance == appearance))
                continue;
            if (FindSize(type, appearance, groups.Sum(static group => group.Amount)) is { } size)
                plans.Add(new LinePlan(appearance, Math.Max(size.TotalTrooperCount, groups.Count), GetMaxTrooperPerLine(type, appearance)));
        }
        Reduce(plans, GetMaxTrooperLine(type));
        return plans;
    }

    // Returns the table's row for this number of soldiers. If the table has no rows for their appearance, its common rows are used.
    private FormationNode? FindSize(ETroopFormationType type, EUnitAppearance appearance, long soldiers)
    {
        var sizes = _sizes.FindAll(row => row.FormationType == type && row.UnitAppearance == appearance);
        if (sizes.Count == 0)
            sizes = _sizes.FindAll(row => row.FormationType == type && row.UnitAppearance == EUnitAppearance.Common);
        return sizes.FindLast(row => row.SoldierCount <= soldiers);
    }

    // Takes figures from the appearances by turns, beginning at the rear, until there are few enough lines or each appearance has only one
    // line.
    private static void Reduce(List<LinePlan> plans, int mostLines)
    {
        for (var turn = 0; plans.Sum(static plan => plan.Lines) > Math.Max(mostLines, plans.Count); turn++)
        {
            var plan = plans[plans.Count - 1 - turn % plans.Count];
            plan.Count = Math.Max(1, plan.Count - (plan.Appearance == EUnitAppearance.Siege ? 1 : 2));
        }
    }

    // A single long line becomes several short ones behind each other.
    private List<TrooperLine> Fold(ETroopFormationType type, EUnitAppearance appearance, int count)
    {
        var half = (GetMaxTrooperPerLine(type, appearance) + 1) / 2;
        var lines = new List<TrooperLine>();
        for (var left = count; left > 0; left -= half)
            lines.Add(new(appearance, Math.Min(left, half)));
        return lines;
    }

    private static readonly (EFormationUnit Unit, EUnitAppearance Appearance)[] Pairs =
    [
        (EFormationUnit.Infantry, EUnitAppearance.Infantry),
        (EFormationUnit.Cavalry, EUnitAppearance.Cavalry),
        (EFormationUnit.Archery, EUnitAppearance.Archery),
        (EFormationUnit.Siege, EUnitAppearance.Siege),
        (EFormationUnit.HugeMonster, EUnitAppearance.HugeMonster),
        (EFormationUnit.SingleMonster, EUnitAppearance.SingleMonster),
        (EFormationUnit.RaidBoss, EUnitAppearance.RaidBoss),
    ];

    private static EUnitAppearance GetAppearanceByFormationUnit(EFormationUnit unit)
    {
        foreach (var pair in Pairs)
            if (pair.Unit == unit)
                return pair.Appearance;
        return EUnitAppearance.Common;
    }

    private static EFormationUnit GetFormationUnitByAppearance(EUnitAppearance appearance)
    {
        foreach (var pair in Pairs)
            if (pair.Appearance == appearance)
                return pair.Unit;
        return EFormationUnit.Common;
    }

    private sealed record Group(DataCenter.Soldier.DataNode Kind, long Amount);

    /// <summary>
    /// The lines of one appearance, such as riders. `Reserved` is the number of figures that it should show. `Count` begins with this
    /// number, and is reduced until the troop has few enough lines.
    /// </summary>
    private sealed class LinePlan(EUnitAppearance appearance, int reserved, int perLine)
    {
        public EUnitAppearance Appearance => appearance;
        public int Reserved { get; } = reserved;
        public int PerLine => perLine;
        public int Count { get; set; } = reserved;
        public int Lines => (Count + perLine - 1) / perLine;
    }
}
