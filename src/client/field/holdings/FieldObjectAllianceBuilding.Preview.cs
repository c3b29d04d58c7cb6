using System.Numerics;

namespace Verdanth;

// The preview of a new building. The player drags it to a position, and it shows the territory that the building would have there.
public sealed partial class FieldObjectAllianceBuilding
{
    /// <summary>The preview's object id. It is negative, so that no object of the server has the same id.</summary>
    public const long PreviewId = -1;

    public bool IsTemporary => ObjectId == PreviewId;

    /// <summary>Why the building cannot be built where the preview is; 0 when it can.</summary>
    public EConstructUnavailableReason Reason { get; private set; }

    public Signal OnGrabbed { get; } = new();
    public Signal OnReleaseGrabbed { get; } = new();
    public Signal<Vector2> OnUpdatePosition { get; } = new();

    /// <summary>Raised when the preview's position has been checked: true when the building can be built there.</summary>
    public Signal<bool> OnUpdateCollision { get; } = new();

    /// <summary>
    /// Checks whether the building can be built at the preview's position. The preview's territory and ring are shown in green if the
    /// position is allowed, even if something else, such as the price, forbids the building. Otherwise they are shown in red.
    /// </summary>
    public void UpdateConstruction()
    {
        if (!IsTemporary || Node is not { } row)
            return;
        // The check compares the position with the territories of existing buildings, so the preview's own territory is removed first.
        TerrainManager.Instance.ClearTemporaryTerritory();
        var placeReason = AllianceUtil.CanConstructionAllianceBuilding(row, AllianceId, Position, this);
        Reason = placeReason | AllianceUtil.GetConstructUnavailableReasonPrecalculated(row);
        var look = TerritoryResource.Instance;
        var color = placeReason == 0 ? look.AvailableAreaColor : look.UnavailableAreaColor;
        ShowLand(color);
        FieldObjectManager.Instance.GetFieldObject(ViewId)?.FieldObjectCollision.SetCollisionColor(color.WithAlpha(1));
        OnUpdateCollision.Raise(Reason == 0);
    }

    /// <summary>Shows the building's whole territory in this colour, until `TerrainManager.ClearTemporaryTerritory` is called.</summary>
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

    /// <summary>
    /// Whether the component that draws the building should exist now. For the preview of a new building, it exists even outside the
    /// screen.
    /// </summary>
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
