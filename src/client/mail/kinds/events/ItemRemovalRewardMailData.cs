using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>An event is over, and what was left of its items has been exchanged.</summary>
public sealed class ItemRemovalRewardMailData : MailData<EventItemRemovalMailSchema>
{
    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        BindFirstTitle("EventItemRemoval");
    }

    protected override void OnSummary(EventItemRemovalMailSchema summary)
    {
        if (Tables.ItemNormal.GetDataNodeByIndex(summary.itemTemplateId) is not { } item)
            return;
        var itemName = StringTable.GetItemNameString(item.Id);
        BindSecondTitle("EventItemRemoval", itemName);
        // The number is that of the event, or else that of its exchange.
        var occasion = Tables.Event.GetDataNodeByIndex(summary.eventTemplateId);
        var exchange = occasion is null
            ? Tables.EventItemExchange.GetDataNodeByIndex(summary.eventTemplateId)
            : Tables.EventItemExchange.GetDataNode(occasion.ContentsId);
        var eventName = occasion is null ? EventMailNames.OfContents(exchange?.Id) : StringTable.GetEventNameString(occasion.Id);
        if (exchange is null || eventName is null)
            return;
        Bind(
            EMailCommonPropertyID.Body,
            () =>
                $"{MailTexts.Body("EventItemRemoval_Title")}\n\n{MailTexts.Body("EventItemRemoval_Desc", eventName, itemName, summary.amount)}"
        );
        if (Array.Find(exchange.RemovalStuffInfoList, row => row.StuffId == item.Id) is { } removal)
            SetMailRewards(MailUtil.ToRewards(removal.RewardStuffInfoList, summary.amount));
    }
}
