namespace Verdanth;

/// <summary>
/// Base of the windows that list the troops at a place. They fetch the list anew when a troop sets out for that place, arrives or leaves.
/// </summary>
public abstract class UIStationPopupBase : UIPopupBase
{
    // After a change the list is fetched with this delay, so that changes at the same time cause only one request.
    private const float FetchDelaySeconds = 0.3f;

    [Required]
    private UIBaseItemList _memberItemList;

    [Required]
    private UICountSlider _soldierCountSlider;

    [Required]
    private SceneObject _goEmptyNotice;

    private bool _isFetchDue;

    public FieldObjectStayableBase? FieldObject { get; private set; }
    public StationData? StationData { get; private set; }

    public void SetData(FieldObjectStayableBase fieldObject, StationData stationData) =>
        (FieldObject, StationData) = (fieldObject, stationData);

    public void UpdateStationInfo()
    {
        if (_isFetchDue || IsClosingOrClosed || FieldObject is not { } place)
            return;
        _isFetchDue = true;
        _disposables.Run(async token =>
        {
            await Wait.RealSeconds(FetchDelaySeconds, token);
            _isFetchDue = false;
            if (await Stations.Fetch(place, token) is not { } station)
                return;
            StationData = station;
            UpdateProperty(place, station);
        });
    }

    protected abstract void UpdateProperty(FieldObjectStayableBase place, StationData station);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _isFetchDue = false;
        if (FieldObject is not { } place || StationData is not { } station)
            return;
        this.CloseWith(place, _disposables);
        place.OnChangedTroopsComeToMe.Listen(_disposables, _ => UpdateStationInfo());
        TroopManager.Instance.OnTroopStayChanged.AddListener(OnTroopStayChanged).AddTo(_listenerHandleContainer);
        TroopManager.Instance.OnTroopStateChanged.AddListener((troop, _) => OnTroopMoved(troop)).AddTo(_listenerHandleContainer);
        TroopManager.Instance.OnTroopSpawned.AddListener(OnTroopMoved).AddTo(_listenerHandleContainer);
        UpdateProperty(place, station);
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        (FieldObject, StationData) = (null, null);
    }

    /// <summary>
    /// Fills the list of troops, and the bar with the number of soldiers. `setUp` is called for each row, to add what only this window
    /// shows.
    /// </summary>
    protected void ShowTroops(List<(StationTroopData Troop, bool IsMarching)> troops, long used, Action<UIAllianceMemberListItem> setUp)
    {
        _soldierCountSlider.UpdateCount(used, AllianceUtil.GetStationMaxTroopSize(FieldObject!));
        _goEmptyNotice.Active = troops.Count == 0;
        _memberItemList.AddOrUpdateItems<UIAllianceMemberListItem>(
            troops.Count,
            (index, row) =>
            {
                row.SetData(troops[index].Troop, troops[index].IsMarching);
                setUp(row);
            }
        );
    }

    private void OnTroopStayChanged(FieldObjectTroop troop, long previous, long current)
    {
        if (previous == FieldObject?.ObjectId || current == FieldObject?.ObjectId)
            UpdateStationInfo();
    }

    private void OnTroopMoved(FieldObjectTroop troop)
    {
        var wasComing = StationData?.followTroops.Any(one => one.objectId == troop.ObjectId) == true;
        if (wasComing || troop.MoveTargetObjectId == FieldObject?.ObjectId)
            UpdateStationInfo();
    }
}
