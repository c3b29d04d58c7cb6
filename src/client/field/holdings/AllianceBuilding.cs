using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>A fort or a flag on the map, in its alliance's colour: a site while it is built, in flames while it burns, grey when its land is lost.</summary>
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

    /// <summary>The preview takes the finger before whatever lies under it.</summary>
    public override float GetPickPriority(Vector2 fieldPoint) =>
        AllianceBuildingObjectData is { IsTemporary: true } ? -1 : base.GetPickPriority(fieldPoint);

    private void Refresh(FieldObjectAllianceBuilding building)
    {
        ShowLook();
        View.Grey = building.State == ETerritoryState.Deactivate && !building.IsUnderConstruction;
        // The preview floats over whatever it is dragged across.
        View.SortingOrder = building.IsTemporary ? TemporaryCity.FloatingOrder : 0;
        var burns = building.BuildingState == EAllianceBuildingState.Burning;
        ShowIconFire(burns);
        if (burns == _fire is not null)
            return;
        _fire?.Stop();
        _fire = burns ? PlayLasting(FireEffect) : null;
    }
}
