using DataCenter;
using DataCenter.Chronicle;

namespace Verdanth;

/// <summary>One stage of the chronicle. Claiming its reward changes `StageState`, but not the server's data in `record`.</summary>
public sealed class UIChronicleStageData(ChronicleStageNode row, ChronicleStageClientData record, bool isViewing)
{
    public ChronicleStageNode Row => row;
    public int StageNumber => row.StageNumber;

    /// <summary>True in the chronicle of a world that the player only visits: nothing can be claimed.</summary>
    public bool IsViewing => isViewing;
    public EChronicleStageState StageState { get; private set; } = record.state;
    public bool IsSuccess => record.isSuccess;
    public bool IsOver => StageState is EChronicleStageState.Ended or EChronicleStageState.Rewarded;
    public bool IsClaimable => !isViewing && StageState == EChronicleStageState.Ended && IsSuccess;
    public bool IsFailed => StageState == EChronicleStageState.Ended && !IsSuccess;

    /// <summary>What has been reached by the player, the alliance or the kingdom, depending on whose goal it is.</summary>
    public long CurrentAchieveAmount => record.worldAchieveAmount;
    public long CurrentUserAhcieveAmount => record.personalAchieveAmount;
    public DateTime EndDate => record.startDate.AddHours(row.PeriodHour);
    public DateTime FinishDate => record.finishDate;
    public IReadOnlyList<ChronicleRankingInfo> RankingInfoList => record.rakingInfo;
    public string? RankindRewardId => row.RewardDataNode.RankingRewardId;
    public bool HasRanking => !string.IsNullOrEmpty(RankindRewardId);
    public bool ReceiveableTempLv => MyCharacterContextManager.Instance.MyCityData?.TempleLevel >= row.RewardDataNode.ConditionTempleLevel;
    public double ProgressRatio => GoalAchieveAmount > 0 ? Math.Clamp((double)CurrentAchieveAmount / GoalAchieveAmount, 0, 1) : 0;

    public long GoalAchieveAmount =>
        Condition.ConditionTargetType switch
        {
            EChronicleConditionType.User => Tables.ChronicleUserCondition.GetDataNode(Condition.ConditionId)?.GoalAmount ?? 0,
            EChronicleConditionType.Alliance => Tables.ChronicleAllianceCondition.GetDataNode(Condition.ConditionId)?.GoalAmount ?? 0,
            EChronicleConditionType.Server => Tables.ChronicleServerCondition.GetDataNode(Condition.ConditionId)?.GoalAmount ?? 0,
            _ => 0,
        };

    /// <summary>The stage's rewards; for a ranked stage, those of the first place.</summary>
    public IEnumerable<UIStuffIcon.DataParam> Rewards =>
        HasRanking ? RankingPrizes.FirstOf(RankindRewardId) : QuestRewards.Of(row.RewardDataNode.StuffRewardList);

    private AchieveConditionNode Condition => row.AchieveConditionNode;
    private static DataTables Tables => DataContext.Tables;

    public void ClaimStageReward() => StageState = EChronicleStageState.Rewarded;

    public string? GetProgressString()
    {
        if (StageState == EChronicleStageState.Progress)
            return StringTable.GetChronicleProgressString(row.Id);
        if (!IsOver)
            return StringTable.GetChronicleUnOpenString(row.Id);
        if (!IsSuccess)
            return StringTable.GetChronicleUnfinishedString(row.Id);
        if (CurrentUserAhcieveAmount < 1)
            return StringTable.GetChronicleCompletion02String(row.Id);
        return StringUtil.SafeFormat(StringTable.GetChronicleCompletion01String(row.Id), OfGoal(CurrentUserAhcieveAmount));
    }

    /// <summary>Returns an amount with the goal, such as "7 / 10".</summary>
    public string OfGoal(long amount) => $"{amount.ToThousandSeperated()} / {GoalAchieveAmount.ToThousandSeperated()}";

    /// <summary>Returns the rank of the player's alliance or the number of its buildings; empty for a stage that counts neither.</summary>
    public string? GetAllianceString()
    {
        var isAllianceGoal = Condition.ConditionTargetType == EChronicleConditionType.Alliance;
        var kind = isAllianceGoal ? Tables.ChronicleAllianceCondition.GetDataNode(Condition.ConditionId)?.AchieveCondition : null;
        if (
            kind
            is not (
                EChronicleAllianceAchieveConditionType.AllianceGodPowerRanking
                or EChronicleAllianceAchieveConditionType.AllianceOccupiedBuildingCount
            )
        )
            return "";
        if (!AllianceManager.Instance.IsJoined)
            return StringTable.GetUIString("ChronicleProgressText_NoAllianceJoin");
        if (kind == EChronicleAllianceAchieveConditionType.AllianceOccupiedBuildingCount)
            return StringUtil.FormatUI("ChronicleProgressText_AllianceOccupiedBuildingCount", CurrentUserAhcieveAmount);
        var own = RankingInfoList.FirstOrDefault(static one => AllianceManager.IsMyAlliance(one.allianceId));
        return StringUtil.FormatUI("ChronicleProgressText_AllianceGodPowerRanking", own is null ? "+100" : $"{own.rank}");
    }
}
