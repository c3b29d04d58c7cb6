/*
 * Sends the alliance requests of the UI, mostly through `Ask`, which passes a message to
 * `NetworkManager` and returns the typed reply. Most methods store nothing: the alliance's data
 * change when the server's own messages reach the handlers, so a caller must not expect `Info` to
 * differ just because a request succeeded. Two pieces of state are kept here, the last listing of
 * alliances and the time of the last accepted invitation. The methods that open windows fetch the
 * data first and open only when they have it.
 */
using DataCenter;
using OBase.Network;

namespace Verdanth;

// The requests to the server about alliances. Each returns the reply, also a refusal; null when none came or the same request was still
// unanswered.
public sealed partial class AllianceManager
{
    /// <summary>
    /// The last listing received, null before the first. Its revision goes out with the next
    /// request, and its `datas` fill a reply that says nothing has changed.
    /// </summary>
    private SC_ALLIANCE_LISTING_VIEWDATA_LIST_REQUEST? _allianceListViewData;
    /// <summary>
    /// Set only after an accepted invitation. Until then it is `DateTime.MinValue`, so the first
    /// invitation is not held back by the pause.
    /// </summary>
    private DateTime _lastInviteTime;

    /// <summary>
    /// Founds an alliance. The texts are normalised before sending, and the reply goes back to the
    /// caller whatever its result, so the caller has to check both for null and for a refusal.
    /// </summary>
    public async Task<SC_ALLIANCE_CREATE_REQUEST?> RequestAllianceCreate(
        string initial,
        string name,
        AllianceSymbol symbol,
        EAllianceJoinType joinType,
        ELanguageType language,
        string notice
    )
    {
        var reply = await Ask<SC_ALLIANCE_CREATE_REQUEST>(
            new CS_ALLIANCE_CREATE_REQUEST
            {
                allianceInitial = EmptyIfBlank(initial),
                allianceName = EmptyIfBlank(name),
                symbol = symbol,
                joinType = joinType,
                language = language,
                notice = EmptyIfBlank(notice),
            }
        );
        // With no reply the left side is null and the comparison is false, so only a real success
        // is reported.
        if (reply?.result == EResultCS.Success)
            ThirdPartyUtil.SendAllianceCreate();
        return reply;

        // Turns null and whitespace into an empty string but does not trim: " ab " is sent with
        // its spaces.
        static string EmptyIfBlank(string text) => string.IsNullOrWhiteSpace(text) ? "" : text;
    }

    /// <summary>
    /// Reports a success like `RequestAllianceCreate`. It does not make the player a member
    /// locally: `IsJoined` depends on `Info`, which the server's messages fill.
    /// </summary>
    public async Task<SC_ALLIANCE_MEMBER_JOIN_REQUEST?> RequestJoin(long allianceId, EAllianceJoinType joinType)
    {
        var reply = await Ask<SC_ALLIANCE_MEMBER_JOIN_REQUEST>(
            new CS_ALLIANCE_MEMBER_JOIN_REQUEST { allianceId = allianceId, joinType = joinType }
        );
        if (reply?.result == EResultCS.Success)
            ThirdPartyUtil.SendAllianceJoin();
        return reply;
    }

    /// <summary>Withdraws the player's own application to join an alliance.</summary>
    public Task<SC_CHARACTER_APPLICANT_CANCEL_REQUEST?> ReqeustApplicantCancel(long allianceId) =>
        Ask<SC_CHARACTER_APPLICANT_CANCEL_REQUEST>(new CS_CHARACTER_APPLICANT_CANCEL_REQUEST { allianceId = allianceId });

    /// <summary>
    /// Only sends. The local data are cleared in `OnSC_ALLIANCE_MEMBER_LEAVE`, when that message
    /// names the player's own character.
    /// </summary>
    public Task<SC_ALLIANCE_MEMBER_LEAVE_REQUEST?> RequestQuit() =>
        Ask<SC_ALLIANCE_MEMBER_LEAVE_REQUEST>(new CS_ALLIANCE_MEMBER_LEAVE_REQUEST());

