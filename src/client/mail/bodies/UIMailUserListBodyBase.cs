/*
 * Serves several kinds of mail with one layout, a heading above a list of players. Each handler in
 * `SetupProperties` listens for its own schema in the same summary property and reduces it to a
 * heading id and users for `Show`. A derived body can call `Show` and `User` for data that it
 * binds itself.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The body of a mail about what players have done, such as an attack on a building, with a list of these players.</summary>
public class UIMailUserListBodyBase : UIMailBodyBase
{
    [Required]
    private UIBaseItemList MailUserList;
    private Label? SubTitle;

    protected override void SetupProperties()
    {
        base.SetupProperties();
        // An attack can have many attackers, so this handler passes a whole list; the others pass
        // one player.
        Bind<AllianceBuildingAttackedSchema>(
            EMailCommonPropertyID.SummaryData,
            attack =>
                Show(
                    "AllianceMail_AllianceBuildingAttacked_User",
                    [.. attack.allianceBuildingAttackers.Select(static one => User(one.characterId, one.characterName, one.characterImage))]
                )
        );
        Bind<AllianceBuildingDemolishSchema>(
            EMailCommonPropertyID.SummaryData,
            order =>
                Show(
                    "AllianceMail_AllianceBuildingDemolish_User",
                    User(order.requestUserId, order.requestUserName, order.requestCharacterImage)
                )
        );
        Bind<AllianceLeaderChangedSchema>(
            EMailCommonPropertyID.SummaryData,
            change => Show("Mail_NewLeader", User(change.newLeaderId, change.newLeaderName, change.newLeaderCharacterImage))
        );
        Bind<ReconWarningMailSchema>(
            EMailCommonPropertyID.SummaryData,
            spy => Show("Mail_ScoutOwner", User(spy.characterId, spy.characterName, spy.characterImage))
        );
        // Of these schemas, this one alone supplies the alliance initial; for the others it stays
        // empty.
        Bind<KingdomTitleRemoveSchema>(
            EMailCommonPropertyID.SummaryData,
            order => Show("Mail_TitleRemover", User(order.characterId, order.characterName, order.characterImage, order.allianceInitial))
        );
    }

    /// <summary>
    /// The row uses more than the looks of this record: an id of 0 hides the profile button, and
    /// the name is used to look up the player's city.
    /// </summary>
    protected static MailUserInfo User(long characterId, string name, byte image, string initial = "") =>
        new()
        {
            characterId = characterId,
            name = name,
            characterImage = image,
            allianceInitial = initial,
        };

    /// <summary>
    /// Sets heading and rows together so that they match. With no users the heading still appears,
    /// above an empty list.
    /// </summary>
    protected void Show([RowOf("StringUI")] string headingId, params MailUserInfo[] users)
    {
        SubTitle.SetTextSafe(StringTable.GetUIString(headingId));
        MailUserList.MakeAnew<MailUserInfo, UIMailUserListItemBase>(users, static (user, row) => row.SetData(user));
    }
}
