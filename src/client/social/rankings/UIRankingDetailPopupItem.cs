namespace Verdanth;

/// <summary>One row of a ranking. A tap opens the profile of the player or the alliance.</summary>
public sealed class UIRankingDetailPopupItem : UIWidget
{
    private SceneObject? _userObj;
    private SceneObject? _allianceObj;

    // The marks for the first, second and third place, and for any other.
    private List<SceneObject> _rankObjs = [];

    // The marks for a risen or fallen rank, in the order of `ERankingUpDownType`.
    private List<SceneObject> _rankUpDownObjs = [];
    private Label? _mainStringText;
    private Label? _rankText;
    private Label? _pointText;
    private UIORVEKButton? _onBtn;
    private UIUserThumbnailWidget? _userThumbnail;
    private RankData? _rankData;
    private bool _isAllianceRankingType;

    /// <summary>Shows a row. When the player's own rank is beyond the list's length, only that length is shown, such as "100+".</summary>
    public void SetData(bool isAllianceType, int maxRankingListCount, RankData rankData, bool isMyRanking)
    {
        _rankData = rankData;
        _isAllianceRankingType = isAllianceType;
        _allianceObj.SetActiveSafe(isAllianceType);
        _userObj.SetActiveSafe(!isAllianceType);
        _userThumbnail.OrNull()?.UpdateProfileImage((rankData as CharacterRankData)?.characterImage ?? 0);
        var isNoAlliance = isAllianceType && string.IsNullOrEmpty(rankData.allianceInitial);
        _mainStringText.SetTextSafe(isNoAlliance ? "-" : Markup.Literal(AllianceUtil.GetFullName(rankData.allianceInitial, rankData.name)));
        _pointText.SetTextSafe(rankData.value.ToThousandSeperated());
        _rankText.SetTextSafe(
            rankData.rank switch
            {
                0 => "-",
                var rank when isMyRanking && rank > maxRankingListCount => $"{maxRankingListCount}+",
                var rank => rank.ToString(),
            }
        );
        ShowOnly(_rankObjs, rankData.rank is >= 1 and <= 3 ? rankData.rank - 1 : 3);
        ShowOnly(_rankUpDownObjs, (int)rankData.upDownType);
    }

    protected override void CheckBindings()
    {
        base.CheckBindings();
        _userThumbnail?.Interactable = false;
        _onBtn?.OnClick.Listen(Life, OnClicked);
    }

    private static void ShowOnly(List<SceneObject> marks, int shown)
    {
        for (var i = 0; i < marks.Count; i++)
            marks[i].Active = i == shown;
    }

    private void OnClicked()
    {
        if (_rankData is AllianceRankData alliance)
            AllianceManager.Instance.OpenOtherAllianceInfoPopup(MyCharacterContextManager.Instance.ServerId, alliance.allianceId);
        else if (_rankData is not null && !_isAllianceRankingType)
            ScreenShortcuts.OpenProfilePopup(_rankData.id).Forget();
    }
}