    /// <summary>
    /// Only sends. `OnSC_ALLIANCE_DESTROY` clears the local data when its id is that of the
    /// player's alliance.
    /// </summary>
    public Task<SC_ALLIANCE_DESTROY_REQUEST?> RequestDisband() => Ask<SC_ALLIANCE_DESTROY_REQUEST>(new CS_ALLIANCE_DESTROY_REQUEST());

    /// <summary>
    /// Asks the server whether a tag is valid and free. No error is shown for a refusal: the caller has to show it, as with
    /// `RequestNameCheck`.
    /// </summary>
    public Task<SC_ALLIANCE_INITIAL_CHECK?> RequestInitialCheck(string initial) =>
        NetworkManager.Instance.Send<SC_ALLIANCE_INITIAL_CHECK>(
            new CS_ALLIANCE_INITIAL_CHECK { allianceInitial = initial },
            handlesErrors: true
        );

    public Task<SC_ALLIANCE_NAME_CHECK?> RequestNameCheck(string name) =>
        NetworkManager.Instance.Send<SC_ALLIANCE_NAME_CHECK>(new CS_ALLIANCE_NAME_CHECK { allianceName = name }, handlesErrors: true);

    /// <summary>
    /// Looks in the world that is current at the moment of the call. For an alliance of another
    /// world, pass its `socialId` to the overload.
    /// </summary>
    public Task<AllianceFullData?> RequestDetailInfo(long allianceId) =>
        RequestDetailInfo(SocialServerManager.Instance.CurrentWorldId.Value, allianceId);

    /// <summary>Returns null when no reply came or the server does not know the alliance.</summary>
    public async Task<AllianceFullData?> RequestDetailInfo(int socialId, long allianceId)
    {
        var reply = await Ask<SC_ALLIANCE_DETAIL_INFO_REQUEST>(
            new CS_ALLIANCE_DETAIL_INFO_REQUEST { socialId = socialId, allianceId = allianceId }
        );
        // A refusal, a missing reply and a success with an empty list all end as null, so the
        // caller cannot tell them apart.
        return reply is { result: EResultCS.Success } ? reply.data.FirstOrDefault() : null;
    }

    /// <summary>
    /// Leaves the notice in `Info` as it is; `Apply` writes the new one when `OnSC_ALLIANCE_UPDATE`
    /// brings it. The requests for initial, name, join type and language follow the same path.
    /// </summary>
    public Task<SC_ALLIANCE_MODIFY_NOTICE_REQUEST?> RequestModifyNotice(string notice) =>
        Ask<SC_ALLIANCE_MODIFY_NOTICE_REQUEST>(new CS_ALLIANCE_MODIFY_NOTICE_REQUEST { notice = notice });

    public Task<SC_ALLIANCE_MODIFY_INITIAL_REQUEST?> RequestModifyInitial(string initial) =>
        Ask<SC_ALLIANCE_MODIFY_INITIAL_REQUEST>(new CS_ALLIANCE_MODIFY_INITIAL_REQUEST { allianceInitial = initial });

    public Task<SC_ALLIANCE_MODIFY_NAME_REQUEST?> RequestModifyName(string name) =>
        Ask<SC_ALLIANCE_MODIFY_NAME_REQUEST>(new CS_ALLIANCE_MODIFY_NAME_REQUEST { allianceName = name });

    public Task<SC_ALLIANCE_MODIFY_JOIN_TYPE_REQUEST?> RequestModifyJoinType(EAllianceJoinType joinType) =>
        Ask<SC_ALLIANCE_MODIFY_JOIN_TYPE_REQUEST>(new CS_ALLIANCE_MODIFY_JOIN_TYPE_REQUEST { joinType = joinType });

    public Task<SC_ALLIANCE_MODIFY_LANGUAGE_REQUEST?> RequestAllianceModifyLanguage(ELanguageType language) =>
        Ask<SC_ALLIANCE_MODIFY_LANGUAGE_REQUEST>(new CS_ALLIANCE_MODIFY_LANGUAGE_REQUEST { language = language });

