/*
 * Offers actions on the holder of a title, opened from the portrait on a title's card. `SetData`
 * must store the holder before `HandleInitialize`, which connects the buttons only when there is
 * one. `On` ties each button to its action, and the actions work on the holder captured then.
 */
namespace Verdanth;

/// <summary>The menu for the holder of a title: profile, letter, chat and, for those who may, taking the title away.</summary>
public sealed class UIToolTipKingdomProfileTooltip : UITooltip
{
    [Required]
    private UIORVEKButton _btnProfile,
        _btnMail,
        _btnChat,
        _btnKick;

    private KingdomTitleTierData? _data;

    public void SetData(KingdomTitleTierData holder) => _data = holder;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (_data is not { } holder)
            return;
        // Hidden from players whose own title has no authority over the tier of the holder's
        // title.
        _btnKick.Owner.Active = KingdomTitleManager.CanAppointTitle(KingdomTitleManager.MyTitle, holder.templateId);
        On(_btnProfile, () => ScreenShortcuts.OpenProfilePopup(holder.characterDbId).Forget());
        On(_btnMail, () => WriteTo(holder).Forget());
        On(_btnChat, () => ChatManager.Instance.OpenPersonalChat(holder.ToChatUserInfo()));
        On(_btnKick, () => RequestRemoveAppoint(holder));
    }

    // Hides the windows of the titles while the player writes a letter to the holder.
    private static async Task WriteTo(KingdomTitleTierData holder)
    {
        var target = new MailUserInfo
        {
            characterId = holder.characterDbId,
            name = holder.characterName,
            characterImage = holder.characterImage,
            allianceInitial = holder.allianceInitial,
        };
        // The pattern also fails on null, so the windows are hidden only if the letter's window
        // has opened and isn't closing already.
        if (await UISendMailPopupBase.Open(target) is { IsClosingOrClosed: false })
            UIManager.Instance.HidePrePopup(true);
    }

    private static void RequestRemoveAppoint(KingdomTitleTierData holder)
    {
        // Authority is checked again at the tap, since the player's own title may have changed
        // while the menu was open.
        if (
            KingdomTitleManager.GetKingdomTitleData(holder.templateId) is { } row
            && KingdomTitleManager.CanAppointTitle(KingdomTitleManager.MyTitle, row.TemplateId)
        )
            KingdomTitleManager.AskToRemove(row, () => KingdomTitleManager.RequestRemove(row, holder.characterDbId).Forget());
        else
            UIToastManager.Instance.ShowToast("FailedKingdomTitleNotUserAuthority");
    }

    private void On(UIORVEKButton button, Action action) =>
        button.OnClick.Listen(
            _disposables,
            () =>
            {
                // The menu closes before the action runs, so it's gone when a window, question or
                // toast appears.
                Close();
                action();
            }
        );
}
