/*
 * Carries out what members ask for their alliance: editing its profile, deciding on applicants,
 * changing ranks, expelling, inviting and disbanding. `AnswerLeaders` ties each request to its
 * handler, and `Answer` checks membership and right before a rule runs, then sends the rule's
 * result code. Free profile changes go through `Edit`, and paid ones through `Rebrand`. The rules
 * check everything first and change the alliance last, so a refusal leaves it as it was. The two
 * requests that return data, for applicants and for a member's position, bypass `Answer` and build
 * their own replies.
 */
using DataCenter;
using OBase.Network;
using static NetworkMessage.EAllianceAuthority;
using static NetworkMessage.EResultCS;
using Rank = NetworkMessage.EAllianceMemberRank;

namespace Realm;

// Requests of members, most of which need a certain rank.
public sealed partial class AllianceFeature
{
    /// <summary>
    /// Handles a request whose reply is only a result code. `rule` is called for members who have `right`, or for all members if that is
    /// null.
    /// </summary>
    public void Answer<T>(EAllianceAuthority? right, Func<Player, Alliance, T, EResultCS> rule)
        where T : INetworkSerializable =>
        On<T>(
            (player, message) =>
            {
                // This result stands when the player has no alliance. The right is checked before
                // `rule` is called, so rules can rely on both membership and right, and needn't
                // test them again.
                var result = FailedAllianceNotJoined;
                if (Of(player) is { } alliance)
                    result = right is null || May(player, right.Value) ? rule(player, alliance, message) : FailedAllianceAuthority;
                // Success goes out by the same way as a refusal. The reply is found by the
                // request's type, so `T` must be a request for which `Requests.Refusal` can make a
                // message.
                player.Send(Requests.Refusal(MessageRegistry.Of<T>(), result)!);
            }
        );