    public Task<SC_ALLIANCE_MODIFY_MAINCOLOR_REQUEST?> RequestAllianceModifyMainColor(int colorTemplateId) =>
        Ask<SC_ALLIANCE_MODIFY_MAINCOLOR_REQUEST>(new CS_ALLIANCE_MODIFY_MAINCOLOR_REQUEST { mainColorTId = colorTemplateId });

    public Task<SC_ALLIANCE_APPLICANT_LIST_REQUEST?> RequestAllianceApplicantList() =>
        Ask<SC_ALLIANCE_APPLICANT_LIST_REQUEST>(new CS_ALLIANCE_APPLICANT_LIST_REQUEST());

    public Task<SC_ALLIANCE_APPLICANT_ACCEPT_REQUEST?> RequestApplicantAccept(long applicantId) =>
        Ask<SC_ALLIANCE_APPLICANT_ACCEPT_REQUEST>(new CS_ALLIANCE_APPLICANT_ACCEPT_REQUEST { applicantId = applicantId });

    /// <summary>Rejects another player's application to join.</summary>
    public Task<SC_ALLIANCE_APPLICANT_CANCEL_REQUEST?> RequestApplicantCancel(long applicantId) =>
        Ask<SC_ALLIANCE_APPLICANT_CANCEL_REQUEST>(new CS_ALLIANCE_APPLICANT_CANCEL_REQUEST { applicantId = applicantId });

    /// <summary>
    /// The member's rank in `Info` changes in `OnSC_ALLIANCE_MEMBER_APPOINTMENT_NOTIFY`, not on
    /// this reply.
    /// </summary>
    public Task<SC_ALLIANCE_MEMBER_APPOINTMENT_REQUEST?> RequestAllianceMemberAppointment(
        long memberCharacterId,
        EAllianceMemberRank targetRank
    ) =>
        Ask<SC_ALLIANCE_MEMBER_APPOINTMENT_REQUEST>(
            new CS_ALLIANCE_MEMBER_APPOINTMENT_REQUEST { memberCharacterId = memberCharacterId, targetRank = targetRank }
        );

    public Task<SC_ALLIANCE_CHANGE_LEADER_RESULT?> RequestAllianceChangeLeader(long memberCharacterId) =>
        Ask<SC_ALLIANCE_CHANGE_LEADER_RESULT>(new CS_ALLIANCE_CHANGE_LEADER_REQUEST { memberCharacterId = memberCharacterId });

    /// <summary>
    /// Fetches the list of all alliances. If the list has not changed since the last request, the server doesn't send it again, and the
    /// list from then is returned.
    /// </summary>
    public async Task<SC_ALLIANCE_LISTING_VIEWDATA_LIST_REQUEST?> RequestAllianceListingViewDatas()
    {
        // Sends revision 0 while no listing is held.
        var reply = await Ask<SC_ALLIANCE_LISTING_VIEWDATA_LIST_REQUEST>(
            new CS_ALLIANCE_LISTING_VIEWDATA_LIST_REQUEST { revision = _allianceListViewData?.revision ?? 0 }
        );
        if (reply is null)
            return null;
        // With revision 7 held, a reply of 7 gets the held `datas`, while a reply of 8 keeps its
        // own. When nothing is held, the right side is null and the comparison false, so the held
        // listing is not null inside the branch.
        if (reply.revision == _allianceListViewData?.revision)
            reply.datas = _allianceListViewData.datas;
        // Has to follow the copy above, which still reads the previous listing.
        _allianceListViewData = reply;
        return reply;
    }

    /// <summary>
    /// Only asks for confirmation. The conditions are checked in `SendInvitation`, so what counts
    /// is the state when the callback runs, not when the question appears.
    /// </summary>
    public void InviteAlliance(long characterId) =>
        UIManager.Instance.Ask("InviteAlliancePopup", () => SendInvitation(characterId).Forget());

