/*
 * Turns the events of the alliance feature into mails and keeps the state of invitation mails in
 * step with membership. Begin subscribes to the events and registers the message that answers an
 * invitation. An invitation carries the alliance's id as its sender, and that id later leads
 * Answer and OnJoined back to the alliance. Invitations come from a host's invitation, from a
 * temple that reaches a set level, or from a command.
 */
using System.Numerics;
using DataCenter;
using Kind = NetworkMessage.EMailContentsType;

namespace Realm;

/// <summary>Tells players by mail what happens in their alliance, and handles the buttons in the mails that invite them to one.</summary>
public sealed class AllianceMailFeature : Feature
{
    /// <summary>
    /// Accepted and Declined are stored in a mail's `isInteracted`, where 0 stands for an
    /// invitation that is still open.
    /// </summary>
    private const byte Accepted = 1;
    private const byte Declined = 2;
    private const int InvitationTempleLevel = 3;

    private AllianceFeature Alliances => Realm.Alliances;

    protected override void Begin()
    {
        Alliances.Joined += OnJoined;
        Alliances.Left += OnLeft;
        // The members are read from the alliance while the event runs, so it must be raised before
        // they are removed; otherwise nobody would be told.
        Alliances.Disbanding += alliance =>
            TellAll(alliance, Kind.AllianceQuit, new AllianceDestroySchema { allianceInitial = alliance.Initial });
        Alliances.Appointed += OnAppointed;
        Alliances.Rejected += (alliance, characterId) =>
            Tell(characterId, Kind.FailAllianceApply, new FailAllianceApplySchema { allianceInitial = alliance.Initial });
        // A character who isn't a player gives null here, and Invite then sends nothing.
        Alliances.Invited += (alliance, host, characterId) => Invite(Realm.People.PlayerOf(characterId), alliance, host.Name);
        On<CS_MAIL_ALLIANCE_INVITE>((player, message) => player.Send(new SC_MAIL_ALLIANCE_INVITE { result = Answer(player, message) }));
        Command("MailInvite", (Player player) => InviteToNearest(player));
    }

    /// <summary>Invites a player without an alliance to the nearest one at a certain level of the temple.</summary>
    public override void Hear(Player player, Deed deed)
    {
        // Only the step to exactly this level counts, so later levels of the temple bring no
        // further invitation.
        if (
            deed is { Kind: DeedKind.Built, Subject: nameof(EBuildingType.Temple), Level: InvitationTempleLevel }
            && Alliances.Of(player) is null
        )
            InviteToNearest(player);
    }

    public void InviteToNearest(Player player)
    {
        var home = player.Part<Character>().Position;
        // Fit are alliances that take members at once, have a free seat and are led by a
        // computer-played neighbour. The last condition is also what allows the `!` below, where
        // the leader's position is read.
        var hosts = Alliances.All.Where(one =>
            one.JoinType == EAllianceJoinType.Instant
            && one.Members.Count < Alliances.SeatsOf(one)
            && Realm.People.NeighbourOf(one.LeaderId) is not null
        );
        // With no fitting alliance, MinBy gives null and no invitation is sent.
        if (hosts.MinBy(one => Vector2.Distance(Realm.People.NeighbourOf(one.LeaderId)!.Position, home)) is { } alliance)
            Invite(player, alliance, NameOf(alliance.LeaderId));
    }

    private void Invite(Player? guest, Alliance alliance, string hostName)
    {
        var invitation = new AllianceInviteSchema
        {
            inviteUserName = hostName,
            allianceInitial = alliance.Initial,
            allianceName = alliance.Name,
            allianceSymbol = alliance.Symbol,
        };
        // The sender id is the alliance's and not the host's. Answer and OnJoined look the
        // alliance up or compare it by this id, so it must stay so.
        if (guest is not null)
            Realm.Mail.Send(guest, EMailCategory.Alliance, Kind.InviteAlliance, invitation, amend: mail => mail.senderId = alliance.Id);
    }

