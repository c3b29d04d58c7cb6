/*
 * Shows a building's name and level while it is not being moved and the camera is at village
 * distance. The start and result of a move recheck the visibility, and a completed construction
 * refreshes the text.
 */
using DataCenter;
using Engine;

namespace Verdanth;

/// Over a building: what it is called, and its level.
public sealed class UIBuildingTitleFloating : UIFloatingTypeBase<VillageObject>
{
    [Required] private Label _txtzName = null!;
    [Required] private Label _txtzLevel = null!;

    protected override void BindActive(Lifetime until)
    {
        ConstructionManager.Instance.OnMoving.Subscribe(until, _ => UpdateActive());
        ConstructionManager.Instance.OnMovingResult.Subscribe(until, _ => UpdateActive());
    }

    protected override bool CheckActive() => Floatable is { State: not EBuildingState.Moving } && LODViewResource.IsVillageView(CameraManager.Instance.CurrentLod);

    protected override void BindProperty(Lifetime until) => ConstructionManager.Instance.OnCompleteConstruction.Subscribe(until, building =>
    {
        // The event comes for every completed building, so others are ignored.
        if (building == Floatable) UpdateProperty();
    });

    protected override void UpdateProperty()
    {
        if (Floatable is not { } one) return;
        _txtzName.Text = one.BuildingName;
        _txtzLevel.Owner.Active = one.HasLevel;
        // `Level` is read from `Building` only; other village objects get just the name.
        if (one is Building building) _txtzLevel.Text = StringUtil.SafeFormat(StringTable.GetUIString("LevelString"), building.Level);
    }
}
