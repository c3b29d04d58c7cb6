namespace Verdanth;

/// <summary>Tells the player that the servers are under maintenance, and offers the platform's notice and a way out of the game.</summary>
public sealed class UIMaintenancePopup : UIPopupBase
{
    private UIORVEKButton? _noticeBtn,
        _maintenanceCloseBtn;

    /// <summary>Keeps the popup open: there is nothing behind it that the player could go back to.</summary>
    public override bool NavigationBack() => true;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _noticeBtn.SetActiveSafe(BWKelvarManager.Instance.Kelvar.HasPages);
    }

    protected override void SubscribeEvents()
    {
        base.SubscribeEvents();
        _noticeBtn?.OnClick.Listen(_subscriptions, BWKelvarManager.Instance.ShowNotice);
        _maintenanceCloseBtn?.OnClick.Listen(_subscriptions, Runtime.Current.Quit);
    }
}
