/*
 * Builds the alliance page from the member list. SetupSelectedMailRecipients groups the members by
 * rank and picks which state of the page to show. Each group gets the shared recipients object,
 * through which its ticks are read and stored.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The page on which members of the player's alliance are chosen as recipients, grouped by rank.</summary>
public sealed class UIAllianceRecipientPanelBase : UIBase
{
    [Required]
    private UIBaseItemList AllianceGroups;
    private UIWidgetBaseSwitcher AllianceStateSwitcher = new();

    public void SetupSelectedMailRecipients(MailRecipients recipients)
    {
        var alliance = AllianceManager.Instance;
        var me = MyCharacterContextManager.Instance;
        // Rank5 is put together with Rank4: members of ranks 5, 4, 4 and 2 give a Rank4 group of
        // three, then a Rank2 group of one.
        var ranks = alliance
            .Info.MemberList.Where(member => !me.IsMyCharacter(member.characterId))
            .GroupBy(static member => member.rank == EAllianceMemberRank.Rank5 ? EAllianceMemberRank.Rank4 : member.rank, ToUser)
            .OrderByDescending(static rank => rank.Key)
            .ToList();
        // The player is left out above, so an alliance with no one else in it shows
        // NoAllianceMember.
        var look = ranks.Count > 0 ? "HasAllianceMember" : "NoAllianceMember";
        AllianceStateSwitcher.SetActiveWidgets(alliance.IsJoined ? look : "NotInAlliance");
        AllianceGroups.MakeAnew<IGrouping<EAllianceMemberRank, MailUserInfo>, UIMailRecipientGroup>(
            ranks,
            (rank, group) => group.SetData(AllianceUtil.GetRankName(rank.Key), [.. rank], recipients)
        );

        MailUserInfo ToUser(AllianceMemberData member) =>
            new()
            {
                characterId = member.characterId,
                name = member.name,
                characterImage = member.characterImage,
                allianceInitial = alliance.Info.Initial,
            };
    }
}
