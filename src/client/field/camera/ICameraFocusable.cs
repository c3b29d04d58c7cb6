using System.Numerics;

namespace Verdanth;

/// <summary>Something that the camera can move to and follow: a map object, a building or a position.</summary>
public interface ICameraFocusable
{
    CameraActionTargetType GetCameraActionTargetType() => CameraSettingResource.ObjectTypeToCameraActionTargetType(GetObjectType());
    long GetObjectId();
    Vector2 GetWorldPosition();

    /// <summary>Returns where the object is drawn, which may be a little beside its own position.</summary>
    Vector2 GetVisualPosition() => GetWorldPosition();

    /// <summary>Returns the point at which the camera looks to show the object.</summary>
    Vector2 GetViewPoint() => GetVisualPosition();

    EFieldObjectType GetObjectType() => EFieldObjectType.None;

    /// <summary>Whether the camera only glides to the object and doesn't zoom in, since it has nothing to show from near.</summary>
    bool IsInvisible => false;
}

/// <summary>A target known only from the server's lists, which may have no object on the map yet.</summary>
public sealed record CameraShortcutByServerData(
    CameraActionTargetType ActionTargetType,
    long ObjectId,
    Vector2 WorldPosition,
    EFieldObjectType ObjectType
) : ICameraFocusable
{
    public CameraActionTargetType GetCameraActionTargetType() => ActionTargetType;

    public long GetObjectId() => ObjectId;

    public Vector2 GetWorldPosition() => WorldPosition;

    public EFieldObjectType GetObjectType() => ObjectType;

    public static ICameraFocusable Create(AllianceObjectData data) =>
        new CameraShortcutByServerData(CameraActionTargetType.AllianceBuilding, data.objectId, data.position, data.type);

    public static ICameraFocusable Create(OccupiedObjectData data) =>
        new CameraShortcutByServerData(
            data.type switch
            {
                EFieldObjectType.LokiSanctuary => CameraActionTargetType.LokiSanctuary,
                EFieldObjectType.Pass => CameraActionTargetType.Pass,
                EFieldObjectType.Crack => CameraActionTargetType.Crack,
                _ => CameraActionTargetType.MyVillageBuilding,
            },
            data.objectId,
            data.position,
            data.type
        );
}
