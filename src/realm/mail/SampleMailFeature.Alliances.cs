/*
 * Sends one made-up mail for many of the kinds that concern alliances and the kingdom, so that
 * their look can be checked in the client. SendAll calls SendAllianceNews with a `send` that
 * already holds the player and the Alliance category, so each call here gives just the type, the
 * summary and, for some kinds, a detail. Names, portraits and places come from neighbours in the
 * realm, and template ids from the game's tables, so the client has real entries to show.
 */
using Kind = NetworkMessage.EMailContentsType;

namespace Realm;

// Samples of the mails that alliances and the king send.
internal sealed partial class SampleMailFeature
{
    private void SendAllianceNews(Player player, Sending send)
    {
        const string Tag = "OAK";
        const string Name = "Oak Wardens";
        // Crowd is built anew whenever it is read, so the neighbour used throughout is taken once.
        // This needs at least one neighbour; the change of leader below reads `Crowd[1]` and needs
        // two.
        var (other, place) = (Crowd[0], Crowd[0].Position);
        var fort = Tables.AllianceBuilding.DataList[0].TemplateId;
        // A mail with a detail is stored in two parts: the summary goes into the mail, and the
        // detail becomes a document whose address Send writes into the summary.
        send(
            Kind.AllianceMessage,
            new PersonalMailSchema { sender = Realm.Feature<LetterFeature>().UserOf(other.CharacterId)!, title = "Muster at dawn" },
            new PersonalMailDetailSchema { mainText = "Bring shovels." }
        );
        send(
            Kind.KingdomMessage,
            new KingdomMessageSchema { name = other.Name, title = "A week of peace" },
            new KingdomMessageDetailSchema { mainText = "By order of the crown." }
        );
        send(Kind.AllianceJoin, new AllianceJoinSchema { allianceInitial = Tag });
        send(Kind.AllianceQuit, new AllianceDestroySchema { allianceInitial = Tag });
        send(Kind.FailAllianceApply, new FailAllianceApplySchema { allianceInitial = Tag });
        send(
            Kind.AllianceKick,
            new AllianceKickedSchema
            {
                allianceInitial = Tag,
                allianceName = Name,
                kickerName = other.Name,
            }
        );
        // The ranks are fixed samples; the player's real rank is neither read nor changed.
        send(
            Kind.AllianceMemberRankChange,
            new AllianceMemberAppointmentSchema { beforeRank = EAllianceMemberRank.Rank4, afterRank = EAllianceMemberRank.Leader }
        );
        send(
            Kind.AllianceLeaderChanged,
            new AllianceLeaderChangedSchema
            {
                oldLeaderName = Crowd[1].Name,
                newLeaderId = other.CharacterId,
                newLeaderName = other.Name,
                newLeaderCharacterImage = other.Image,
            }
        );
        // The costs list the first three currencies of the table at 5000 each, or fewer entries if
        // the table is shorter.
        send(
            Kind.AllianceBuilding,
            new AllianceBuildingSchema { allianceBuildingTemplateId = fort },
            new AllianceBuildingDetailSchema
            {
                leaderName = other.Name,
                leaderCharacterImage = other.Image,
                position = place,
                costs =
                [
                    .. Tables
                        .AllianceCurrency.CurrencyDataList.Take(3)
                        .Select(static row => new AllianceCurrencyData { type = row.Id, amount = 5000 }),
                ],
            }
        );
        // The first of the two attackers is the same neighbour as `other`. The attackers are part
        // of the summary, so this mail needs no separate document.
        send(
            Kind.AllianceBuildingAttacked,
            new AllianceBuildingAttackedSchema
            {
                allianceBuildingTemplateId = fort,
                position = place,
                allianceBuildingAttackers =
                [
                    .. Crowd
                        .Take(2)
                        .Select(static one => new AllianceBuildingAttackerData
                        {
                            characterId = one.CharacterId,
                            characterName = one.Name,
                            characterImage = one.Image,
                        }),
                ],
            }
        );
        send(
            Kind.AllianceBuildingDemolish,
            new AllianceBuildingDemolishSchema
            {
                allianceBuildingTemplateId = fort,
                position = place,
                requestUserId = other.CharacterId,
                requestUserName = other.Name,
            }
        );
        send(
            Kind.AllianceBuildingDestroyed,
            new AllianceBuildingDestroyedSchema
            {
                allianceBuildingTemplateId = fort,
                position = place,
                lastAttackedAllianceInitial = Tag,
                lastAttackedAllianceName = Name,
            }
        );
        // The template comes from the first row of the crack table but the position from a
        // neighbour, so the two need not belong to the same spot on the map.
        send(
            Kind.ObjectOccupation,
            new ObjectOccupationSchema
            {
                objectType = EFieldObjectType.Crack,
                templateId = Tables.FieldObjectCrack.DataList[0].TemplateId,
                position = place,
            }
        );
        send(
            Kind.OccupationDefendFail,
            new OccupationDefendFailSchema
            {
                objectType = EFieldObjectType.Pass,
                templateId = Tables.FieldObjectPass.DataList[0].TemplateId,
                position = place,
                occupiedAllianceInitial = Tag,
                occupiedAllianceName = Name,
            }
        );
        // The invitation does not go through `send`, so the category bound in SendAll has no part
        // in it; AllianceMailFeature decides what the player gets.
        Realm.Feature<AllianceMailFeature>().InviteToNearest(player);
    }
}
