using DataCenter;

namespace Verdanth;

/// <summary>The row of one place in an event's final ranking. The best places show a medal instead of their number.</summary>
public sealed class UIMailRankItemBase : UIBase
{
    private Label? RankerName,
        Point,
        Rank;
    private Picture? RankIcon;
    private Map<int, Sprite> RankIcons = [];

    public void SetData(RankItemParam ranker)
    {
        var medal = RankIcons.Get(ranker.Rank);
        RankIcon.SetSpriteSafe(medal);
        RankIcon.SetActiveSafe(medal is not null);
        Rank.SetTextSafe(medal is null ? ranker.Rank.ToThousandSeperated() : "");
        RankerName.SetTextSafe(MailUtil.GetMailUserAllianceFullName(ranker.AllianceInitial, ranker.Name));
        Point.SetTextSafe(MailTexts.Popup("RankInfo", ranker.Point.ToThousandSeperated()));
    }
}
