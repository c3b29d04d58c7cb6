/*
 * Shows who is stationed at a place, how far its construction is, and the way to join. `Open`
 * fetches the station first; `UpdateProperty` then fills the rows and texts from it. Between such
 * updates `UpdateProgress` runs on a timer and renews only the holding status, the countdowns and
 * the credit. Changes of the map object arrive in `OnBuildingUpdated`, which either closes the
 * window or asks for new station data.
 */
using DataCenter;

namespace Verdanth;

/// <summary>
/// The troops that stay in a building of the alliance or in a place that it holds, and those on their way there. Of an ally's city, only
/// the player's own troops are listed. While the building is under construction, these troops build it.
/// </summary>
public sealed class UIFieldObjectStationPopup : UIStationPopupBase
{
    [Required]
    private UIFieldObjectThumbnail _thumbnail;

    [Required]
    private UIHoldingStatus _status;

    [Required]
    private Label _buildingNameText,
        _descriptionText,
        _constructionTimeText,
        _resetTimeText;

    [Required]
    private SceneObject _isConstructionObject;

    [Required]
    private UICountSlider _creditSlider;

    [Required]
    private UIORVEKButton _joinButton,
        _tooltipButton;

    /// <summary>
    /// Whether the building was under construction when the window was initialized. It tells a
    /// building that has just been finished from one that was complete all along.
    /// </summary>
    private bool _wasSite;

    /// <summary>Fetches the list of troops, closes the panel of the map object, and opens the window.</summary>
    public static async Task Open(FieldObjectStayableBase place)
    {
        var station = await UIManager.Instance.AskBeforeOpening(
            "UIFieldObjectStationPopup",
            () => Stations.Fetch(place, GameStarter.CancellationTokenOnGameExit)
        );
        if (station is null)
            return;
        // Comes after the null check, so that the panel stays open when the fetch fails.
        UIManager.Instance.CloseLayerPopup();
        _ = UIManager.Instance.OpenPopupAsync<UIFieldObjectStationPopup>(
            "UIFieldObjectStationPopup",
            popup => popup.SetData(place, station)
        );
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _joinButton.OnClick.Listen(_disposables, OnJoinClicked);
        _tooltipButton.OnClick.Listen(_disposables, OnTooltipClicked);
        // Runs twice a second for the countdowns and works on data already at hand, without asking
        // the server.
        Util.PeriodicCall(UpdateProgress, 0.5f).EndWith(_disposables);
        _wasSite = FieldObject is FieldObjectAllianceBuilding { IsUnderConstruction: true };
        (FieldObject as FieldObjectAllianceBuilding)?.OnUpdate.Listen(_disposables, OnBuildingUpdated);
        (FieldObject as FieldObjectOccupiedBuilding)?.OnUpdatedOccupiedBuilding.Listen(_disposables, OnBuildingUpdated);
    }

    protected override void UpdateProperty(FieldObjectStayableBase place, StationData station)
    {
        var isCity = place is FieldObjectCity;
        // Null unless the station is a building whose construction has begun and isn't complete.
        // Title, help text, construction part and the rows' work times all follow from this one
        // value.
        var site = station is AllianceBuildingStationData { constructState: not (EConstructState.None or EConstructState.Complete) } work
            ? work
            : null;
        // Counts the troops of all players, even those that the list of a city leaves out, because
        // the limit below is compared with the total at the place. Troops on the march count too.
        var used = Stations.CountSoldiers(station.stayTroops.Concat(station.followTroops));
        // Without this right the rows get null instead of a callback, which hides their button for
        // choosing the leader.
        var canAppoint = !isCity && place.IsAlly() && AllianceManager.Instance.May(EAllianceAuthority.AllianceStationLeaderChange);
        var troops = Stations.List(station, station.leaderObjectId, troop => !isCity || TroopManager.Instance.IsMyTroop(troop.objectId));
        ShowTroops(
            troops,
            used,
            row =>
            {
                row.ShowLeadership(!isCity && row.ObjectId == station.leaderObjectId, canAppoint ? OnLeaderChangeClicked : null);
                row.ShowWork(site);
            }
        );
        _titleText.SetTextSafe(
            StringTable.GetUIPopupTitleString(site is null ? "UIFieldObjectStationPopup" : "UIFieldObjectStationPopup_Construction")
        );
        _thumbnail.SetData(place);
        _buildingNameText.Text = Markup.Literal(place.GetName());
        _descriptionText.Owner.Active = site is null;
        _descriptionText.Text = StringTable.GetUIString($"{place.FieldObjectType}_StationHelp");
        _isConstructionObject.Active = site is not null;
        // With a limit of 1000, 600 soldiers staying and 300 marching leave the button visible; at
        // 1000 in total it disappears.
        _joinButton.Owner.Active = used < AllianceUtil.GetStationMaxTroopSize(place) && place.IsStayableStateOneTroopPerUser();
        // Shows the new data at once instead of at the next tick of the timer.
        UpdateProgress();
    }

