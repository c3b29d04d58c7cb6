namespace Verdanth;

/// <summary>One level of a growth fund, as it was when the fund's page was built.</summary>
public sealed record GrowthFundPhaseData(
    int PackageTId,
    DataCenter.GrowthFundQuest.QuestNode Quest,
    int PrevQuestUILevel,
    bool IsQuestCleared,
    EGrowthFundRewardState FreeRewardState,
    EGrowthFundRewardState PremiumRewardState
)
{
    public EGrowthFundRewardState StateOf(EGrowthFundQuestRewardType type) =>
        type == EGrowthFundQuestRewardType.Free ? FreeRewardState : PremiumRewardState;
}

public enum EGrowthFundRewardState
{
    Lock,
    QuestUnCleared,
    Obtained,
    Obtainable,
}
