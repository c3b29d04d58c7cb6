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
        RefreshBuildingState();
    }

    public override void Moving()
    {
        base.Moving();
        if (_site.IsAlive())
            _site.Active = false;
        RefreshBuildingState();
    }

    public override void MoveEndResult(bool moved)
    {
        base.MoveEndResult(moved);
        if (_site.IsAlive())
            _site.Active = true;
        RefreshBuildingState();
    }
}
