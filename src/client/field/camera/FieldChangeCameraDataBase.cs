using System.Numerics;

namespace Verdanth;

/// The kinds of field that can be entered.
public enum EClientFieldType : short { Kingdom, SvS, Adventure, ForcedTutorialBattle, Count }

/// What the camera has to know about a field. `CameraManager.ChangeField` takes it when the field is entered.
public class FieldChangeCameraDataBase(EClientFieldType fieldType, bool isExistMyCity, bool useMapSync)
{
    public EClientFieldType FieldType { get; } = fieldType;

    /// The player's city stands in this field.
    public bool IsExistMyCity { get; } = isExistMyCity;

    /// The server tells what stands around the view point.
    public bool UseMapSync { get; } = useMapSync;

    /// Null when the camera's settings do not know the field: it then stays as it is.
    public CameraSettingResource.FieldCameraInitData? InitData { get; } =
        CameraSettingResource.Instance?.TryGetFieldCameraInitData(fieldType, out var data) == true ? data : null;

    /// The first view point, at the height of the ground.
    public Vector3 OffsetPosition => new(0, 0, InitData?.OffsetZ ?? 0);

    public bool HasFogInField => InitData?.HasFog ?? false;
}
