using DataCenter;

namespace Verdanth;

/// <summary>The mail with the rewards of a rally against an ogre.</summary>
public sealed class RallyNpcRewardMailData : MailData<RallyNpcRewardMailSchema, RallyNpcRewardMailDetailSchema>
{
    protected override void OnSummary(RallyNpcRewardMailSchema summary)
    {
        if (Tables.FieldObjectRallyNpc.GetDataNodeByIndex(summary.rallyNpcTemplateId) is { } monster)
            BindTexts("RallyNpcReward", StringTable.GetRallyNpcNameString(monster.Id));
        BindDetailAddress(summary.detailUrl);
    }
}
