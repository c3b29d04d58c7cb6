/*
 * Lets players browse alliances, test names, found an alliance, apply or join, withdraw an
 * application and leave. `AnswerSeekers` registers the handlers, which mostly wrap the result of
 * one method in the reply. `Knock` leads either to `Join` or to `Apply`, depending on the
 * alliance's join type. The `Check` methods return a verdict without changing anything, so the
 * same ones serve the client's tests while typing, the founding and later edits.
 */
using static NetworkMessage.EResultCS;

namespace Realm;

// Requests with which players look for, join, create or leave an alliance.
public sealed partial class AllianceFeature
{
    // Revision of the last list of alliances. Each list gets a new revision, because the alliances' power changes all the time.
    private int _listRevision;

    /// <summary>Adds a character's application to the alliance's list, and tells the alliance's officers.</summary>
    public EResultCS Apply(Alliance alliance, long characterId)
    {
        // The order of the checks decides which refusal the player sees when several hold.
        if (Of(characterId) is not null)
            return FailedAllianceAlreadyJoined;
        if (alliance.Applicants.ContainsKey(characterId))
            return FailedAllianceAlreadyApplied;
        if (alliance.Applicants.Count >= Setting(EAllianceSetting.AllianceApplicantLimit))
            return FailedAllianceApplyMemberLimit;
        // Limits how many alliances one character can apply to at once, while the check before
        // limits the applicants of one alliance. With a limit of 3, the third application passes
        // and the fourth is refused.
        if (ApplicationsOf(characterId).Count >= Setting(EAllianceSetting.AllianceApplyLimit))
            return FailedAllianceApplyLimit;
        alliance.Applicants[characterId] = Realm.Now.UtcDateTime;
        // Only those who can decide on applications are told. The notice is sent without details.
        foreach (var officer in PlayersOf(alliance).Where(one => May(one, EAllianceAuthority.AllianceApproval)))
            officer.Send(new SC_ALLIANCE_APPLICANT_ADD_NOTIFY());
        // Raised after the application is stored, so that listeners already find it in the list.
        Applied?.Invoke(alliance, characterId);
        return Success;
    }

    private void AnswerSeekers()
    {
        Command("RefreshAllianceList", RenewList);
        On<CS_ALLIANCE_LISTING_VIEWDATA_LIST_REQUEST>((player, _) => player.Send(List(player)));
        On<CS_ALLIANCE_LISTING_VIEWDATA_DETAIL_REQUEST>((player, message) => player.Send(Introduce(message.allianceId)));
        // An unknown id is answered with an empty list instead of a result code.
        On<CS_ALLIANCE_DETAIL_INFO_REQUEST>(
            (player, message) =>
                player.Send(
                    new SC_ALLIANCE_DETAIL_INFO_REQUEST { data = Find(message.allianceId) is { } found ? [DescribeWhole(found)] : [] }
                )
        );
        // This test and the next reserve nothing. Another player can take the initial or name
        // before the alliance is founded, so `Create` checks both again.
        On<CS_ALLIANCE_INITIAL_CHECK>(
            (player, message) => player.Send(new SC_ALLIANCE_INITIAL_CHECK { result = CheckInitial(player, message.allianceInitial) })
        );
        On<CS_ALLIANCE_NAME_CHECK>(
            (player, message) => player.Send(new SC_ALLIANCE_NAME_CHECK { result = CheckName(player, message.allianceName) })
        );
        On<CS_ALLIANCE_CREATE_REQUEST>(
            (player, message) => player.Send(new SC_ALLIANCE_CREATE_REQUEST { result = Create(player, message) })
        );
        On<CS_ALLIANCE_MEMBER_JOIN_REQUEST>(
            (player, message) => player.Send(new SC_ALLIANCE_MEMBER_JOIN_REQUEST { result = Knock(player, message) })
        );
        On<CS_ALLIANCE_MEMBER_LEAVE_REQUEST>((player, _) => player.Send(new SC_ALLIANCE_MEMBER_LEAVE_REQUEST { result = Quit(player) }));
        // Withdraws the player's own application. Unlike `Reject`, this neither notes a time in
        // `SentAway` nor raises `Rejected`.
        On<CS_CHARACTER_APPLICANT_CANCEL_REQUEST>(
            (player, message) =>
            {
                // An unknown alliance gives null here, which the comparison turns into false, so
                // it gets the same refusal as a missing application.
                var wasThere = Find(message.allianceId)?.Applicants.Remove(player.CharacterId) == true;
                player.Send(
                    new SC_CHARACTER_APPLICANT_CANCEL_REQUEST
                    {
                        result = wasThere ? Success : FailedAllianceNotExistsApplicant,
                        allianceId = message.allianceId,
                    }
                );
            }
        );
    }

    /// <summary>
    /// Applications are stored only with the alliances, so finding a character's own means
    /// searching all of them.
    /// </summary>
    private List<long> ApplicationsOf(long characterId) =>
        [.. All.Where(one => one.Applicants.ContainsKey(characterId)).Select(static one => one.Id)];

    // Raises only the revision, since the list of alliances itself is made for each request.
    private void RenewList(Player _) => _listRevision++;

    /// <summary>
    /// The revision is raised before use, so two lists never share one: after revision 5, a refresh
    /// raises it to 6 and the next list gets 7.
    /// </summary>
    private SC_ALLIANCE_LISTING_VIEWDATA_LIST_REQUEST List(Player player) =>
        new()
        {
            revision = ++_listRevision,
            datas = [.. All.Select(DescribeShortly)],
            applicantAllianceIds = ApplicationsOf(player.CharacterId),
        };

