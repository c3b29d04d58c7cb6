/*
 * Asks the server for the leaders of the alliance's member rankings and lists one entry for each
 * ranking. `Open` gets the reply first and opens the window only on success, handing the leaders
 * to `SetData`. A tap on an entry opens the full ranking in `UIRankingDetailPopup`.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The list of all rankings of the alliance's members, each with the name of its best member.</summary>
public sealed class UIAllianceRankingPopup : UIPopupBase
{
    // In the order of `EAllianceMemberRankingType`.
    private List<UIRankingPopupItem> _rankingItems = [];

    public static async Task Open()
    {
        var reply = await UIManager.Instance.AskBeforeOpening(
            "UIAllianceRankingPopup",
            static () => NetworkManager.Instance.Send<SC_ALLIANCE_MEMBER_RANKING_POPUP_OPEN>(new CS_ALLIANCE_MEMBER_RANKING_POPUP_OPEN())
        );
        if (reply?.result == EResultCS.Success)
            _ = UIManager.Instance.OpenPopupAsync<UIAllianceRankingPopup>(
                "UIAllianceRankingPopup",
                popup => popup.SetData(reply.topMemberRankers)
            );
    }

    public void SetData(List<AllianceMemberRankData> topRankers)
    {
        foreach (var (index, item) in _rankingItems.Index())
        {
            // An item's position is its ranking type, so reordering the list would put leaders
            // under the wrong titles.
            var type = (EAllianceMemberRankingType)index;
            // A ranking without a leader shows "-" as the name and an empty value.
            var leader = topRankers.Find(one => one.type == type)?.rankerData;
            item.SetData(
                StringTable.GetAllianceRankingNameString(type.ToString()),
                Markup.Literal(leader?.name ?? "-"),
                leader?.value.ToThousandSeperated() ?? "",
                () => UIRankingDetailPopup.Open(type).Forget()
            );
        }
    }
}