    /// <summary>
    /// Registers the handlers. The checks stand as arguments of `Edit` and `Rebrand`, so they run
    /// before those methods do, while the changes are passed as actions that run only after a
    /// favourable verdict.
    /// </summary>
    private void AnswerLeaders()
    {
        var prices = Realm.Tables.AllianceSetting;
        Answer<CS_ALLIANCE_MODIFY_NOTICE_REQUEST>(
            AllianceProfileEdit,
            (_, alliance, asked) =>
                Edit(
                    alliance,
                    CheckNotice(asked.notice),
                    () => alliance.Notice = asked.notice,
                    new AllianceNoticeUpdateData { notice = asked.notice }
                )
        );
        // The applicants are taken in inside the change, so `Edit` tells the alliance of the new
        // join type only after they have been handled.
        Answer<CS_ALLIANCE_MODIFY_JOIN_TYPE_REQUEST>(
            AllianceProfileEdit,
            (_, alliance, asked) =>
                Edit(
                    alliance,
                    CheckJoinType(asked.joinType),
                    () =>
                    {
                        // Set before the applicants join, so that `Join` already sees an open
                        // alliance. The ids are copied to a list first, because joining may change
                        // `Applicants` during the loop. The results of `Join` are ignored: one
                        // applicant who can't join neither stops the others nor turns the reply
                        // into a refusal.
                        alliance.JoinType = asked.joinType;
                        // An open alliance at once takes in all who have already applied.
                        if (asked.joinType == EAllianceJoinType.Instant)
                            alliance.Applicants.Keys.ToList().ForEach(id => Join(alliance, id));
                    },
                    new AllianceJoinTypeUpdateData { joinType = asked.joinType }
                )
        );
        Answer<CS_ALLIANCE_MODIFY_LANGUAGE_REQUEST>(
            AllianceProfileEdit,
            (_, alliance, asked) =>
                Edit(
                    alliance,
                    Success,
                    () => alliance.Language = asked.language,
                    new AllianceLanguageUpdateData { language = asked.language }
                )
        );
        Answer<CS_ALLIANCE_MODIFY_INITIAL_REQUEST>(
            AllianceProfileEdit,
            (player, alliance, asked) =>
                Rebrand(
                    player,
                    alliance,
                    CheckInitial(player, asked.allianceInitial),
                    prices.InitialChangeCostNode,
                    () => alliance.Initial = asked.allianceInitial
                )
        );
        Answer<CS_ALLIANCE_MODIFY_NAME_REQUEST>(
            AllianceProfileEdit,
            (player, alliance, asked) =>
                Rebrand(
                    player,
                    alliance,
                    CheckName(player, asked.allianceName),
                    prices.NameChangeCostNode,
                    () => alliance.Name = asked.allianceName
                )
        );
        // The symbol is changed in place rather than replaced, so its other properties stay as
        // they are.
        Answer<CS_ALLIANCE_MODIFY_MAINCOLOR_REQUEST>(
            AllianceProfileEdit,
            (player, alliance, asked) =>
                Rebrand(
                    player,
                    alliance,
                    CheckColour(asked.mainColorTId),
                    prices.CustomizeCostNode,
                    () => alliance.Symbol.mainColorTId = asked.mainColorTId
                )
        );
        Answer<CS_ALLIANCE_DESTROY_REQUEST>(
            AllianceDisband,
            (_, alliance, _) =>
            {
                Disband(alliance);
                return Success;
            }
        );
        // The lookup keeps officers from adding somebody who never applied, or whose application
        // has been withdrawn or decided in the meantime.
        Answer<CS_ALLIANCE_APPLICANT_ACCEPT_REQUEST>(
            AllianceApproval,
            (_, alliance, asked) =>
                alliance.Applicants.ContainsKey(asked.applicantId) ? Join(alliance, asked.applicantId) : FailedAllianceNotExistsApplicant
        );
        Answer<CS_ALLIANCE_APPLICANT_CANCEL_REQUEST>(AllianceApproval, (_, alliance, asked) => Reject(alliance, asked.applicantId));
        Answer<CS_ALLIANCE_MEMBER_APPOINTMENT_REQUEST>(AllianceAppointment, ChangeRank);
        Answer<CS_ALLIANCE_CHANGE_LEADER_REQUEST>(AllianceAppointmentChangeLeader, HandOver);
        Answer<CS_ALLIANCE_MEMBER_KICK_REQUEST>(AllianceMemberKick, Kick);
        Answer<CS_PROFILE_ALLIANCE_INVITE>(AllianceInviteMail, Invite);
        // Needs no right, and answers players without an alliance with an empty list.
        On<CS_ALLIANCE_APPLICANT_LIST_REQUEST>(
            (player, _) =>
            {
                // Noted at each request, even when the list turns out empty.
                player.Part<AllianceShare>().ApplicantsSeen = Realm.Now.UtcDateTime;
                player.Send(new SC_ALLIANCE_APPLICANT_LIST_REQUEST { applicants = [.. ApplicantsFor(player)] });
            }
        );
        On<CS_ALLIANCE_MEMBER_POSITION_REQUEST>((player, message) => player.Send(Locate(player, message.memberCharacterId)));
    }

    /// <summary>
    /// Makes a free change and tells the alliance. `told` is built by the caller before the change
    /// is made, so it must take its value from the request and not from the alliance, which still
    /// has the old one.
    /// </summary>
    private EResultCS Edit(Alliance alliance, EResultCS verdict, Action change, AllianceUpdateData told)
    {
        if (verdict != Success)
            return verdict;
        change();
        Update(alliance, told);
        return Success;
    }

