using System.Globalization;

namespace DataCenter;

/// <summary>What one commander adds to a troop by his present level, grade, skills and abilities. Client and servers both use it.</summary>
public sealed class CommanderStats
{
    private const string ActionPointStat = "ActionPoint_Decrease";

    private readonly record struct Entry(Stat.DataNode Row, float Value);

    private readonly Entry[] _skills;
    private readonly Entry[] _abilities;
    private readonly CommanderGrade.DataNode? _grade;

    /// <summary>
    /// Takes the rows of the levels that the commander has reached. `IsRetired` marks a skill that an awakened one has replaced: it still
    /// gives its stats, but no longer saves action points or adds combat power.
    /// </summary>
    public CommanderStats(
        DataTables tables,
        ERarityType rarity,
        int level,
        int grade,
        IReadOnlyList<(CommanderSkillLevel.DataNode Row, bool IsRetired)> skills,
        IEnumerable<CommanderAbilityLevel.DataNode> abilities
    )
    {
        _grade = tables.CommanderGrade.GetDataNode(rarity, grade);
        _skills = Read(tables, skills.SelectMany(static skill => ValuesOf(skill.Row)));
        _abilities = Read(tables, abilities.SelectMany(static row => row.StatDataList).Select(static one => (one.StatId, one.StatValue)));
        var levelRow = tables.CommanderLevel.GetDataNode(rarity, level);
        LevelTroops = TroopsOf(levelRow);
        GrownGodPower =
            (levelRow?.GodPower ?? 0)
            + skills.Where(static skill => !skill.IsRetired).Sum(static skill => skill.Row.GodPower)
            + abilities.Sum(static row => row.GodPower);

        ActiveSkill = skills.Select(static skill => skill.Row.RefNodeBy_SkillId()).LastOrDefault(static skill => skill is not null);

        // Of all skills, only the one that saves the most action points counts. What the abilities save is added up.
        var valid = Read(tables, skills.Where(static skill => !skill.IsRetired).SelectMany(static skill => ValuesOf(skill.Row)));
        var bestSkill = valid.Where(static one => one.Row.Id == ActionPointStat).Select(static one => one.Value).Append(0).Max();
        ActionPointDecrease = (int)bestSkill + (int)GetAbilityValue(ActionPointStat);
    }

    /// <summary>How many soldiers the commander can lead by his level.</summary>
    public int LevelTroops { get; }

    /// <summary>The combat power of the commander's level, skills and abilities.</summary>
    public int GrownGodPower { get; }

    /// <summary>How many action points the commander saves on each attack that costs any.</summary>
    public int ActionPointDecrease { get; }

    /// <summary>The skill that the commander uses when his rage is full: his first one, or the awakened one that replaces it.</summary>
    public SkillCore.DataNode? ActiveSkill { get; }

    public bool CanLeadSubCommander => _grade?.SubCommanderPossible ?? false;

    /// <summary>Makes the stats from a server's record of a commander; null when the tables don't have the commander.</summary>
    public static CommanderStats? Of(DataTables tables, CommanderData record)
    {
        if (tables.CommanderBasic.GetDataNodeByIndex(record.templateId) is not { } row)
            return null;
        var awakening = record.awakenLevel > 0 ? row.AwakenSkillNode?.RefNodeBy_AwakenSkillId() : null;
        var retired = awakening is { AwakenType: ESkillAwakenType.Change } ? awakening.ChangeCommanderSkillId : null;
        List<(CommanderSkillLevel.DataNode, bool)> skills = [];
        foreach (var skill in row.SkillList)
        {
            var learnt = record.skillLevels.Find(one => one.index == skill.Index)?.level ?? 0;
            AddSkill(skill.SkillId, Math.Max(learnt, record.grade >= skill.SkillNeedGrade ? 1 : 0));
        }
        if (awakening is not null)
            AddSkill(awakening.Id, record.awakenLevel);
        var abilities = record.abilityList.Select(one =>
            tables.CommanderAbilityLevel.GetDataNode(tables.CommanderAbility.GetDataNodeByIndex(one.templateId)?.Id ?? "", one.level)
        );
        return new CommanderStats(
            tables,
            row.Rarity,
            record.level,
            record.grade,
            skills,
            abilities.OfType<CommanderAbilityLevel.DataNode>()
        );

        void AddSkill(string id, int level)
        {
            if (tables.CommanderSkillLevel.GetDataNode(id, level) is { } reached)
                skills.Add((reached, id == retired));
        }
    }

    public static int TroopsOf(CommanderLevel.DataNode? level) =>
        level
            ?.StatDataList.Where(static one => one.RefNodeBy_StatId()?.StatType == EStatType.Troops)
            .Sum(static one => (int)Parse(one.StatValue))
        ?? 0;

