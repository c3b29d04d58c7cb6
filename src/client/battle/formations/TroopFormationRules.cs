using System.Numerics;
using DataCenter;
using DataCenter.TroopFormation;
using NetworkMessage;

namespace Verdanth;

/// <summary>The formation table, and the arithmetic that turns a troop's soldiers into lines of figures.</summary>
public sealed class TroopFormationRules(Root table)
{
    private const int DefaultPerLine = 5;

    private readonly ILookup<(ETroopFormationType, EUnitAppearance), FormationNode> _formations = table
        .FormationList.OrderBy(static row => row.SoldierCount)
        .ToLookup(static row => (row.FormationType, row.UnitAppearance));
    private readonly Dictionary<EFormationUnit, Vector2> _shifts = table.CommonNode.TrooperPositionNOrderList.ToDictionary(
        static row => row.FormationUnit,
        static row => new Vector2(row.ShiftX, -row.ShiftY)
    );
    private readonly Dictionary<(ETroopFormationType, EUnitAppearance), int> _perLine = table.CommonNode.MaxTrooperPerLineList.ToDictionary(
        static row => (row.FormationType, row.UnitAppearance),
        static row => Math.Max(1, row.TrooperCount)
    );

    /// <summary>At this zoom level and nearer armies have all their figures, farther out half of them.</summary>
    public ELevelOfDetail ExtendedMaxLod { get; } = table.CommonNode.TrooperExtensionRuleNode.ExtendedMaxLod;

    /// <summary>For a line: x between its figures, y from the line before. For the sub commander and the banner: their slots.</summary>
    public Vector2 GetTrooperShiftValue(EFormationUnit unit) =>
        _shifts.TryGetValue(unit, out var shift) ? shift : _shifts.GetValueOrDefault(EFormationUnit.Common);

    public Vector2 GetTrooperShiftValue(EUnitAppearance appearance) => GetTrooperShiftValue(GetFormationUnitByAppearance(appearance));

    public int GetMaxTrooperPerLine(ETroopFormationType type, EUnitAppearance appearance) =>
        _perLine.GetValueOrDefault((type, appearance), DefaultPerLine);

    public static int GetMaxTrooperLine(ETroopFormationType type) =>
        type switch
        {
            ETroopFormationType.Rally => 5,
            ETroopFormationType.Scout or ETroopFormationType.RaidBoss => 1,
            _ => 4,
        };

    /// <summary>How many figures of which appearance stand in each line, the front line first.</summary>
    public List<(EUnitAppearance Appearance, int Count)> SoldierDataToTrooperFormation(
        ETroopFormationType type,
        IReadOnlyList<SoldierData> soldiers
    )
    {
        var lines = new List<(EUnitAppearance Appearance, int Count)>();
        foreach (var plan in PlanLines(type, GetAlive(soldiers)))
        {
            // What does not divide goes to the front lines; what does not fit is not shown.
            var shown = Math.Min(plan.Reserved, plan.PerLine * plan.Lines);
            for (var line = 0; line < plan.Lines; line++)
                lines.Add((plan.Appearance, shown / plan.Lines + (line < shown % plan.Lines ? 1 : 0)));
        }
        return lines.Count == 1 ? Fold(type, lines[0].Appearance, lines[0].Count) : lines;
    }

    /// <summary>The lines with the kind of soldier of each figure: every kind by its share, the highest tiers in front.</summary>
    public List<(EUnitAppearance Appearance, DataCenter.Soldier.DataNode[] Kinds)> CreateTroopersData(
        ETroopFormationType type,
        IReadOnlyList<SoldierData> soldiers
    )
    {
        var formation = SoldierDataToTrooperFormation(type, soldiers);
        var queues = new Dictionary<EUnitAppearance, Queue<DataCenter.Soldier.DataNode>>();
        foreach (var groups in GetAlive(soldiers))
        {
            var figures = formation.Where(line => line.Appearance == groups.Key).Sum(static line => line.Count);
            var total = (float)groups.Sum(static group => group.Amount);
            var kinds = groups
                .OrderByDescending(static group => group.Kind.UnitTier)
                .SelectMany(group => Enumerable.Repeat(group.Kind, (int)MathF.Ceiling(group.Amount / total * figures)))
                .ToList();
            while (kinds.Count < figures)
                kinds.Add(kinds[^1]);
            queues[groups.Key] = new(kinds);
        }
        return formation.ConvertAll(line =>
            (line.Appearance, Enumerable.Range(0, line.Count).Select(_ => queues[line.Appearance].Dequeue()).ToArray())
        );
    }

    private static ILookup<EUnitAppearance, (DataCenter.Soldier.DataNode Kind, long Amount)> GetAlive(
        IReadOnlyList<SoldierData> soldiers
    ) =>
        soldiers
            .Where(static group => group is { state: ESoldierState.Alive, amount: > 0 } && group.GetSoldierData() is not null)
            .Select(static group => (Kind: group.GetSoldierData()!, Amount: group.amount))
            .ToLookup(static group => group.Kind.UnitAppearance);

    private List<LinePlan> PlanLines(
        ETroopFormationType type,
        ILookup<EUnitAppearance, (DataCenter.Soldier.DataNode Kind, long Amount)> alive
    )
    {
        var plans = new List<LinePlan>();
        foreach (
            var appearance in table
                .CommonNode.TrooperPositionNOrderList.Select(static row => GetAppearanceByFormationUnit(row.FormationUnit))
                .Distinct()
        )
        {
            if (!alive.Contains(appearance))
                continue;
            var total = alive[appearance].Sum(static group => group.Amount);
            if (GetTroopFormation(type, appearance).LastOrDefault(row => row.SoldierCount <= total) is { } size)
                plans.Add(
                    new LinePlan(
                        appearance,
                        Math.Max(size.TotalTrooperCount, alive[appearance].Count()),
                        GetMaxTrooperPerLine(type, appearance)
                    )
                );
        }
        Reduce(plans, GetMaxTrooperLine(type));
        return plans;
    }

    private IEnumerable<FormationNode> GetTroopFormation(ETroopFormationType type, EUnitAppearance appearance) =>
        _formations[(type, _formations.Contains((type, appearance)) ? appearance : EUnitAppearance.Common)];

    // Round by round, from the rear, until the lines fit or every appearance is down to one.
    private static void Reduce(List<LinePlan> plans, int mostLines)
    {
        for (var turn = 0; plans.Sum(static plan => plan.Lines) > Math.Max(mostLines, plans.Count); turn++)
        {
            var plan = plans[plans.Count - 1 - turn % plans.Count];
            plan.Count = Math.Max(1, plan.Count - (plan.Appearance == EUnitAppearance.Siege ? 1 : 2));
        }
    }

    // A single long line becomes several short ones behind each other.
    private List<(EUnitAppearance Appearance, int Count)> Fold(ETroopFormationType type, EUnitAppearance appearance, int count)
    {
        var half = (GetMaxTrooperPerLine(type, appearance) + 1) / 2;
        var lines = new List<(EUnitAppearance, int)>();
        for (var left = count; left > 0; left -= half)
            lines.Add((appearance, Math.Min(left, half)));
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

    /// <summary>The figures that an appearance would like to show, and as many of them as decide the number of its lines.</summary>
    private sealed class LinePlan(EUnitAppearance appearance, int reserved, int perLine)
    {
        public EUnitAppearance Appearance => appearance;
        public int Reserved { get; } = reserved;
        public int PerLine => perLine;
        public int Count { get; set; } = reserved;
        public int Lines => (Count + perLine - 1) / perLine;
    }
}
