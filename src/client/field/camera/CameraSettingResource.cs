using System.Diagnostics.CodeAnalysis;
using System.Numerics;

namespace Verdanth;

/// <summary>Settings of the camera: its zoom levels, its limits on each field, and the moves that bring it to objects.</summary>
public sealed partial class CameraSettingResource : AssetSingleton<CameraSettingResource>
{
    // The camera's kind of target for each `EFieldObjectType`, beginning with `None` (-1).
    private static readonly CameraActionTargetType[] TargetTypes =
    [
        CameraActionTargetType.MyVillageBuilding,
        CameraActionTargetType.City,
        CameraActionTargetType.UserTroop,
        CameraActionTargetType.AllianceBuilding,
        CameraActionTargetType.RallyTroop,
        CameraActionTargetType.Crack,
        CameraActionTargetType.NPC,
        CameraActionTargetType.GatherObject,
        CameraActionTargetType.MonsterNest,
        CameraActionTargetType.Pass,
        CameraActionTargetType.Scout,
        CameraActionTargetType.Memorial,
        CameraActionTargetType.MyVillage,
        CameraActionTargetType.LokiSanctuary,
        CameraActionTargetType.AssistCarriage,
        CameraActionTargetType.NPC,
        CameraActionTargetType.RaidBoss,
    ];

    private Map<EClientFieldType, FieldCameraInitData> _fieldCameraInitDataMap = [];

    /// <summary>The distances and lens settings of each zoom level, from near to far.</summary>
    public Map<ELevelOfDetail, LODSetting> LODSettingData { get; private set; } = [];

    /// <summary>The nearest zoom level over open ground; only cities may be seen from nearer.</summary>
    public ELevelOfDetail ClosestLODInField { get; private set; }

    /// <summary>
    /// If a selected building is too near to the left or right edge of the screen, the view moves to it. At 0.9, that is within a tenth of
    /// the screen's width from the edge.
    /// </summary>
    public float AutomoveBoundaryRatioXByBuildingSelection { get; private set; }

    /// <summary>
    /// If a selected building is too near to the upper or lower edge of the screen, the view moves to it. At 0.9, that is within a tenth of
    /// the screen's height from the edge.
    /// </summary>
    public float AutomoveBoundaryRatioYByBuildingSelection { get; private set; }

    /// <summary>Seconds that the camera takes to glide to a selected building or a nearby target.</summary>
    public float MoveDurationByBuildingSelection { get; private set; }

    /// <summary>
    /// How many seconds the camera takes at least to glide to a target, by the target's distance. `CameraManager.FlyTo` takes longer if the
    /// view changes much on the way.
    /// </summary>
    public List<MoveSpeedByDistance> MoveSpeedByDistanceList { get; private set; } = [];

    /// <summary>The least seconds for a target farther away than every distance in `MoveSpeedByDistanceList`.</summary>
    public float MoveDurationDefault { get; private set; } = 0.2f;

    /// <summary>
    /// The camera's distance at which `Troop.ScreenFactor` is 1. At other distances, up to the far end of `TroopFixedSizeMaxLOD`, this
    /// factor keeps things the same size on the screen. Troops also grow on the screen when the camera comes near, see `Troop.ZoomFactor`.
    /// </summary>
    public float TroopFixedSizeBaseDistance { get; private set; }
    public ELevelOfDetail TroopFixedSizeMaxLOD { get; private set; }

    /// <summary>
    /// The camera's distance from which on the city's people are scaled to keep their size on the screen, up to
    /// `VillageNpcFixedSizeMaxLOD`.
    /// </summary>
    public float VillageNpcFixedSizeBaseDistance { get; private set; }
    public ELevelOfDetail VillageNpcFixedSizeMaxLOD { get; private set; }

    public AutoSmoothMove AutoSmoothMoveSetting { get; private set; } = new();

