using System.Globalization;
using DataCenter;
using static Verdanth.AllianceResearch;
using LevelRow = DataCenter.AllianceResearchLevel.DataNode;

namespace Verdanth;

/// <summary>A snapshot of one alliance research: its table row, and the server's record if there is one.</summary>
public sealed class AllianceResearchInfo(AllianceResearch all, DataCenter.AllianceResearch.DataNode row, AllianceResearchData? record)
{
    public readonly record struct Effect(string Name, EStatUnit Unit, double Value)
    {
        public string Text =>
            UIStatExtentions.GetStatString(EStatValueType.Value, Unit, ((decimal)Value).ToString(CultureInfo.InvariantCulture));
    }

    public int TemplateId => row.TemplateId;
    public string Id => row.Id;
    public EAllianceResearchCategory Category => row.Category;
    public string Name => StringTable.GetAllianceResearchNameString(Id) ?? "";
    public string Desc => StringTable.GetAllianceResearchDescString(Id) ?? "";
    public Sprite? Icon => StuffUtil.FindIcon(row.Icon);

    public int Level => record?.level ?? 0;
    public long FundedAmount => record?.fundedAmount ?? 0;
    public IEnumerable<LevelRow> Levels => DataContext.Tables.AllianceResearchLevel.DataList.Where(level => level.ResearchId == Id);
    public int MaxLevel => Levels.LastOrDefault()?.Level ?? 0;
    public bool IsMaxLevel => NextLevelDataNode is null;
    public int NextLevel => Math.Min(MaxLevel, Level + 1);

    /// <summary>The table row of the current level; null at level 0.</summary>
    public LevelRow? LevelDataNode => DataContext.Tables.AllianceResearchLevel.GetDataNode(Id, Level);

    /// <summary>The table row of the next level; null at the last level.</summary>
    public LevelRow? NextLevelDataNode => DataContext.Tables.AllianceResearchLevel.GetDataNode(Id, Level + 1);

    public bool Progressed => record?.state == EAllianceResearchState.Progress;
    public TimeSpan ResearchTime => TimeSpan.FromHours(NextLevelDataNode?.ResearchTimeHour ?? 0);

    /// <summary>Valid only while the research is running.</summary>
    public DateTime EndTime => (record?.researchStartTime ?? default) + ResearchTime;

    /// <summary>What one donation costs the player, in the currency `StuffId`.</summary>
    public long ResourceCost => row.NormalFundingCostNode.StuffAmount;
    public string StuffId => row.NormalFundingCostNode.StuffId;

    /// <summary>The levels of other researches that the next level needs.</summary>
    public IEnumerable<LevelRow> Conditions =>
        (NextLevelDataNode?.ResearchConditionList ?? []).Select(static one => one.RefNodeBy_ResearchLevelId()).OfType<LevelRow>();

    public ItemState State
    {
        get
        {
            if (NextLevelDataNode is not { } next)
                return ItemState.MaxLevel;
            if (Progressed)
                return ItemState.Progress;
            if (row.ResearchConditionList.Any(before => all.Get(before.ResearchId)?.Level is null or 0))
                return ItemState.Private;
            if (!Conditions.All(IsReached))
                return ItemState.NonResearchable;
            return FundedAmount >= next.NeedFundingPoint ? ItemState.Wait : ItemState.Funding;
        }
    }

    /// <summary>
    /// Returns what a level of this research gives: its stats, or its skill, which is named by the research's description.
    /// </summary>
    public List<Effect> EffectsOf(LevelRow? level)
    {
        if (level?.SkillId is { Length: > 0 } skill)
            return [new(Desc, AllianceStatUtil.GetSkillStatUnit(skill), Parse(AllianceStatUtil.GetSkillValue(skill)))];
        return
        [
            .. (level?.StatDataList ?? []).Select(static stat => new Effect(
                StringTable.GetStatNameString(stat.StatId) ?? "",
                stat.RefNodeBy_StatId()!.StatUnit,
                Parse(stat.StatValue)
            )),
        ];

        static double Parse(string value) => double.TryParse(value, CultureInfo.InvariantCulture, out var number) ? number : 0;
    }

    public bool IsReached(LevelRow level) => all.Get(level.ResearchId)?.Level >= level.Level;
}
