using NetworkMessage;

namespace Verdanth;

/// <summary>A condition of the first purchase, or the goal behind an offer. Only its count and its claim mean anything.</summary>
public sealed class PackageQuestAttainmentData(PackageQuestData record) : QuestAttainment(record.questTemplateId, "", 0, [])
{
    /// <summary>The record of the login.</summary>
    public PackageQuestData PackageQuestData => record;

    public bool IsRewardedOrHasValue() => IsRewareded || CurrentAmount > 0;
}
