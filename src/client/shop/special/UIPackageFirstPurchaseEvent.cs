namespace Verdanth;

/// <summary>The first purchase's page in a popup over the VIP window. The button that leads to the bag closes both.</summary>
public sealed class UIPackageFirstPurchaseEvent : UIPopupBase
{
    [Required]
    private UIPackageFirstPurchasePage _firstPurchasePage;

    private int _pageTemplateId;

    public void SetData(int pageTemplateId) => _pageTemplateId = pageTemplateId;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (PackageManager.Instance.Special.GetPage(_pageTemplateId) is { } page)
            _firstPurchasePage.OnUpdated(page);
        _firstPurchasePage.OnOpenButtonClickedEvent.Listen(
            _disposables,
            () => Close(static () => UIManager.Instance.CloseAll<UIVipPopup>())
        );
    }
}
