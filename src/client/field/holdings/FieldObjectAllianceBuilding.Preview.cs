using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

// The building while the player looks for its place: it follows the finger, over the land that it would hold.
public sealed partial class FieldObjectAllianceBuilding
{
    /// <summary>The server's objects have ids from 1 on, and 0 means none.</summary>
    public const long PreviewId = -1;

    public bool IsTemporary => ObjectId == PreviewId;

    /// <summary>Why the preview cannot be built where it stands; 0 when it can.</summary>
    public EConstructUnavailableReason Reason { get; private set; }

    public Signal OnGrabbed { get; } = new();
    public Signal OnReleaseGrabbed { get; } = new();
    public Signal<Vector2> OnUpdatePosition { get; } = new();

    /// <summary>The preview's place has been judged: true when it can be built there.</summary>
    public Signal<bool> OnUpdateCollision { get; } = new();

    /// <summary>Judges the preview's place anew, and shows its land green or red.</summary>
    public void UpdateConstruction()
    {
        if (!IsTemporary || Node is not { } row)
            return;
        // The place is judged by the land as it really is.
        TerrainManager.Instance.ClearTemporaryTerritory();
        var placeReason = AllianceUtil.CanConstructionAllianceBuilding(row, AllianceId, Position, this);
        Reason = placeReason | AllianceUtil.GetConstructUnavailableReasonPrecalculated(row);
        var look = TerritoryResource.Instance;
        ShowLand(placeReason == 0 ? look.AvailableAreaColor : look.UnavailableAreaColor);
        OnUpdateCollision.Raise(Reason == 0);
    }

    /// <summary>Marks the whole square around the building, until `TerrainManager.ClearTemporaryTerritory`.</summary>
    public void ShowLand(Color color)
    {
        var terrain = TerrainManager.Instance;
        terrain.CreateTemporaryTerritory(
            AllianceUtil.CreateTempoaryTerritory(
                CenterIndex,
                TerritorySize,
                AllianceId,
                ObjectId,
                ETerritoryState.Activate,
                ConstructState,
                SymbolColor,
                Symbol.mainColorTId
            )
        );
        terrain.ShowArea(CenterIndex, TerritorySize, AllianceId, ObjectId, color, State, ConstructState);
    }

    /// <summary>The preview stays while the map is panned.</summary>
    public override bool NeedToSpawn() => IsTemporary ? FieldGame.Current.CanSpawn(FieldObjectDataType) : base.NeedToSpawn();

    public override bool IsGrabbableAtBeginTouch() => IsTemporary;

    public override bool IsGrabbableAtLongpressed() => !IsTemporary && base.IsGrabbableAtLongpressed();

    public override bool IsMovableAtGrabbed() => IsTemporary;

    public override void OnGrab()
    {
        if (IsTemporary)
            OnGrabbed.Raise();
        else
            base.OnGrab();
    }

    public override void OnReleaseGrab()
    {
        if (IsTemporary)
            OnReleaseGrabbed.Raise();
        else
            base.OnReleaseGrab();
    }

    public override void OnMove(Vector2 worldPosition, Vector2 deltaScreen)
    {
        if (!IsTemporary || !WorldUtil.IsInWorld(worldPosition) || worldPosition == Position)
            return;
        UpdatePosition(worldPosition);
        OnUpdatePosition.Raise(worldPosition);
        UpdateConstruction();
    }

    public override void OnCalledTo(Vector2 worldPosition) => OnMove(worldPosition, default);
}
