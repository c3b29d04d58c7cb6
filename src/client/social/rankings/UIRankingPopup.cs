/*
 * Shows who leads each ranking of the kingdom. `Open` asks the server first and builds the window
 * only on a successful reply, whose list of leaders goes to `SetData`. That method walks the rows
 * by position, finds the leader for each and gives the row a tap action that opens the details of
 * its ranking.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The list of all rankings of the kingdom, each with the player or alliance in first place.</summary>
public sealed class UIRankingPopup : UIPopupBase
{
    // In the order of `ERankingBasicType`.
    private List<UIRankingPopupItem> _rankingItems = [];

    public static async Task Open()
    {
        var reply = await UIManager.Instance.AskBeforeOpening(
            "UIRankingPopup",
            static () => NetworkManager.Instance.Send<SC_RANKING_POPUP_OPEN>(new CS_RANKING_POPUP_OPEN())
        );
        if (reply?.result == EResultCS.Success)
            _ = UIManager.Instance.OpenPopupAsync<UIRankingPopup>("UIRankingPopup", popup => popup.SetData(reply.topRankers));
    }

    public void SetData(List<TopRankerData> topRankers)
    {
        foreach (var (index, item) in _rankingItems.Index())
        {
            // The row's index is cast to the type, so the row at index 2 shows the type whose
            // value is 2.
            var type = (ERankingBasicType)index;
            // A type that the reply doesn't list gives null, which ends in the last arm below: "-"
            // in both texts.
            var leader = topRankers.Find(one => one.type == type)?.rankerData;
            var (main, sub) = leader switch
            {
                AllianceRankData alliance => (
                    ProfileUtil.AllianceText(alliance.name, alliance.allianceInitial),
                    Markup.Literal(alliance.leaderName)
                ),
                CharacterRankData player => (
                    Markup.Literal(player.name),
                    ProfileUtil.AllianceText(player.allianceName, player.allianceInitial)
                ),
                _ => ("-", "-"),
            };
            item.SetData(StringTable.GetRankingNameString(type.ToString()), main, sub, () => UIRankingDetailPopup.Open(type).Forget());
        }
    }
}
