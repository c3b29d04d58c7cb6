/*
 * Shows one group of mails as a row of the mailbox list. CheckBindings attaches the click
 * handlers, SetupProperties ties the widgets to the mail's properties, and the popup sets the
 * highlight through SetSelected. A tap on the row calls the popup's Select, which in turn updates
 * the highlight of the visible rows.
 */
using DataCenter;

namespace Verdanth;

/// <summary>A row of the mailbox. While the list scrolls, rows are reused for other mails.</summary>
public class UIMailListItemBase : UIMailBase
{
    [Required]
    private UIORVEKButton Button;
    private UIUserThumbnailWidget? UserThumbnail;
    private SceneObject? Selected,
        ReplyIcon,
        RewardIcon;
    private Label? FirstTitleText,
        SecondTitleText;
    private UIORVEKText? TimeAgoText;
    private Reddot? ReddotBinding;
    private Picture? ListIcon;

    public void SetSelected(bool isSelected) => Selected.SetActiveSafe(isSelected);

    protected override void CheckBindings()
    {
        base.CheckBindings();
        // MailGroupData is read at the time of the tap, not captured here, so a reused row opens
        // the mail it shows now.
        Button.OnClick.Listen(Life, () => MailPopupBase?.Select(MailGroupData));
        UserThumbnail?.IconButton?.OnClick.Listen(Life, OnUserThumbnailClicked);
    }

    protected override void SetupProperties()
    {
        BindFirstTitle(FirstTitleText);
        Bind(EMailCommonPropertyID.SecondTitle, "", title => SecondTitleText.SetTextSafe(title));
        Bind<byte>(EMailCommonPropertyID.ProfileImageIndex, 0, image => UserThumbnail?.UpdateProfileImage(image));
        Bind<DateTime>(EMailCommonPropertyID.DateTime, time => TimeAgoText.SetTimeTextSafe(time));
        Bind(EMailCommonPropertyID.IsReplyMail, false, isReply => ReplyIcon.SetActiveSafe(isReply));
        Bind<bool>(EMailCommonPropertyID.CanReceiveRewards, waits => RewardIcon.SetActiveSafe(waits));
        Bind<Sprite?>(EMailCommonPropertyID.ListIcon, icon => ListIcon.SetSpriteSafe(icon));
        // The condition carries this mail's category and id, so it is built anew whenever
        // SetupProperties runs.
        ReddotBinding.UpdateReddotBindingSafe(
            new HasMailReddotForId
            {
                MailCategory = MainViewModel!.Category,
                MailId = MainViewModel.Id,
                ActivationTag = ReddotTagHelper.MailReddotTag.TagValue,
            }
        );
    }

    /// <summary>
    /// Without a sender in the mail's properties the tap does nothing.
    /// </summary>
    private void OnUserThumbnailClicked()
    {
        if (GetPropertyValue<MailUserInfo>(EMailCommonPropertyID.Sender) is { } sender)
            ScreenShortcuts.OpenProfilePopup(sender.characterId).Forget();
    }
}
