namespace Verdanth;

/// <summary>The page of an exchange event. Its rows keep the order that they had when it opened.</summary>
public sealed class UIEventItemExchange : UIEventPageBase
{
    [Required]
    private UIScrollListView _itemExchangesList;

    [Required]
    private Toggle _notification;

    protected override void Fill()
    {
        base.Fill();
        var manager = EventItemExchangeManager.Instance;
        _notification.SetQuietly(EventItemExchangeManager.LoadNotificationSetting(EventScheduleTId));
        _notification.Changed.Listen(_disposables, isOn => EventItemExchangeManager.SaveNotificationSetting(EventScheduleTId, isOn));
        _itemExchangesList.Show<UIEventItemExchangeItem, EventItemExchangeInfo>(
            manager.GetSortedExchangeInfos(EventScheduleTId),
            (row, slot) => row.SetData(EventScheduleTId, slot)
        );
        manager.OnExchangeDataUpdated.Listen(_disposables, _itemExchangesList.Refill);
        // What the player owns decides which offers are possible.
        InventoryManager.Instance.OnItemChangedObservable.Subscribe(_disposables, _ => _itemExchangesList.Refill());
        MyCharacterContextManager.Instance.BindResourceChanged((_, _) => _itemExchangesList.Refill()).EndWith(_disposables);
    }

    public override void OnReactivationPage() => _itemExchangesList.Refill();
}
