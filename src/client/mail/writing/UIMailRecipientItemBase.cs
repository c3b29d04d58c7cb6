using DataCenter;

namespace Verdanth;

/// <summary>A recipient of a letter: a label with a button that removes the recipient, or a row with a box to tick.</summary>
public sealed class UIMailRecipientItemBase : UIBase
{
    private UIUserThumbnailWidget? ThumbnailWidget;
    private Label? NameText;
    private Toggle? CheckButton;
    private UIORVEKButton? DeleteButton;
    private SceneObject? Hold;

    /// <summary>Shows a player. The tick follows `recipients`, since the same player may have several rows.</summary>
    public void SetMailUserInfo(MailUserInfo user, MailRecipients recipients, Action<MailUserInfo>? onDeleteClicked = null)
    {
        var isPinned = recipients.IsPinned(user);
        var isAbroad = user.socialId != 0 && user.socialId != MyCharacterContextManager.Instance.MyCharacterContextData?.SocialId;
        NameText.SetTextSafe(Markup.Literal(isAbroad ? $"{user.name} #{user.socialId:D4}" : user.name));
        ThumbnailWidget.SetActiveSafe(user.characterId != 0);
        ThumbnailWidget?.UpdateProfileImage(user.characterImage);
        ThumbnailWidget?.Interactable = false;
        Hold.SetActiveSafe(isPinned);
        DeleteButton.SetActiveSafe(!isPinned);
        DeleteButton?.OnClick.Listen(_disposables, () => onDeleteClicked?.Invoke(user));
        if (CheckButton is null)
            return;
        CheckButton.ReadOnly = isPinned;
        CheckButton.SetQuietly(recipients.Has(user));
        CheckButton.Changed.Listen(_disposables, isOn => recipients.Choose(user, isOn));
        recipients.OnChanged.Listen(_disposables, () => CheckButton.SetQuietly(recipients.Has(user)));
    }
}