    // Takes the price, and then makes a change that also shows on the map. Does nothing when `verdict` is a refusal.
    private EResultCS Rebrand(Player player, Alliance alliance, EResultCS verdict, IStuff price, Action change)
    {
        // Payment comes last among the checks, and its result replaces the verdict. A bad name
        // thus costs nothing, and nothing can refuse the change once the price is paid.
        if (verdict == Success)
            verdict = Realm.Wallet.Pay(player, Realm.Wallet.Price([price]));
        if (verdict != Success)
            return verdict;
        // Must come before the update, which reads the new values from the alliance. Initial, name
        // and symbol are all sent, since this method doesn't know which of them `change` has set.
        change();
        Update(
            alliance,
            new AllianceInitialUpdateData { allianceInitial = alliance.Initial },
            new AllianceNameUpdateData { allianceName = alliance.Name },
            new AllianceSymbolUpdateData { symbol = alliance.Symbol }
        );
        // Each member is tagged anew, because the change concerns what the map shows for them.
        alliance.Members.ForEach(one => Tag(one.CharacterId));
        Changed?.Invoke(alliance);
        return Success;
    }

    /// <summary>
    /// Moves a member up or down, below the rank of the player who asks. The comparisons need the
    /// values of `Rank` to rise with authority.
    /// </summary>
    private EResultCS ChangeRank(Player player, Alliance alliance, CS_ALLIANCE_MEMBER_APPOINTMENT_REQUEST message)
    {
        var own = RankOf(player.CharacterId);
        if (alliance.Member(message.memberCharacterId) is not { } member)
            return FailedAllianceMemberNotExist;
        if (member.CharacterId == player.CharacterId)
            return FailedAllianceMemberAppointmentCannotSelf;
        if (member.Rank == message.targetRank)
            return FailedAllianceMemberAppointmentAlreadyTargetRank;
        // Both the old and the new rank must be lower than the player's own. A member of `Rank4`
        // can therefore neither touch another of `Rank4` nor raise anybody to it.
        if (member.Rank >= own || message.targetRank >= own || message.targetRank == Rank.None)
            return FailedAllianceAuthorityCheckAllianceAppointment;
        // Only a move to officer rank needs a seat; a demotion below that passes even when the
        // seats are full. With a limit of 8, a ninth officer is refused since 8 < 8 is false, but
        // one of the 8 can change between `Rank4` and `Rank5`, since only the 7 others count.
        if (message.targetRank >= Rank.Rank4 && !HasRoomForOfficer(alliance, member))
            return FailedAllianceMemberAppointmentOfficerIsFull;
        Appoint(alliance, member.CharacterId, message.targetRank);
        return Success;
    }

    // Whether the alliance can have one more officer, when it may have `spare` more than usual. `changing` isn't counted, since that member's
    // rank is about to change.
    private bool HasRoomForOfficer(Alliance alliance, AllianceMember changing, int spare = 0) =>
        alliance.Members.Count(one => one != changing && one.Rank is Rank.Rank4 or Rank.Rank5)
        < Setting(EAllianceSetting.AllianceOfficerLimit) + spare;

    /// <summary>
    /// Makes another member the leader. No ranks are compared here; the right that `Answer` checks
    /// decides who may do this. With a limit of 8 and 8 officers besides the heir, 8 &lt; 9 still
    /// lets it pass.
    /// </summary>
    private EResultCS HandOver(Player player, Alliance alliance, CS_ALLIANCE_CHANGE_LEADER_REQUEST message)
    {
        if (alliance.Member(message.memberCharacterId) is not { } heir)
            return FailedAllianceMemberNotExist;
        if (heir.CharacterId == player.CharacterId)
            return FailedAllianceMemberAppointmentCannotSelf;
        // The former leader becomes an officer. There is a seat more for that, since the client doesn't count the officers before a handover.
        if (!HasRoomForOfficer(alliance, heir, spare: 1))
            return FailedAllianceMemberAppointmentOfficerIsFull;
        Appoint(alliance, heir.CharacterId, Rank.Leader);
        return Success;
    }