    private void UpdateProgress()
    {
        _status.Owner.Active = FieldObject is FieldObjectAllianceBuilding;
        if (FieldObject is not FieldObjectAllianceBuilding building)
            return;
        var status = HoldingStatus.Of(building);
        // The construction state and data of the fetched station take precedence over the map
        // object's; everything else in the status stays that of the building.
        if (StationData is AllianceBuildingStationData work)
            status = status with { ConstructState = work.constructState, ConstructData = work.constructData };
        _status.Show(status);
        // Without a remaining time there is no countdown to show, and the credit is left alone as
        // well.
        if (status.RemainTime is not { } left)
            return;
        _constructionTimeText.Text = StringUtil.FormatUI("AllianceBuilding_TimeLeft", AllianceExtentions.ToCountDown(left));
        OnRefreshCredit();
    }

    private void OnRefreshCredit()
    {
        var limit = EAllianceSetting.AllianceBuilding_DailyLimitGetIndividualCredit.GetNodeValue();
        var earned = AllianceManager.Instance.GetDailyIndividualCredit(EIndividualCreditAchieveReason.Building);
        // The cap keeps the slider within its range: 1200 earned with a limit of 1000 shows as
        // 1000 of 1000.
        _creditSlider.UpdateCount(Math.Min(earned, limit), limit);
        // Counts down to the next midnight of `TimeUtil.Now`: at 22:30 it shows an hour and a
        // half.
        _resetTimeText.Text = StringUtil.FormatUI(
            "AllianceBuilding_CreditReset",
            AllianceExtentions.ToCountDown(TimeUtil.Now.Date.AddDays(1) - TimeUtil.Now)
        );
    }

    // Updates the list. Closes the window when the building is finished, or the place no longer belongs to the alliance.
    private void OnBuildingUpdated(FieldObjectStayableBase building)
    {
        // `&&` binds tighter than `||`: loss of the place closes the window in any case, the end
        // of construction only if `_wasSite` was set.
        if (!building.IsAlly() || _wasSite && building is FieldObjectAllianceBuilding { IsUnderConstruction: false })
            Close();
        else
            UpdateStationInfo();
    }

    private void OnJoinClicked()
    {
        if (FieldObject is not { } place)
            return;
        // Read before `Close`, like `place`, so that the next window doesn't depend on what this
        // one still holds after closing.
        var station = StationData;
        Close();
        UITroopProcessionLayerPopup.Open(place.GetWorldPosition(), place, ETargetType.Stay, station).Forget();
    }

    private void OnTooltipClicked()
    {
        // One name is the key for both texts. As a constant it can be used in the static lambda,
        // which may not capture locals.
        const string Credit = nameof(ECurrencyType.IndividualCredit);
        UITooltip.ShowTooltip<UITooltipTitleText>(
            "ToolTip_IndividualCreditInfo",
            _tooltipButton.Owner,
            static tooltip => tooltip.SetTitleText(StringTable.GetCurrencyNameString(Credit), StringTable.GetCurrencyDescString(Credit))
        );
    }

    /// <summary>
    /// The result of the reply isn't examined: the station is updated after a refusal, too, so the
    /// mark for the leader follows the station data and not the tap.
    /// </summary>
    private void OnLeaderChangeClicked(long troopId) =>
        _disposables.Run(async token =>
        {
            var request = new CS_STATION_LEADER_CHANGE { stationObjectId = FieldObject!.ObjectId, changeObjectId = troopId };
            await NetworkManager.Instance.Send<SC_STATION_LEADER_CHANGE>(request).WaitAsync(token);
            UpdateStationInfo();
        });
}
