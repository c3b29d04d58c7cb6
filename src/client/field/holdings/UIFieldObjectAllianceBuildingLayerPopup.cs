/*
 * Shows one alliance building and keeps the panel in step with it while it is open.
 * `HandleInitialize` ties the land highlight, the listeners and the timer to `_disposables`, so
 * they end together. Two paths refresh the panel: `UpdateProperty` sets the owner, buttons and
 * actions, while the lighter `UpdateProgress` sets only the status and remaining time. Both read
 * `Building` anew and return early if the target is not an alliance building.
 */
using DataCenter;

namespace Verdanth;

/// <summary>
/// The panel of a fort or a flag: its alliance, and how far it is built or damaged. While the panel is open, the building's territory is
/// highlighted on the map.
/// </summary>
public sealed class UIFieldObjectAllianceBuildingLayerPopup : UIFieldObjectBasePopup
{
    [Required]
    private FieldFact _holder,
        _burnsFor,
        _remainTime;

    [Required]
    private UIHoldingStatus _status;

    [Required]
    private UIORVEKButton _btnAllianceInfo,
        _btnDestroy,
        _btnDetail,
        _btnConstruction;

    private FieldObjectAllianceBuilding? Building => TargetFieldObject as FieldObjectAllianceBuilding;

    protected override string? InfoText => StringTable.GetAllianceBuildingDescString(Building?.Node?.Id ?? "");

    public override IFieldObject? GetTutorialFieldObject() => Building;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (Building is not { } building)
            return;
        building.ShowLand(building.SymbolColor);
        // Undoes `ShowLand` above. Without it the highlight would stay on the map after the panel
        // is gone.
        _disposables.OnEnd(static () => TerrainManager.Instance.ClearTemporaryTerritory());
        // A general update only requests the detail data. The fields are redrawn by the
        // `OnUpdateDetail` listener below.
        building.OnUpdate.Listen(_disposables, _ => building.SyncDetailData().Forget());
        building.OnUpdateDetail.Listen(_disposables, _ => UpdateProperty());
        building.OnUpdateHp.Listen(_disposables, _ => UpdateProgress());
        building.OnBattleChanged.Listen(_disposables, _ => UpdateProgress());
        this.CloseWith(building, _disposables);
        // The remaining time changes without any event from the building, so the status is also
        // recomputed periodically.
        Util.PeriodicCall(UpdateProgress, 1).EndWith(_disposables);
        OnClick(_btnAllianceInfo, () => AllianceManager.Instance.OpenOtherAllianceInfoPopup(building.AllianceId));
        OnClick(_btnDestroy, () => UIAllianceBuildingInfoPopup.Destroy(building).Forget());
        OnClick(_btnDetail, () => UIAllianceBuildingInfoPopup.Open(building).Forget());
        OnClick(_btnConstruction, () => PanelActions.OpenStation(building).Forget());
    }

    protected override void UpdateProperty()
    {
        base.UpdateProperty();
        if (Building is not { } building)
            return;
        var isOurs = building.IsAlly();
        var isSite = building.IsUnderConstruction;
        _holder.Show(
            building.IsExistsOwner
                ? AllianceOrNone(building.AllianceInitial, building.AllianceName)
                : StringUtil.FormatUI("AllianceDisbanded")
        );
        _btnAllianceInfo.Owner.Active = building.IsExistsOwner && !IsVisiting;
        _burnsFor.CountDown(building.BurningEnd);
        // A site of our own offers construction, and destruction if the player has the authority;
        // once built, it offers the details instead. Another alliance's building shows none of the
        // three.
        _btnConstruction.Owner.Active = isOurs && isSite;
        _btnDestroy.Owner.Active = isOurs && isSite && AllianceManager.Instance.May(EAllianceAuthority.AllianceBuildingDestory);
        _btnDetail.Owner.Active = isOurs && !isSite;
        if (isOurs)
            ShowActions(isSite ? EAction.None : EAction.Support);
        else
            ShowActions(EAction.Scout | EAction.Rally | EAction.Attack);
        UpdateProgress();
    }

    private void UpdateProgress()
    {
        if (Building is not { } building)
            return;
        // The status is computed afresh on each call, so hit points, battle and time left come
        // from the same moment. `RemainTime` may be null, and then no countdown text is passed on.
        var status = HoldingStatus.Of(building);
        _status.Show(status);
        _remainTime.Show(status.RemainTime is { } left ? AllianceExtentions.ToCountDown(left) : null);
    }
}
