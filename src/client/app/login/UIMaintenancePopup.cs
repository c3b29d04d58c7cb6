using Engine;

namespace Verdanth;

/// <summary>The servers rest: the player can read the platform's notice, or leave.</summary>
public sealed class UIMaintenancePopup : UIPopupBase
{
    private UIORVEKButton? _noticeBtn,
        _maintenanceCloseBtn;

    /// <summary>Behind it is nothing that the player could go back to.</summary>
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
