using DataCenter;

namespace Verdanth;

/// <summary>The row of a player who is named in a mail, with a button to the player's profile.</summary>
public sealed class UIMailUserListItemBase : UIBase
{
    private UIUserThumbnailWidget? ThumbnailWidget;
    private Label? UserName;
    private UIORVEKButton? ShowProfileButton;

    // Leads to the player's city; hidden when its position is not known.
    private UIPositionShortcutBase? PositionShortcut;
    private long _characterId;

    public void SetData(MailUserInfo user)
    {
        _characterId = user.characterId;
        ThumbnailWidget?.UpdateProfileImage(user.characterImage);
        UserName.SetTextSafe(MailUtil.GetMailUserAllianceFullName(user));
        ShowProfileButton.SetActiveSafe(user.characterId != 0);
        PositionShortcut?.Set(RaidManager.Instance.FindHome(user.name));
    }

    protected override void CheckBindings()
    {
        base.CheckBindings();
        ShowProfileButton?.OnClick.Listen(Life, () => ScreenShortcuts.OpenProfilePopup(_characterId).Forget());
    }
}
