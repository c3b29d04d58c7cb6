namespace Verdanth;

/// <summary>
/// The details of a rally, with its members. Its leader can choose here which kinds of soldiers are asked for. The window closes when the
/// rally is over.
/// </summary>
public sealed class UIRallyInfoPopup : UIPopupBase
{
    [Required]
    private UIRallyMemberListWidget _rallyMemberListWidget;

    [Required]
    private UIScrollListView _members;

    [Required]
    private SceneObject _wanted,
        _standByStateObject,
        _emptyObject;

    // Toggles with which the leader chooses the kinds of soldiers that the rally asks for.
    private Map<ERallyUnitRecommendFlag, Toggle> _categoryToggles = [];

    // For each kind of soldier, the mark that the leader asks for it. Shown to all other members, who cannot change the choice.
    private Map<ERallyUnitRecommendFlag, SceneObject> _categoryMarks = [];

    // The ids of the troops whose soldiers are shown.
    private readonly HashSet<long> _unfolded = [];
    private RallyInfoData? _rally;

    // The kinds of soldiers that the leader has chosen in this window; null before the first change. They are sent when the window closes.
    private ERallyUnitRecommendFlag? _recommendFlag;

    public static void Open(RallyInfoData rally) =>
        UIManager.Instance.OpenPopupAsync<UIRallyInfoPopup>("UIRallyInfoPopup", popup => popup._rally = rally);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (_rally is not { } rally)
            return;
        _rallyMemberListWidget.UpdateContext(rally);
        rally.OnUpdated.Listen(_disposables, () => UpdateContext(rally));
        rally.OnTroopUpdated.Listen(_disposables, () => UpdateTroop(rally));
        foreach (var (kind, toggle) in _categoryToggles)
            toggle.Changed.Listen(_disposables, isOn => OnRecommandUnitCategoryChanged(rally, kind, isOn));
        UpdateContext(rally);
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        if (!IsExiting && _rally is { IsLeader: true, IsDisposed: false } && _recommendFlag is { } wanted)
            RallyManager.Instance.RequestRallyChangeUnitRecommandFlag(_rally, wanted).Forget();
        _rally = null;
        _recommendFlag = null;
        _unfolded.Clear();
    }

    private void UpdateContext(RallyInfoData rally)
    {
        if (rally.IsDisposed)
        {
            Close();
            return;
        }
        _standByStateObject.Active = rally is { IsAllyRally: true, State: ERallyStateType.StandBy };
        var wanted = _recommendFlag ?? rally.UnitRecommendFlag;
        _wanted.Active = rally.IsAllyRally;
        _rallyMemberListWidget.ShowWanted(wanted);
        foreach (var (kind, toggle) in _categoryToggles)
        {
            toggle.SetQuietly(wanted.HasFlag(kind));
            toggle.Owner.Active = rally.IsLeader;
        }
        foreach (var (kind, mark) in _categoryMarks)
            mark.Active = !rally.IsLeader && wanted.HasFlag(kind);
        UpdateTroop(rally);
    }

    private void UpdateTroop(RallyInfoData rally)
    {
        var station = rally.StationData;
        List<StationTroopData> members =
        [
            .. station.stayTroops.OrderBy(one => one.objectId != station.leaderObjectId).ThenBy(static one => one.stayStartTime),
            .. station.followTroops,
        ];
        _members.Show<UIRallyAllyMemberListItem, StationTroopData>(
            members,
            (row, member) => row.SetData(rally, member, _unfolded),
            keepPlace: true
        );
        _emptyObject.Active = members.Count == 0;
    }

    private void OnRecommandUnitCategoryChanged(RallyInfoData rally, ERallyUnitRecommendFlag kind, bool isOn)
    {
        var wanted = _recommendFlag ?? rally.UnitRecommendFlag;
        _recommendFlag = isOn ? wanted | kind : wanted & ~kind;
        _rallyMemberListWidget.ShowWanted(_recommendFlag.Value);
        UIToastManager.Instance.ShowToast("SuccessRecommendUnitChange");
    }
}