    /// <summary>
    /// Expels a member of lower rank. Equal ranks are refused too, which also keeps players from
    /// expelling themselves.
    /// </summary>
    private EResultCS Kick(Player player, Alliance alliance, CS_ALLIANCE_MEMBER_KICK_REQUEST message)
    {
        if (alliance.Member(message.characterId) is not { } member)
            return FailedAllianceMemberNotExist;
        if (member.Rank >= RankOf(player.CharacterId))
            return FailedAllianceCannotBanHigherRankMember;
        // The `Removal` records who did it and why, which sets this apart from leaving by choice
        // in `Quit`.
        Leave(alliance, member.CharacterId, new Removal(player.CharacterId, message.kickReason));
        return Success;
    }

    /// <summary>
    /// Turns an applicant down. If two officers do so in turn, the second finds no application and
    /// gets a refusal, so `Rejected` is raised once.
    /// </summary>
    private EResultCS Reject(Alliance alliance, long applicantId)
    {
        if (!alliance.Applicants.Remove(applicantId))
            return FailedAllianceNotExistsApplicant;
        // A later rejection overwrites the time of an earlier one, so that any waiting time counts
        // from the latest.
        alliance.SentAway[applicantId] = Realm.Now.UtcDateTime;
        Rejected?.Invoke(alliance, applicantId);
        return Success;
    }

    /// <summary>
    /// Invites a character who has no alliance, while there is a free seat. The pause between
    /// invitations belongs to the inviting player, so other members can still invite during it.
    /// </summary>
    private EResultCS Invite(Player player, Alliance alliance, CS_PROFILE_ALLIANCE_INVITE message)
    {
        var share = player.Part<AllianceShare>();
        var pause = Realm.Tables.CustomLoaders.GeneralSettingCustomLoader.GetValue(EGeneralSetting.InviteAllianceMailCoolTime);
        if (Realm.People.Find(message.characterId) is null)
            return FailedNotFoundCharacter;
        if (Of(message.characterId) is not null)
            return FailedAllianceAlreadyJoined;
        if (alliance.Members.Count >= SeatsOf(alliance))
            return FailedAllianceJoinMemberLimit;
        // `AllianceManager.InviteRefusal` in the client has the same pause.
        if (Realm.Now.UtcDateTime < share.LastInvitation.AddMilliseconds(pause))
            return FailedInviteAllianceMailCoolTime;
        // Set only after every check has passed, so a refused invitation doesn't start the pause,
        // which is counted in milliseconds.
        share.LastInvitation = Realm.Now.UtcDateTime;
        Invited?.Invoke(alliance, player, message.characterId);
        return Success;
    }

    // Returns the applications. All members see them, but only officers decide on them.
    private IEnumerable<AllianceApplicantData> ApplicantsFor(Player player)
    {
        // The iterator reads the applicants only while it is enumerated. The caller copies it into
        // a list at once, before anything can change them.
        if (Of(player) is not { } alliance)
            yield break;
        foreach (var (id, since) in alliance.Applicants)
        {
            // Every applicant's id must belong to a known person, or the whole list fails.
            var person = Realm.People.Find(id)!;
            yield return new AllianceApplicantData
            {
                allianceId = alliance.Id,
                applicantId = id,
                name = person.Name,
                characterImage = person.Image,
                civilType = person.Civilization,
                godPower = person.Power,
                killCount = person.Kills,
                createDate = since,
            };
        }
    }

    /// <summary>
    /// Finds a member's place on the map. The right is checked first, so a player without it
    /// doesn't learn whether the character is an ally. On success `result` keeps its default value.
    /// </summary>
    private SC_ALLIANCE_MEMBER_POSITION_REQUEST Locate(Player player, long characterId)
    {
        if (!May(player, AllianceLocation))
            return new() { result = FailedAllianceAuthorityCheckAllianceLocation };
        if (!AreAllies(player.CharacterId, characterId))
            return new() { result = FailedAllianceMemberNotExist };
        return new() { position = Realm.People.Find(characterId)!.Position };
    }
}
