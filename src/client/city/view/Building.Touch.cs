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

    /// <summary>Selects it also when something waits over it, which a single touch would only fetch.</summary>
    public void CosmeticReverseSelector()
    {
        ReverseSelector();
        if (!IsSelected)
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
