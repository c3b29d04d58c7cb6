using Engine;

namespace Verdanth;

// Selected, dragged and let go.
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
    /// Selects it for a player who is led here. What waits over it is fetched, a hand of the alliance is left alone, and whatever else is being
    /// placed is given up.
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
        // The wall offers its buttons wherever it is touched, and is at home at its gate.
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