    /// <summary>Returns the zoom level that a distance of the camera belongs to, or the last level when it belongs to none.</summary>
    public KeyValuePair<ELevelOfDetail, LODSetting> FindLodSettingOrLast(float distance)
    {
        foreach (var entry in LODSettingData)
            if (distance >= entry.Value.MinDistanceFromViewPoint && distance < entry.Value.MaxDistanceFromViewPoint)
                return entry;
        return LODSettingData.Count > 0 ? LODSettingData.At(LODSettingData.Count - 1) : default;
    }

    /// <summary>The camera's distance from which on the map is shown at the farthest zoom.</summary>
    public float PlanDistance =>
        LODSettingData
            .Where(static entry => LODViewResource.IsFilterView(entry.Key))
            .Min(static entry => entry.Value.MinDistanceFromViewPoint);

    public float GetMaxDistanceFromViewPoint() =>
        LODSettingData.Count > 0 ? LODSettingData[LODSettingData.Keys.Max()].MaxDistanceFromViewPoint : 0;

    public bool TryGetFieldCameraInitData(EClientFieldType fieldType, [NotNullWhen(true)] out FieldCameraInitData? data) =>
        _fieldCameraInitDataMap.TryGetValue(fieldType, out data);

    public static CameraActionTargetType ObjectTypeToCameraActionTargetType(EFieldObjectType type)
    {
        var index = (int)type + 1;
        return (uint)index < (uint)TargetTypes.Length ? TargetTypes[index] : CameraActionTargetType.MyVillage;
    }

    public static CameraActionTargetType CameraFocusableToCameraActionTargetType(ICameraFocusable? target) =>
        target?.GetCameraActionTargetType() ?? CameraActionTargetType.MyVillage;

    /// <summary>One zoom level: the camera's distances at its near and its far end, and how the lens is set there.</summary>
    [Inline]
    public sealed class LODSetting
    {
        [Required]
        public int MinDistanceFromViewPoint;

        [Required]
        public int MaxDistanceFromViewPoint;

        /// <summary>The factor by which one notch of the wheel changes the distance when zooming in.</summary>
        public float ZoomFactor = 0.85f;

        public float NearClipPlane = 1;
        public float FarClipPlane = 100_000;

        /// <summary>The lens's angle in degrees at the near end of the zoom level.</summary>
        public int MinFOV = 7;

        /// <summary>The lens's angle in degrees at the far end of the zoom level.</summary>
        public int MaxFOV = 7;
    }

    /// <summary>The camera's first view and its limits on a kind of field.</summary>
    [Inline]
    public sealed class FieldCameraInitData
    {
        /// <summary>The height of the ground.</summary>
        public float OffsetZ;

        /// <summary>Whether the ground looks the same from all distances.</summary>
        public bool SingleLOD;

        public bool HasFog;

        [Required]
        public float MinDistanceFromViewPoint;

        [Required]
        public float MaxDistanceFromViewPoint;

        /// <summary>The camera's angles about x, y and z, in degrees.</summary>
        public Vector3 Rotation;

        /// <summary>
        /// The size of the ground around the starting point on which the view point stays. Only for small fields, see `UseCustomMoveRange`.
        /// </summary>
        public Vector2 MoveRange;

        [Required]
        public float StartDistanceFromViewPoint;

        [Listed]
        public static bool UseCustomMoveRange(EClientFieldType type) =>
            type is EClientFieldType.Adventure or EClientFieldType.ForcedTutorialBattle;
    }

    /// <summary>The seconds that the camera takes at least to glide to a target less than `InBoundDistance` map units away.</summary>
    [Inline]
    public sealed class MoveSpeedByDistance
    {
        [Required]
        public int InBoundDistance;

        [Required]
        public float MoveDuration;
    }

    /// <summary>How the map slides on when the finger lets it go.</summary>
    [Inline]
    public sealed class AutoSmoothMove
    {
        public bool Use = true;
        public float Force = 1;

        /// <summary>Seconds: the longer a drag has taken, the less the map slides on, and after this time not at all.</summary>
        public float LimitTime = 0.3f;

        public float TimeWeight = 0.5f;
        public float MoveTime = 0.5f;
        public Ease Ease = Ease.OutQuad;
    }
}
