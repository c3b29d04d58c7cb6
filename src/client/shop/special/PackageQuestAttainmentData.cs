namespace Verdanth;

/// <summary>A condition of the first purchase's gift, or an offer's goal. Only its amount and whether it is rewarded are used.</summary>
public sealed class PackageQuestAttainmentData(PackageQuestData record) : QuestAttainment(record.questTemplateId, "", 0, [])
{
    /// <summary>The quest's data as they came at the login.</summary>
    public PackageQuestData PackageQuestData => record;

    public bool IsRewardedOrHasValue() => IsRewareded || CurrentAmount > 0;
}
