using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The camera's zoom levels, its limits on each field and the ways in which it goes to things.</summary>
public sealed partial class CameraSettingResource : AssetSingleton<CameraSettingResource>
{
    // By EFieldObjectType, from None on.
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

    /// <summary>The first band that holds a distance counts; the last one stands for all that are in none.</summary>
    public Map<ELevelOfDetail, LODSetting> LODSettingData { get; private set; } = [];

    /// <summary>On open ground players come no nearer than this level begins; nearer is only for cities.</summary>
    public ELevelOfDetail ClosestLODInField { get; private set; }

    /// <summary>A selected building this near to the screen's edge is brought inwards: 0.9 keeps a tenth free on each side.</summary>
    public float AutomoveBoundaryRatioXByBuildingSelection { get; private set; }
    public float AutomoveBoundaryRatioYByBuildingSelection { get; private set; }

    /// <summary>Seconds of the glides that the camera makes by itself.</summary>
    public float MoveDurationByBuildingSelection { get; private set; }

    public List<MoveSpeedByDistance> MoveSpeedByDistanceList { get; private set; } = [];
    public float MoveDurationDefault { get; private set; } = 0.2f;

    /// <summary>
    /// Troops and the city's people keep their size on the screen up to a level; at the base distance they are as large as drawn.
    /// </summary>
    public float TroopFixedSizeBaseDistance { get; private set; }
    public ELevelOfDetail TroopFixedSizeMaxLOD { get; private set; }
    public float VillageNpcFixedSizeBaseDistance { get; private set; }
    public ELevelOfDetail VillageNpcFixedSizeMaxLOD { get; private set; }

    public AutoSmoothMove AutoSmoothMoveSetting { get; private set; } = new();

    public KeyValuePair<ELevelOfDetail, LODSetting> FindLodSettingOrLast(float distance)
    {
        foreach (var entry in LODSettingData)
            if (distance >= entry.Value.MinDistanceFromViewPoint && distance < entry.Value.MaxDistanceFromViewPoint)
                return entry;
        return LODSettingData.Count > 0 ? LODSettingData.At(LODSettingData.Count - 1) : default;
    }

    /// <summary>From here on the map is a plan of the world.</summary>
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

    /// <summary>One zoom level: the distances from the lower (inside) to the upper (outside) end, and how the lens is set there.</summary>
    [Inline]
    public sealed class LODSetting
    {
        [Required]
        public int MinDistanceFromViewPoint;

        [Required]
        public int MaxDistanceFromViewPoint;

        /// <summary>What one notch of the wheel makes of the distance on the way in.</summary>
        public float ZoomFactor = 0.85f;

        public float NearClipPlane = 1;
        public float FarClipPlane = 100_000;

        /// <summary>Degrees at both ends of the band.</summary>
        public int MinFOV = 7;
        public int MaxFOV = 7;
    }

    /// <summary>How the camera begins on a kind of field, and how near and far it may go.</summary>
    [Inline]
    public sealed class FieldCameraInitData
    {
        /// <summary>The ground's height.</summary>
        public float OffsetZ;

        /// <summary>The ground looks the same from all distances.</summary>
        public bool SingleLOD;

        public bool HasFog;

        [Required]
        public float MinDistanceFromViewPoint;

        [Required]
        public float MaxDistanceFromViewPoint;

        /// <summary>Degrees about x, y and z.</summary>
        public Vector3 Rotation;

        /// <summary>Only for small fields, see `UseCustomMoveRange`: the ground that the camera keeps to, around where it starts.</summary>
        public Vector2 MoveRange;

        [Required]
        public float StartDistanceFromViewPoint;

        [Listed]
        public static bool UseCustomMoveRange(EClientFieldType type) =>
            type is EClientFieldType.Adventure or EClientFieldType.ForcedTutorialBattle;
    }

    /// <summary>How long a glide takes that is shorter than a distance.</summary>
    [Inline]
    public sealed class MoveSpeedByDistance
    {
        [Required]
        public int InBoundDistance;

        [Required]
        public float MoveDuration;
    }

    /// <summary>How the map slides on when a finger lets it go.</summary>
    [Inline]
    public sealed class AutoSmoothMove
    {
        public bool Use = true;
        public float Force = 1;

        /// <summary>A drag of this many seconds has no more swing.</summary>
        public float LimitTime = 0.3f;

        public float TimeWeight = 0.5f;
        public float MoveTime = 0.5f;
        public Ease Ease = Ease.OutQuad;
    }
}
