using DataCenter;
using DataCenter.BattlePass;

namespace Verdanth;

/// <summary>A mission of the battle pass. Its only reward is experience for the pass.</summary>
public sealed class BattlePassQuestAttainmentData(MissionNode row) : QuestAttainment(row.TemplateId, row.AttainmentId, row.GoalAmount, [])
{
    public bool IsSeason => row.MissionType == EBattlePassMissionType.Season;
    public bool isDailySpecial => row.MissionType == EBattlePassMissionType.DailySpecial;
    public int RewardExpPoint => row.RewardPassExp;

    public override string Name => Desc;

    public int GetSortOrder() => row.Order;
}
