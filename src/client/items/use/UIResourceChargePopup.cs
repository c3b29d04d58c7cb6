namespace Verdanth;

/// <summary>Offers the player's own packs that hold one currency or kind of point.</summary>
public class UIResourceChargePopup : UIItemUsePopupBase
{
    [Required]
    private UICountSlider _count;

    /// <summary>The id of the currency or point. Set it before the window opens.</summary>
    public string ResourceTypeId = nameof(EPointType.ActionPoint);

    protected ResourceStuffBase? Resource => MyCharacterContextManager.Instance.GetResourceData(ResourceTypeId);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (Resource is not { } resource)
            return;
        ShowTarget(resource.StuffType, resource.Id);
        MyCharacterContextManager.Instance.BindResourceChanged((_, _) => ShowCount()).EndWith(_disposables);
        ShowCount();

        void ShowCount() => _count.UpdateCount(resource.Amount, resource.MaxChargeCount);
    }

    protected override IReadOnlyList<object> ListEntries() =>
        Resource is { } resource ? InventoryManager.Instance.GetItemListByRewardInfo(resource.StuffType, resource.Id) : [];

    protected override void OnItemUseClicked(ClickedEventData click) => UseOne(click).Forget();

    /// <summary>Lets an icon of `gain` fly to the window's large picture, if the window is still open.</summary>
    protected void ShowTrail(UIStuffIcon.DataParam gain, SceneObject from)
    {
        if (!IsClosingOrClosed)
            TrailEffectManager.Instance.TrailOnContentRewardAcquire(gain, from, _stuffTarget.Owner);
    }

    // Uses one pack. For points, it then offers as many more packs as still fit below the maximum.
    private async Task UseOne(ClickedEventData click)
    {
        var item = click.Item;
        if (!await InventoryManager.Instance.UseItem(item, 1) || Resource is not PointStuff points)
            return;
        ShowTrail(new UIStuffIcon.DataParam(EStuffType.Item, item.Id, 1), click.Icon.Owner);
        if (item.Row.RewardTypeInfoNode is { StuffAmount: > 0 and var gain })
            OfferMore(
                click,
                (points.MaxChargeCount - points.Amount) / gain,
                count => InventoryManager.Instance.UseItem(item, count).Forget()
            );
    }
}
