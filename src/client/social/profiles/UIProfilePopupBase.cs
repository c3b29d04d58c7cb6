using R3;

namespace Verdanth;

/// <summary>
/// The base of the windows for a player's profile and statistics: portrait, name, combat power and kills. In the player's own profile, the
/// first three are kept up to date.
/// </summary>
public abstract class UIProfilePopupBase : UIPopupBase
{
    private string _nickname = "";

    [Required]
    protected UIUserThumbnailWidget _thumbnailWidget;
    private Label? _nicknameText;
    private Label? _godPowerText;
    private Label? _killCountText;
    private UIORVEKButton? _copyNicknameButton;
    private UIORVEKButton? _changeNicknameButton;

    // What only the player's own profile shows.
    private List<SceneObject> _mine = [];

    // What only the profiles of other players show.
    private List<SceneObject> _others = [];

    protected SC_PROFILE_VIEW? _profileMessage;

    public bool IsMyProfile => _profileMessage is not null && Me.IsMyCharacter(_profileMessage.data.characterId);

    protected static MyCharacterContextManager Me => MyCharacterContextManager.Instance;

    public void SetData(SC_PROFILE_VIEW data) => _profileMessage = data;

    /// <summary>Shows everything below the portrait, name, power and kills.</summary>
    protected abstract void ShowProfile(ProfileData data);

    protected void On(UIORVEKButton? button, Action action) => button?.OnClick.Listen(_disposables, action);

    protected sealed override void HandleInitialize()
    {
        base.HandleInitialize();
        if (_profileMessage?.data is not { } data)
            return;
        _mine.SetActiveSafe(IsMyProfile);
        _others.SetActiveSafe(!IsMyProfile);
        _thumbnailWidget.UpdateProfileImage(IsMyProfile ? Me.ProfileImageIndex : data.characterImage);
        ShowName(IsMyProfile ? Me.MyCharacterContextData!.Name : data.characterName);
        ShowPower(data.currenctGodPower);
        _killCountText.SetTextSafe(data.GetKillCount().ToThousandSeperated());
        On(_copyNicknameButton, CopyName);
        On(_changeNicknameButton, static () => UIManager.Instance.OpenPopupAsync("UIChangeNicknamePopup"));
        if (IsMyProfile)
        {
            Me.OnUpdateProfileImage.Listen(_disposables, _thumbnailWidget.UpdateProfileImage);
            Me.OnMyCharacterDataChanged.Listen(_disposables, character => ShowName(character.Name));
            GovernorManager.Instance.CharacterInfo.GodPowerReactive.Subscribe(_disposables, ShowPower);
        }
        ShowProfile(data);
    }

    private void ShowName(string name)
    {
        _nickname = name;
        _nicknameText.SetTextSafe(Markup.Literal(name));
    }

    private void ShowPower(long power) => _godPowerText.SetTextSafe(power.ToThousandSeperated());

    private void CopyName()
    {
        Device.Clipboard = _nickname;
        UIToastManager.Instance.ShowToast("Success_CopyNickname");
    }
}
