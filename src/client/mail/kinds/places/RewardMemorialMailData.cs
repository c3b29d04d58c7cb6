using DataCenter;

namespace Verdanth;

/// <summary>The mail with the reward for a restored memorial. The reward is the one in the memorial's table row.</summary>
public sealed class RewardMemorialMailData : MailData<MemorialRestoreRewardSchema>
{
    protected override void OnSummary(MemorialRestoreRewardSchema summary)
    {
        var templateId = MailUtil.GetSpawnId(summary.mapIndex, EFieldObjectType.Memorial, summary.spawnTemplateId);
        if (Tables.FieldObjectMemorial.GetDataNodeByIndex(templateId) is not { } memorial)
            return;
        BindTexts("MemorialRestoreReward", StringTable.GetMemorialNameString(memorial.Id));
        SetMailRewards(MailUtil.ToRewards([memorial.MemorialRestoreRewardNode]));
    }
}
