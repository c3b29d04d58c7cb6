using DataCenter;

namespace Verdanth;

/// <summary>What a commander gets at one grade, from the data tables. `Row` is null for a grade that does not exist.</summary>
public readonly struct GradeGains(CommanderData commander, int grade)
{
    public static string MainTroopsName =>
        StringUtil.SafeFormat(StringTable.GetMainString("Troops"), StringTable.GetStatNameString("Troops"));
    public static string SubTroopsName =>
        StringUtil.SafeFormat(StringTable.GetSubString("Troops"), StringTable.GetStatNameString("Troops"));

    public DataCenter.CommanderGrade.DataNode? Row { get; } = commander.GetGradeNode(grade);

    public string Name => StringTable.GetGradeNameString(Row?.Id ?? "") ?? "";
    public int MaxLevel => commander.GetGradeNode(grade + 1)?.NeedLevel ?? commander.GetMaxLevel();
    public long MainTroops => Whole(Row?.MainStatDataNode.StatValue);
    public long SubTroops => Whole(Row?.SubStatDataNode.StatValue);
    public int AbilityPoints => Row?.GetAbilityPoint ?? 0;

    /// <summary>True for the first grade at which the commander can have a second commander in the troop.</summary>
    public bool AllowsSubCommander => Row is not null && commander.GetMinGradeCanUseSubCommander() == grade;

    /// <summary>
    /// Returns the skill that this grade unlocks, at the level that the commander has of it, but at least 1. Null when it unlocks none.
    /// </summary>
    public CommanderSkillData? GetSkill()
    {
        var needed = grade;
        if (commander.DataNode is not { } row || row.SkillList.LastOrDefault(one => one.SkillNeedGrade == needed) is not { } slot)
            return null;
        return new CommanderSkillData(slot.SkillId, row.RagePoint, Math.Max(1, commander.GetSkillLevel(slot.SkillId)))
        {
            NeedGrade = grade,
        };
    }

    /// <summary>Returns the first blessing level for which the commander needs this grade; `Null` when there is none.</summary>
    public CommanderBlessingData GetBlessing()
    {
        var id = commander.BlessingId;
        var (above, upTo) = (LastLevelOf(grade - 1), LastLevelOf(grade));
        var row = Array.Find(
            DataContext.Tables.CommanderBlessingLevel.DataList,
            one => one.BlessingId == id && one.CommanderLevel > above && one.CommanderLevel <= upTo
        );
        return row is null ? CommanderBlessingData.Null : new CommanderBlessingData(id, row.Level);
    }

    private static int? LastLevelOf(int grade) =>
        DataContext.Tables.CommanderLevel.DataList.LastOrDefault(one => one.NeedGrade == grade)?.Level;

    private static long Whole(string? value) => Util.TryParse(value ?? "", out long whole) ? whole : 0;
}
