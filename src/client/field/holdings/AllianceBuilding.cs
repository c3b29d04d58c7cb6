using System.Numerics;

namespace Verdanth;

/// <summary>
/// Draws a fort or a flag on the map, in its alliance's colour. It is drawn as a building site until it is built, with flames while it
/// burns, and in grey when its territory is no longer active.
/// </summary>
public sealed class AllianceBuilding : PlaceView
{
    private const string FireEffect = "HoldingFire";

    private EffectManager.EffectItem? _fire;

    public FieldObjectAllianceBuilding? AllianceBuildingObjectData => FieldObjectData as FieldObjectAllianceBuilding;

    public override void Initialize(FieldObjectCommon data, FieldObjectCommon.EObjectSpawnReason reason)
    {
        base.Initialize(data, reason);
        _fire = null;
        if (AllianceBuildingObjectData is not { } building)
            return;
        building.OnUpdate.Listen(Use, Refresh);
        building.OnUpdateDetail.Listen(Use, Refresh);
        building.OnUpdatePosition.Listen(Use, place => UpdatePosition(new Vector3(place, 0)));
        Refresh(building);
    }

    /// <summary>If the preview of a new building lies over another object, a touch goes to the preview.</summary>
    public override float GetPickPriority(Vector2 fieldPoint) =>
        AllianceBuildingObjectData is { IsTemporary: true } ? -1 : base.GetPickPriority(fieldPoint);

    private void Refresh(FieldObjectAllianceBuilding building)
    {
        ShowLook();
        View.Grey = building.State == ETerritoryState.Deactivate && !building.IsUnderConstruction;
        // The preview of a new building is drawn above everything that it is dragged across.
        View.SortingOrder = building.IsTemporary ? TemporaryCity.FloatingOrder : 0;
        var burns = building.BuildingState == EAllianceBuildingState.Burning;
        ShowIconFire(burns);
        if (burns == _fire is not null)
            return;
        _fire?.Stop();
        _fire = burns ? PlayLasting(FireEffect) : null;
    }
}