    private EResultCS Answer(Player player, CS_MAIL_ALLIANCE_INVITE message)
    {
        // Only an invitation that is still open can be answered. A wrong mail id, another kind of
        // mail and a second answer all get the same result, expired.
        if (MailFeature.Find(player, message.mailId) is not { contentsType: Kind.InviteAlliance, isInteracted: 0 } mail)
            return EResultCS.FailedInviteAllianceMailExpired;
        // Declining needs no alliance, so it succeeds even if the alliance no longer exists.
        var result = message.inviteResult ? Join(player, Alliances.Find(mail.senderId)) : EResultCS.Success;
        // When joining fails, the mail stays open and the player can use its buttons again.
        if (result == EResultCS.Success)
            mail.isInteracted = message.inviteResult ? Accepted : Declined;
        return result;
    }

    private EResultCS Join(Player player, Alliance? alliance) =>
        alliance is null ? EResultCS.FailedInviteAllianceMailExpired : Alliances.Join(alliance, player.CharacterId);

    // When a player joins an alliance, marks all open invitations as read, and those to this alliance as accepted, whether or not their
    // buttons were used.
    private void OnJoined(Alliance alliance, long characterId)
    {
        if (Realm.People.PlayerOf(characterId) is not { } player)
            return;
        // With open invitations from alliances 7 and 9, joining 7 marks both as read. The one from
        // 7 gets Accepted, while the one from 9 keeps 0 and can still be answered.
        foreach (
            var mail in player.Part<Mailbox>().Mails.Where(static one => one is { contentsType: Kind.InviteAlliance, isInteracted: 0 })
        )
        {
            mail.isRead = true;
            if (mail.senderId == alliance.Id)
                mail.isInteracted = Accepted;
            Realm.Mail.Show(player, mail);
        }
        // The leader has just founded the alliance.
        if (alliance.LeaderId != characterId)
            Tell(characterId, Kind.AllianceJoin, new AllianceJoinSchema { allianceInitial = alliance.Initial });
    }

    private void OnLeft(Alliance alliance, long characterId, Removal? removal)
    {
        // Without a removal nobody has expelled the member, and no mail is sent.
        if (removal is not null)
            Tell(
                characterId,
                Kind.AllianceKick,
                new AllianceKickedSchema
                {
                    allianceInitial = alliance.Initial,
                    allianceName = alliance.Name,
                    kickerName = NameOf(removal.RemoverId),
                    kickReason = removal.Reason,
                }
            );
    }

    private void OnAppointed(Alliance alliance, long characterId, EAllianceMemberRank before, long formerLeaderId)
    {
        // The new rank is looked up and not passed in, so the event must come after the
        // appointment has taken effect. An appointment to the same rank sends nothing.
        var after = Alliances.RankOf(characterId);
        if (after == before)
            return;
        // A new leader is announced to all members; any other change of rank is told only to the
        // one concerned. That second branch also handles a new leader whose character can't be
        // found.
        if (after == EAllianceMemberRank.Leader && Realm.People.Find(characterId) is { } leader)
            TellAll(
                alliance,
                Kind.AllianceLeaderChanged,
                new AllianceLeaderChangedSchema
                {
                    oldLeaderId = formerLeaderId,
                    oldLeaderName = NameOf(formerLeaderId),
                    newLeaderId = characterId,
                    newLeaderName = leader.Name,
                    newLeaderCharacterImage = leader.Image,
                }
            );
        else
            Tell(
                characterId,
                Kind.AllianceMemberRankChange,
                new AllianceMemberAppointmentSchema { beforeRank = before, afterRank = after }
            );
    }

    /// <summary>
    /// An unknown id gives an empty name, so that a mail can still be written.
    /// </summary>
    private string NameOf(long characterId) => Realm.People.Find(characterId)?.Name ?? "";

    /// <summary>
    /// The same summary object is used for each member, so it can't hold anything that differs from
    /// reader to reader.
    /// </summary>
    private void TellAll(Alliance alliance, Kind type, SharedRecord summary) =>
        alliance.Members.ForEach(member => Tell(member.CharacterId, type, summary));

    // Sends the mail to a player. Computer-played neighbours have no mailbox.
    private void Tell(long characterId, Kind type, SharedRecord summary)
    {
        if (Realm.People.PlayerOf(characterId) is { } player)
            Realm.Mail.Send(player, EMailCategory.Alliance, type, summary);
    }
}