    private SC_ALLIANCE_LISTING_VIEWDATA_DETAIL_REQUEST Introduce(long allianceId)
    {
        // An alliance whose leader can't be found counts as not existing, since the reply needs
        // the leader's name and image.
        if (Find(allianceId) is not { } alliance || Realm.People.Find(alliance.LeaderId) is not { } leader)
            return new() { result = FailedAllianceNotExists };
        return new()
        {
            leaderName = leader.Name,
            leaderCharacterImage = leader.Image,
            notice = alliance.Notice,
        };
    }

    // The player's own alliance isn't compared, so that its initial can change between small and capital letters.
    private EResultCS CheckInitial(Player player, string initial)
    {
        // Length and letters are checked first, then duplicates, and the words last.
        if (
            !Fits(initial, EAllianceSetting.AllianceInitialMin, EAllianceSetting.AllianceInitialMax)
            || !initial.All(DataCenter.CustomLoader.AllianceSettingCustomLoader.IsTagLetter)
        )
            return FailedInvalidAllianceInitial;
        // Founders have no alliance, so theirs is compared with every other. Case is ignored:
        // "abc" is refused if another alliance has "ABC".
        return All.Any(one => one != Of(player) && one.Initial.Equals(initial, StringComparison.OrdinalIgnoreCase))
            ? FailedAllianceInitialDuplicated
            : Words.Check(initial);
    }

    // `UIAllianceChangePopup.GetCheckType` in the client refuses spaces at the same places.
    private EResultCS CheckName(Player player, string name)
    {
        // Only spaces at the ends are refused; those between words pass. Control characters such
        // as line breaks are refused anywhere.
        if (
            !Fits(name, EAllianceSetting.AllianceNameMin, EAllianceSetting.AllianceNameMax)
            || name.Any(char.IsControl)
            || name != name.Trim()
        )
            return FailedInvalidAllianceName;
        return All.Any(one => one != Of(player) && one.Name.Equals(name, StringComparison.OrdinalIgnoreCase))
            ? FailedAllianceNameDuplicated
            : Words.Check(name);
    }

    /// <summary>
    /// Has no least length, so an empty notice passes the first test.
    /// </summary>
    private EResultCS CheckNotice(string notice) =>
        notice.Length > Setting(EAllianceSetting.AllianceNoticeMax) ? FailedInvalidAllianceNotice : Words.Check(notice);

    private EResultCS CheckColour(int templateId) =>
        Realm.Tables.ColorSetting.GetColorNode(templateId) is null ? FailedAllianceCannotEditable : Success;

    /// <summary>
    /// Relies on `Approval` being the highest join type that can be chosen. A new type above it
    /// would be refused.
    /// </summary>
    private static EResultCS CheckJoinType(EAllianceJoinType type) =>
        type <= EAllianceJoinType.Approval ? Success : FailedAllianceCannotEditable;

    /// <summary>
    /// Returns the enum's default value if nothing is refused, so `Success` must be that value.
    /// </summary>
    private static EResultCS FirstRefusal(params EResultCS[] verdicts) => verdicts.FirstOrDefault(static one => one != Success);

    /// <summary>
    /// Both limits are inclusive. Length counts UTF-16 units, so a character outside the basic
    /// plane, such as most emoji, counts as two.
    /// </summary>
    private bool Fits(string text, EAllianceSetting least, EAllianceSetting most) =>
        text.Length >= Setting(least) && text.Length <= Setting(most);

    private EResultCS Create(Player player, CS_ALLIANCE_CREATE_REQUEST message)
    {
        // All the checks run, since they are arguments, and the first refusal in this order is
        // reported.
        var verdict = FirstRefusal(
            Of(player) is null ? Success : FailedAllianceAlreadyJoined,
            CheckInitial(player, message.allianceInitial),
            CheckName(player, message.allianceName),
            CheckNotice(message.notice),
            CheckColour(message.symbol.mainColorTId),
            CheckJoinType(message.joinType)
        );
        // The price is taken only when nothing else stands in the way, as in `Rebrand`.
        if (verdict == Success)
            verdict = Realm.Wallet.Pay(player, Realm.Wallet.Price([Realm.Tables.AllianceSetting.CreateCostNode]));
        if (verdict != Success)
            return verdict;
        var alliance = new Alliance
        {
            Id = Realm.NextId().objectId,
            Initial = message.allianceInitial,
            Name = message.allianceName,
            Symbol = message.symbol,
            JoinType = message.joinType,
            Language = message.language,
            Notice = message.notice,
        };
        Enter(alliance);
        // Until this call the alliance has no members, and its `LeaderId` is 0. The founder joins
        // directly as leader, whatever the join type is.
        Join(alliance, player.CharacterId, EAllianceMemberRank.Leader);
        player.Send(Notice(new NotificationAllianceCreate { allianceInitial = alliance.Initial, allianceName = alliance.Name }));
        return Success;
    }

    private EResultCS Knock(Player player, CS_ALLIANCE_MEMBER_JOIN_REQUEST message)
    {
        if (Find(message.allianceId) is not { } alliance)
            return FailedAllianceNotExists;
        // The client sends the join type that it has shown. If the alliance has changed it since,
        // the player is refused instead of, say, applying where joining at once was expected.
        if (alliance.JoinType != message.joinType)
            return FailedAllianceJoinConditionChanged;
        return alliance.JoinType == EAllianceJoinType.Instant ? Join(alliance, player.CharacterId) : Apply(alliance, player.CharacterId);
    }

    private EResultCS Quit(Player player)
    {
        if (Of(player) is not { } alliance)
            return FailedAllianceNotJoined;
        // The refusal names the leader, who has to hand over or disband the alliance instead.
        if (!May(player, EAllianceAuthority.AllianceQuit))
            return FailedAllianceLeaderCannotLeave;
        Leave(alliance, player.CharacterId);
        return Success;
    }
}
