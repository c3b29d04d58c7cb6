/*
 * Looks up the names of the event and of the find, and binds the texts only when both are known.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The mail with something that the player has found by luck during an event.</summary>
public sealed class EventProbabilityDropRewardMailData : MailData<EventProbabilityDropMailSchema>
{
    protected override void OnSummary(EventProbabilityDropMailSchema summary)
    {
        var name = EventMailNames.OfContents(Tables.EventProbabilityDrop.GetDataNodeByIndex(summary.probabilityEventTemplateId)?.Id);
        if (name is null || FindName(summary.rewards) is not { } find)
            return;
        BindTexts("EventProbabilityDrop", find);
        // Follows `BindTexts` because the first title takes the event's name, not that of the
        // find.
        BindFirstTitle("EventProbabilityDrop", name);
    }

    /// <summary>
    /// A gacha is named by the id of its own table row; other types are left to `StuffUtil`.
    /// </summary>
    private static string? FindName(StuffData find) =>
        find.type == EStuffType.Gacha
            ? StringTable.GetItemNameString(Tables.Gacha.GetDataNodeByIndex(find.templateId)?.Id ?? "")
            : StuffUtil.GetName(find.type, find.templateId);
}