    /// <summary>Returns how many ability points a commander has got by this level and grade, spent ones included.</summary>
    public static int AbilityPointsAt(DataTables tables, ERarityType rarity, int level, int grade)
    {
        // Uses plain loops for speed: the client's badges ask for all commanders whenever the player gains or spends something.
        var points = 0;
        foreach (var row in tables.CommanderLevel.DataList)
            if (row.Rarity == rarity && row.Level <= level)
                points += row.GetAbilityPoint;
        foreach (var row in tables.CommanderGrade.DataList)
            if (row.Rarity == rarity && row.Grade <= grade)
                points += row.GetAbilityPoint;
        return points;
    }

    /// <summary>Returns how many soldiers the commander's grade adds, as a troop's leader or as its second.</summary>
    public long GetGradeTroops(bool isPrimaryCommander) =>
        (long)Parse(isPrimaryCommander ? _grade?.MainStatDataNode.StatValue : _grade?.SubStatDataNode.StatValue);

    /// <summary>
    /// Returns the sum of one type of stat over all skills. Without a target type, every stat of that type counts. `specificTarget` leaves
    /// out the stats that hold for all targets.
    /// </summary>
    public float GetSkillValue(EStatType type, EStatTargetType targetType = default, string targetId = "", bool specificTarget = false) =>
        Sum(_skills, type, targetType, targetId, specificTarget);

    public float GetAbilityValue(EStatType type, EStatTargetType targetType = default, string targetId = "", bool specificTarget = false) =>
        Sum(_abilities, type, targetType, targetId, specificTarget);

    public float GetAbilityAndSkillValue(
        EStatType type,
        EStatTargetType targetType = default,
        string targetId = "",
        bool specificTarget = false
    ) => GetAbilityValue(type, targetType, targetId, specificTarget) + GetSkillValue(type, targetType, targetId, specificTarget);

    public float GetSkillValue(string statId) => Sum(_skills, statId);

    public float GetAbilityValue(string statId) => Sum(_abilities, statId);

    public float GetAbilityAndSkillValue(string statId) => GetAbilityValue(statId) + GetSkillValue(statId);

    public float GetTotalMoveSpeedUpStatValue(EUnitCategory category) =>
        Balance(EStatType.MoveSpeedUp, EStatType.MoveSpeedDown, EStatTargetType.UnitCategory, category.ToString(), specificTarget: false);

    /// <summary>Returns the sum of the bonuses to attack, defence and health, in per cent. A negative bonus counts as 0.</summary>
    public float GetTotalTroopsADH(EStatTargetType targetType = default, string targetId = "", bool specificTarget = false) =>
        Math.Max(0, Balance(EStatType.TroopsAttackUp, EStatType.TroopsAttackDown, targetType, targetId, specificTarget))
        + Math.Max(0, Balance(EStatType.TroopsDefenceUp, EStatType.TroopsDefenceDown, targetType, targetId, specificTarget))
        + Math.Max(0, Balance(EStatType.TroopsHealthUp, EStatType.TroopsHealthDown, targetType, targetId, specificTarget));

    private float Balance(EStatType up, EStatType down, EStatTargetType targetType, string targetId, bool specificTarget) =>
        GetAbilityAndSkillValue(up, targetType, targetId, specificTarget)
        - GetAbilityAndSkillValue(down, targetType, targetId, specificTarget);

    private static float Sum(Entry[] entries, string statId) => entries.Where(one => one.Row.Id == statId).Sum(static one => one.Value);

    private static float Sum(Entry[] entries, EStatType type, EStatTargetType targetType, string targetId, bool specificTarget)
    {
        var sum = 0f;
        foreach (var (row, value) in entries)
            if (row.StatType == type && IsFor(row.TargetDataNode, targetType, targetId, specificTarget))
                sum += value;
        return sum;
    }

    private static bool IsFor(Stat.TargetDataNode? target, EStatTargetType targetType, string targetId, bool specificTarget)
    {
        if (targetType == EStatTargetType.None)
            return true;
        if (target is null)
            return !specificTarget;
        return target.TargetType == targetType && target.TargetId.Equals(targetId, StringComparison.OrdinalIgnoreCase);
    }

    private static IEnumerable<(string, string)> ValuesOf(CommanderSkillLevel.DataNode skill) =>
        skill.StatDataList.Select(static one => (one.StatId, one.StatValue));

    private static Entry[] Read(DataTables tables, IEnumerable<(string StatId, string Value)> stats)
    {
        List<Entry> entries = [];
        foreach (var (statId, value) in stats)
            if (tables.Stat.GetDataNode(statId) is { } row)
                entries.Add(new Entry(row, (float)Parse(value)));
        return [.. entries];
    }

    internal static double Parse(string? text) =>
        double.TryParse(text, NumberStyles.Any, CultureInfo.InvariantCulture, out var value) ? value : 0;
}
