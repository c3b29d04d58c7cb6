using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The reward for a restored memorial, as the memorial's row names it.</summary>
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
