using DataCenter;

namespace Verdanth;

/// <summary>The mail with the reward for an alliance that has reached a milestone of an event.</summary>
public sealed class AllianceEventPointRewardMailData : MailData<AllianceEventPointRewardSchema>
{
    protected override void OnSummary(AllianceEventPointRewardSchema summary)
    {
        var (eventId, type) = AllianceMailsExtensions.GetAllianceRankingIDAndType(summary.eventTemplateId);
        BindTexts($"{type}_PointReward", StringTable.GetEventNameString(eventId), summary.index);
    }
}
