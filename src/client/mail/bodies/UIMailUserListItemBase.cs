using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>A player whom a mail names, with the way to the profile.</summary>
public sealed class UIMailUserListItemBase : UIBase
{
    private UIUserThumbnailWidget? ThumbnailWidget;
    private Label? UserName;
    private UIORVEKButton? ShowProfileButton;

    /// <summary>The city, where it is known.</summary>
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
