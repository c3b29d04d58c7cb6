/*
 * Decides which buttons to show for the selected player and runs the chosen action. `SetData`
 * stores the player in `_other` and sets the visibility from the alliance, the two ranks and
 * whether the player is visiting. `HandleInitialize` attaches the handlers through `Bind`, which
 * passes on the `_other` of the moment and then closes the menu. The actions are static and take
 * the player as an argument, so those that wait for a reply can go on after the menu has closed.
 */
using DataCenter;
using static NetworkMessage.EAllianceMemberRank;

namespace Verdanth;

/// <summary>
/// The menu beside another player's portrait. For a member of the player's own alliance, the menu also has the actions that the ranks of
/// the two players allow.
/// </summary>
public sealed class UITooltipAllianceAuthority : UITooltip
{
    private const float FlightSeconds = 1;

    private UIORVEKButton? _profileButton,
        _sendMailButton,
        _allianceChatButton,
        _allianceAssistButton,
        _allianceLocationButton,
        _appointmentButton,
        _kickButton;
    private ProfileData _other = new();

    private static AllianceManager Alliance => AllianceManager.Instance;

    public void SetData(ProfileData other, bool enableChatButton)
    {
        _other = other;
        var isVisiting = SocialServerManager.Instance.SocialState == SocialServerManager.ESocialState.Visit;
        // While visiting, nobody counts as a fellow member. The officer and rank checks below
        // build on this value, so they fail as well.
        var isFellow = AllianceManager.IsMyAlliance(other.allianceId) && !isVisiting;
        var isOfficer = isFellow && Alliance.MyRank >= Rank4;
        // The leader may act on any fellow member, and other officers only on those up to `Rank3`:
        // a player of `Rank4` can remove a member of `Rank3`, but not another of `Rank4`. A member
        // missing from the alliance info gives a null rank, and comparing null yields false, which
        // hides the buttons.
        var isAbove = isOfficer && (Alliance.MyRank == Leader || Alliance.Info.GetMember(other.characterId)?.rank <= Rank3);
        _allianceChatButton.SetActiveSafe(enableChatButton && !isVisiting);
        _allianceAssistButton.SetActiveSafe(isFellow);
        // A null refusal means that nothing prevents the request for help. A refusal dims the
        // button but does not hide it.
        _allianceAssistButton?.State = AssistCarriageManager.GetRefusal() is null ? EUIButtonState.Normal : EUIButtonState.Dimmed;
        _allianceLocationButton.SetActiveSafe(isOfficer);
        _appointmentButton.SetActiveSafe(isAbove);
        _kickButton.SetActiveSafe(isAbove);
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        // The visible buttons were worked out from the alliance as it was, so the menu closes when
        // the alliance is reset.
        Alliance.OnResetAlliance.Listen(_disposables, () => Close());
        Bind(_profileButton, static other => ScreenShortcuts.OpenProfilePopup(other.characterId).Forget());
        Bind(_sendMailButton, WriteMail);
        Bind(_allianceChatButton, Chat);
        Bind(_allianceAssistButton, static other => AssistCarriageManager.Instance.CS_ASSIST_POPUP(other.characterId, other.characterName));
        Bind(_allianceLocationButton, static other => FindLocation(other).Forget());
        Bind(_appointmentButton, Appoint);
        // Removal takes two steps: this question, and then the window where a reason is picked.
        // The request is sent only from that second window.
        Bind(
            _kickButton,
            static other =>
                UIManager.Instance.Ask(
                    "UIAllianceMemberKickWarningPopup",
                    () => UIAllianceMemberKickReasonPopup.Open(other.characterName, other.characterId),
                    Markup.Literal(other.characterName)
                )
        );
    }

    /// <summary>
    /// The handler reads `_other` at the click and not when it is attached, so `SetData` may be
    /// called later, or again for another player, without binding the buttons anew.
    /// </summary>
    private void Bind(UIORVEKButton? button, Action<ProfileData> action) =>
        button?.OnClick.Listen(
            _disposables,
            () =>
            {
                action(_other);
                Close();
            }
        );

    private static void WriteMail(ProfileData other)
    {
        // The mail window opens only if `TellLock` returns false, which means that mail is not
        // locked for the player.
        if (!ContentsManager.Instance.TellLock(EContentsType.Mail))
            UISendMailPopupBase.Open(MailUtil.ToMailUserInfo(other));
    }

    // The player may have lost the right since the menu opened.
    private static void Appoint(ProfileData other)
    {
        if (Alliance.May(EAllianceAuthority.AllianceAppointment))
            UIAllianceAppointmentPopup.Open(other.characterId, other.characterName);
        else
            UIToastManager.Instance.ShowToast("ServerError_FailedAllianceRankChange");
    }

    private static void Chat(ProfileData other)
    {
        UIManager.Instance.CloseAll<UIAllianceMainPopup>();
        ChatManager.Instance.OpenPersonalChat(
            new ChatUserInfo
            {
                characterId = other.characterId,
                socialId = other.socialId,
                name = other.characterName,
                profileImageIndex = other.characterImage,
                allianceId = other.allianceId,
                allianceInitial = other.allianceInitial,
                allianceName = other.allianceName,
            }
        );
    }

    private static async Task FindLocation(ProfileData other)
    {
        var reply = await NetworkManager.Instance.Send<SC_ALLIANCE_MEMBER_POSITION_REQUEST>(
            new CS_ALLIANCE_MEMBER_POSITION_REQUEST { memberCharacterId = other.characterId }
        );
        // Without a successful reply there is no position to fly to, so the open windows and the
        // current scene stay as they are.
        if (reply?.result != EResultCS.Success)
            return;
        // The order matters: the windows go first so that they do not cover the map, and the land
        // scene is awaited so that the camera does not start its flight in another scene.
        UIManager.Instance.ClosePopupAll();
        await UISceneManager.Instance.ShowLand();
        await CameraManager.Instance.FlyTo(reply.position, FlightSeconds);
    }
}
