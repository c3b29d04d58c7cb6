/*
 * Lists the members once, on initialization, as one flat list in which a string is a heading and a
 * ChatUserInfo is a player. The callbacks given to the scroll list test the type of a row to pick
 * its widget and template, so a new kind of row needs a change in both. The recipient window reads
 * TargetRecipient when the player confirms.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The other members of the alliance, grouped by rank from the leader down.</summary>
public sealed class UIAllianceChatRecipientPanel : UIWidget
{
    [Required]
    private UIScrollListView AllianceGroups;

    [Required]
    private Template _heading;

    /// <summary>
    /// Null when nothing is selected, and also for a heading, since the cast of a string fails.
    /// </summary>
    public ChatUserInfo? TargetRecipient => AllianceGroups.SelectedItem as ChatUserInfo;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        var rows = ListRows();
        AllianceGroups.Initialize(
            index => rows[index],
            index =>
                rows[index] is string
                    ? new OrvekScrollVHExtention<Label, string>(static (label, heading) => label.Text = heading)
                    : new OrvekScrollVHExtention<UIChatRecipientItemBase, ChatUserInfo>(static (row, member) => row.SetData(member)),
            index => rows[index] is string ? _heading : null
        );
        AllianceGroups.ResetItems(rows.Count);
    }

    // Returns one list with the headings, as texts, and the members. Members of rank 5 are listed twice: under their own rank and with the
    // officers of rank 4.
    private static List<object> ListRows()
    {
        List<object> rows = [];
        var alliance = AllianceManager.Instance.Info;
        var me = MyCharacterContextManager.Instance;
        for (var rank = EAllianceMemberRank.Rank6; rank >= EAllianceMemberRank.Rank1; rank--)
        {
            var members = alliance.GetMemberList(rank);
            // With A in rank 5 and B and C in rank 4, the rows are a heading with (1), A, a
            // heading with (3), B, C, A.
            if (rank == EAllianceMemberRank.Rank4)
                members = [.. members.Union(alliance.GetMemberList(EAllianceMemberRank.Rank5))];
            // Removes the player before the count is taken, so the heading counts only those
            // listed, and a rank that held nobody else gets no heading.
            members.RemoveAll(member => me.IsMyCharacter(member.characterId));
            if (members.Count == 0)
                continue;
            rows.Add($"{StringTable.GetAllianceRankString(rank.ToString())}  ({members.Count.ToThousandSeperated()})");
            // The members must be converted to ChatUserInfo, because both the row widget and
            // TargetRecipient expect that type.
            rows.AddRange(
                members.Select(member =>
                    new CharacterContextData(
                        member.characterImage,
                        member.name,
                        member.characterId,
                        me.ServerId,
                        member.civilType
                    ).ToChatUserInfo()
                )
            );
        }
        return rows;
    }
}
