namespace Verdanth;

// How a building reacts to touches: it is selected, dragged and released.
public sealed partial class Building
{
    public override void ReverseSelector()
    {
        if (IsInvisible && VillageManager.Instance.MyVillage.OrNull()?.Castle?.PartOf(BuildingType) is { } part)
            FieldObjectTouchManager.Instance.SelectVillageBuilding(part);
        else
            base.ReverseSelector();
    }

    /// <summary>
    /// Selects the building when the game leads the player to it, collects what it has ready, and cancels the placing of anything else.
    /// </summary>
    public void CosmeticReverseSelector()
    {
        if (!IsTemporaryBuilding && ConstructionManager.Instance is { Tiler: { } tiler } construction)
        {
            construction.OnBuildCancelBtnClicked();
            BuildingBalloonManager.Instance.TakeWaiting(ObjectId);
            FieldObjectTouchManager.Instance.UnSelectVillageBuilding();
            tiler.UnselectBuilding();
            tiler.OnSelect(this, force: true);
        }
        ReverseSelector();
    }

    public override void Select()
    {
        base.Select();
        UpdateBuildingUpradableEffect();
    }

    public override void Unselect()
    {
        if (IsTemporaryBuilding)
            return;
        base.Unselect();
        // The wall's building is invisible: what one sees of the wall is drawn by the city. A tap on the wall moves the building there, so
        // that its buttons appear at the finger. Unselected, it returns to the gate.
        if (IsInvisible)
            SetWorldPosition(ConfirmedPosition);
        RefreshBuildingState();
    }

    public override void Moving()
    {
        base.Moving();
        RefreshBuildingState();
    }

    public override void MoveEndResult(bool moved)
    {
        base.MoveEndResult(moved);
        RefreshBuildingState();
    }
}
