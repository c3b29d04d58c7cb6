using System.Numerics;
using NetworkMessage;

namespace Verdanth;

/// <summary>What the camera can be sent to and can follow: map objects, buildings, places.</summary>
public interface ICameraFocusable
{
    CameraActionTargetType GetCameraActionTargetType() => CameraSettingResource.ObjectTypeToCameraActionTargetType(GetObjectType());
    long GetObjectId();
    Vector2 GetWorldPosition();

    /// <summary>Where it is drawn, which may be a little beside its place.</summary>
    Vector2 GetVisualPosition() => GetWorldPosition();

    /// <summary>Where the camera looks to show it.</summary>
    Vector2 GetViewPoint() => GetVisualPosition();

    EFieldObjectType GetObjectType() => EFieldObjectType.None;

    /// <summary>Nothing to look at closely: the camera only glides there.</summary>
    bool IsInvisible => false;
}

/// <summary>An object that is known only from a record of the server.</summary>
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