    /// <summary>Returns the id of the toast that says why the player cannot invite anybody now; null when the player can.</summary>
    public string? InviteRefusal()
    {
        // The first reason that applies is returned, in the order membership, rank, temple level,
        // pause.
        if (!IsJoined)
            return "Failed_InviteAllianceQuit";
        if (!May(EAllianceAuthority.AllianceInviteMail))
            return "Failed_InviteAllianceRank";
        // Without city data the left side is null and the comparison false, so the level is then
        // no reason to refuse.
        if (MyCharacterContextManager.Instance.MyCityData?.TempleLevel < EGeneralSetting.InviteAllianceTempleLevel.GetNodeValue())
            return "Failed_InviteAllianceTempleLevel";
        // `AllianceFeature.Invite` in the realm has the same pause.
        var isTooSoon = (TimeUtil.Now - _lastInviteTime).TotalMilliseconds <= EGeneralSetting.InviteAllianceMailCoolTime.GetNodeValue();
        // The limit itself is still too soon: with a setting of 1000, an invitation is refused
        // after 1000 ms and passes just beyond that.
        return isTooSoon ? "Failed_InviteAllianceMailCoolTime" : null;
    }

    /// <summary>Returns null when the window did not open or is being opened already.</summary>
    public async Task<UIAllianceMainPopup?> OpenAllianceMainPopup()
    {
        // `IsInfoValid` is read after the wait, because the player can leave the alliance while
        // the stock is being fetched.
        if (!await UIManager.Instance.WaitBeforeOpening("UIAllianceMainPopup", RequestStoreGoodsList) || !IsInfoValid)
            return null;
        return await UIManager.Instance.OpenPopupAsync<UIAllianceMainPopup>("UIAllianceMainPopup");
    }

    public void OpenOtherAllianceInfoPopup(long allianceId) =>
        OpenOtherAllianceInfoPopup(SocialServerManager.Instance.CurrentWorldId.Value, allianceId);

    /// <summary>
    /// Returns before the window opens, and the caller does not learn whether it did.
    /// </summary>
    public void OpenOtherAllianceInfoPopup(int socialId, long allianceId)
    {
        if (!ContentsManager.Instance.TellLock(EContentsType.Alliance))
            Open().Forget();

        async Task Open()
        {
            // `RequestDetailInfo` gives null for an alliance that cannot be shown, and then no
            // window opens.
            if (await UIManager.Instance.AskBeforeOpening("UIAllianceInfoPopup", () => RequestDetailInfo(socialId, allianceId)) is { } data)
                _ = UIManager.Instance.OpenPopupAsync<UIAllianceInfoPopup>("UIAllianceInfoPopup", popup => popup.Data = data);
        }
    }

    /// <summary>Shows the menu of what can be done with a player, beside that player's portrait.</summary>
    public static void ShowMemberTooltip(SceneObject anchor, SC_PROFILE_VIEW profile, bool enableChatButton = true) =>
        UITooltip.ShowTooltip<UITooltipAllianceAuthority>(
            "ToolTip_AllianceAuthority",
            anchor,
            tooltip => tooltip.SetData(profile.data, enableChatButton)
        );

    /// <summary>
    /// Does not look at the result, so a refusal comes back as a reply that is not null. Requests
    /// that need `handlesErrors` or `waitForPrevPacketResponse` call `Send` directly.
    /// </summary>
    private static Task<T?> Ask<T>(INetworkSerializable request)
        where T : class, INetworkSerializable => NetworkManager.Instance.Send<T>(request);

    /// <summary>
    /// Runs the checks, sends, and starts the pause only on success. After a refusal or no reply
    /// `_lastInviteTime` stays, so the player may try again at once.
    /// </summary>
    private async Task SendInvitation(long characterId)
    {
        if (InviteRefusal() is { } refusal)
        {
            UIToastManager.Instance.ShowToast(refusal);
            return;
        }
        var reply = await Ask<SC_PROFILE_ALLIANCE_INVITE>(new CS_PROFILE_ALLIANCE_INVITE { characterId = characterId });
        if (reply?.result != EResultCS.Success)
            return;
        // The pause counts from the arrival of the reply, not from the sending.
        _lastInviteTime = TimeUtil.Now;
        UIToastManager.Instance.ShowToast("Success_InviteAllianceMail");
    }
}
