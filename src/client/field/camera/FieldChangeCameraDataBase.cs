using System.Numerics;

namespace Verdanth;

/// <summary>The kinds of field that can be entered.</summary>
public enum EClientFieldType : short
{
    Kingdom,
    SvS,
    Adventure,
    ForcedTutorialBattle,
    Count,
}

/// <summary>What the camera has to know about a field. `CameraManager.ChangeField` gets it when the field is entered.</summary>
public class FieldChangeCameraDataBase(EClientFieldType fieldType, bool isExistMyCity, bool useMapSync)
{
    [Listed]
    public EClientFieldType FieldType { get; } = fieldType;

    /// <summary>Whether the player's city stands in this field.</summary>
    public bool IsExistMyCity { get; } = isExistMyCity;

    /// <summary>Whether the server is asked what stands around the view point.</summary>
    public bool UseMapSync { get; } = useMapSync;

    /// <summary>The camera's settings for this kind of field. When they are null, the camera keeps its view and its limits.</summary>
    public CameraSettingResource.FieldCameraInitData? InitData { get; } =
        CameraSettingResource.Instance.TryGetFieldCameraInitData(fieldType, out var data) ? data : null;

    /// <summary>The point at which the camera looks first, at the height of the field's ground.</summary>
    public Vector3 OffsetPosition => new(0, 0, InitData?.OffsetZ ?? 0);

    public bool HasFogInField => InitData?.HasFog ?? false;
}
