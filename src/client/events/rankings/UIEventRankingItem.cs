namespace Verdanth;

/// <summary>A player or an alliance on an event's scoreboard.</summary>
public sealed class UIEventRankingItem : UIWidget
{
    private const int HighestShownRank = 999;

    private UIRankMarker? _rankMarker;
    private Label? _txtzMainInfo;
    private Label? _txtmPoint;
    private SceneObject? _upRank;
    private SceneObject? _downRank;
    private UIUserThumbnailWidget? _userThumbnail;
    private SceneObject? _allianceMark;

    /// <summary>
    /// Shows the player's own row. Its arrow compares the rank with the one that was last shown, so each change is seen only once.
    /// </summary>
    public void SetMine(int scheduleTId, RankerData? mine)
    {
        var trend = ERankingUpDownType.None;
        if (mine is { id: not 0, rank: > 0 })
            RankingContextManager.Instance.FetchAndCommitLatestEventMyRank(scheduleTId, mine.rank, out trend);
        SetData(mine, isMyRanking: true, trend);
    }

    /// <summary>
    /// Shows a player or an alliance. Without data, or with the id 0, shows the local player without points. With `isMyRanking`, a rank
    /// beyond 999 reads "999+".
    /// </summary>
    public void SetData(RankerData? rankData, bool isMyRanking, ERankingUpDownType upDownType = ERankingUpDownType.None)
    {
        var record = rankData is { id: not 0 } ? rankData : null;
        var rank = record?.rank ?? 0;
        _rankMarker?.Show(rank, RankText(rank, isMyRanking));
        _txtzMainInfo.SetTextSafe(Markup.Literal(NameOf(record)));
        _txtmPoint.SetTextSafe((record?.value ?? 0).ToThousandSeperated());
        _upRank.SetActiveSafe(upDownType == ERankingUpDownType.Up);
        _downRank.SetActiveSafe(upDownType == ERankingUpDownType.Down);
        _allianceMark.SetActiveSafe(rankData is AllianceRankerData);
        _userThumbnail.SetActiveSafe(rankData is not AllianceRankerData);
        var ownImage = MyCharacterContextManager.Instance.MyCharacterContextData?.ProfileImageIndex ?? 0;
        _userThumbnail.OrNull()?.UpdateProfileImage((record as CharacterRankerData)?.profileIndex ?? ownImage);
    }

    private static string RankText(int rank, bool isMine)
    {
        if (rank < 1)
            return "-";
        return isMine && rank > HighestShownRank ? $"{HighestShownRank}+" : $"{rank}";
    }

    private static string NameOf(RankerData? record)
    {
        var me = MyCharacterContextManager.Instance;
        return record switch
        {
            CharacterRankerData player => StringUtil.GetAllianceInitialAndName(player.name, player.allianceInitial),
            AllianceRankerData alliance => StringUtil.GetAllianceInitialAndName(alliance.name, alliance.initial),
            _ => StringUtil.GetAllianceInitialAndName(me.MyCharacterContextData?.Name ?? "-", me.MyCityData?.AllianceInitial),
        };
    }
}
