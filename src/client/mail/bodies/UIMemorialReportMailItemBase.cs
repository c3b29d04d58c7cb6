using DataCenter;

namespace Verdanth;

/// <summary>A memorial that can be dug out or restored. Its buttons lead there and delete the mail.</summary>
public sealed class UIMemorialReportMailItemBase : UIStackableMailItemBase
{
    [Required]
    private UIORVEKButton FindButton,
        RestoreButton;

    protected override void SetupProperties()
    {
        base.SetupProperties();
        // A damaged mail names no memorial to go to.
        FindButton.SetActiveSafe(false);
        RestoreButton.SetActiveSafe(false);
        Bind<MemorialSchema>(EMailCommonPropertyID.SummaryData, SetMemorialInfo);
    }

    private void SetMemorialInfo(MemorialSchema memorial)
    {
        ListTitle.SetTextSafe(MemorialMailData.GetTitle(memorial.state));
        ListDescription.SetTextSafe(MemorialMailData.GetDescription(memorial.state));
        FindButton.SetActiveSafe(memorial.state == EMemorialState.Excavatable);
        RestoreButton.SetActiveSafe(memorial.state == EMemorialState.Restorable);
        FindButton.OnClick.Listen(Bindings, OnFindButtonClicked);
        RestoreButton.OnClick.Listen(Bindings, () => OnRestoreButtonClicked(memorial));
    }

    private void OnFindButtonClicked()
    {
        DeleteMail();
        PositionShortcut?.MoveToPosition();
    }

    private void OnRestoreButtonClicked(MemorialSchema memorial)
    {
        DeleteMail();
        UIManager.Instance.CloseAll();
        var target = new CameraShortcutByServerData(
            CameraActionTargetType.Memorial,
            memorial.spawnTemplateId,
            memorial.position,
            EFieldObjectType.Memorial
        );
        CameraManager.Instance.MoveToTargetFieldObjectAndSelect(target).Forget();
    }

    // Deletes the mail, but first marks it as read. Otherwise closing the mail would do that, when the server no longer has it.
    private void DeleteMail()
    {
        MarkAsRead();
        MailManager.Instance.DeleteMail(MainViewModel!.Category, MainViewModel.Id, showToastMessage: false).Forget();
    }
}
