using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>A player among the recipients: a chip that can be taken off a letter, or a row that can be ticked.</summary>
public sealed class UIMailRecipientItemBase : UIBase
{
    private UIUserThumbnailWidget? ThumbnailWidget;
    private Label? NameText;
    private Toggle? CheckButton;
    private UIORVEKButton? DeleteButton;
    private SceneObject? Hold;

    /// <summary>The tick follows the recipients, so that all rows of one player agree.</summary>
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
