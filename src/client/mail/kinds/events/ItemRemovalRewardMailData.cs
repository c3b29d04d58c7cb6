using DataCenter;

namespace Verdanth;

/// <summary>The mail after an event, with what the player gets in exchange for the event's unused items.</summary>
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
        // `eventTemplateId` is the number of an event or, when there is no such event, of an item exchange.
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
