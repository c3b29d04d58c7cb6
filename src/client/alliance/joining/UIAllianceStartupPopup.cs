using DataCenter;

namespace Verdanth;

/// <summary>The window for a player without an alliance, with a button to join one and a button to found one.</summary>
public sealed class UIAllianceStartupPopup : UIAlliancePopupBase
{
    private UIORVEKButton? _btnJoin,
        _btnCreate;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        ContentsManager.Instance.DelReddot(EContentsType.Alliance);
        OnClick(_btnJoin, () => LeaveFor(UIAllianceListPopup.Open()));
        OnClick(_btnCreate, () => LeaveFor(UIAllianceSettingPopup.Open(UIAllianceSettingPopup.ESettingType.Create)));
        Alliance.OnChangeEvent.Listen(_disposables, () => Close());
    }

    private async Task LeaveFor<T>(Task<T?> opening)
        where T : UIPopupBase
    {
        if (await opening is not null && IsStillOpen)
            Close();
    }
}
