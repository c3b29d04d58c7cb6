using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>A memorial that waits to be dug out or restored. Going there uses the mail up.</summary>
public sealed class UIMemorialReportMailItemBase : UIStackableMailItemBase
{
    [Required]
    private UIORVEKButton FindButton = null!,
        RestoreButton = null!;

    protected override void SetupProperties()
    {
        base.SetupProperties();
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

    // It is read first, or closing would report a mail that the server has no more.
    private void DeleteMail()
    {
        MarkAsRead();
        MailManager.Instance.DeleteMail(MainViewModel!.Category, MainViewModel.Id, showToastMessage: false).Forget();
    }
}
