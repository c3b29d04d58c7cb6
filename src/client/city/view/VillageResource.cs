using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>How cities look: their templates, and what becomes of a city as the camera goes away from it.</summary>
public sealed class VillageResource : AssetSingleton<VillageResource>
{
    private const int DefaultTempleTemplateId = 101;

    /// <summary>Along the event level a building goes from the first size to that of its age.</summary>
    public float MinDistanceScale { get; private set; } = 1;
    private Map<EAge, float> _maxDistanceScales = [];
    private Map<ECivilizationType, Homeland> _homelands = [];

    public AssetRef<Template> VillageTemplate { get; private set; }

    public int TempleTemplateId { get; private set; } = DefaultTempleTemplateId;

    /// <summary>How large the fire on a wall is at the level where the wall goes.</summary>
    public float MaxFireEffectSize { get; private set; } = 10;

    /// <summary>A selected building beats between white and this.</summary>
    public Color SelectColor { get; private set; } = Color.White;

    /// <summary>A temple that troops stand over.</summary>
    public float TransparentAlpha { get; private set; } = 0.45f;

    public Homeland HomelandOf(ECivilizationType civilization) => _homelands.Get(civilization) ?? new Homeland();

    public static int TempleId => Instance.TempleTemplateId;

    private static CameraSettingResource.LODSetting? LodData(ELevelOfDetail? level) =>
        level is { } one ? CameraSettingResource.Instance.LODSettingData.Get(one) : null;

    public CameraSettingResource.LODSetting? EventLodData => LodData(LODViewResource.Instance.EventLOD);
    public CameraSettingResource.LODSetting? WallDeleteLodData => LodData(LODViewResource.Instance.WallDeleteLOD);

    /// <summary>0 where the event level begins, 1 where it ends, and beyond on both sides.</summary>
    public float GetBuildingDistanceZoomFactor(float distanceFromViewPoint) =>
        EventLodData is { } band
            ? MathUtil.SafeDivide(
                distanceFromViewPoint - band.MinDistanceFromViewPoint,
                band.MaxDistanceFromViewPoint - band.MinDistanceFromViewPoint,
                0
            )
            : 0;

    public float GetBuindingDistanceScale(float distanceFromViewPoint, EAge age) =>
        MinDistanceScale
        + (GetMaxDistanceScale(age) - MinDistanceScale) * Math.Clamp(GetBuildingDistanceZoomFactor(distanceFromViewPoint), 0, 1);

    public float GetMaxDistanceScale(EAge age) =>
        _maxDistanceScales.Get(age) is > 0 and var scale ? scale : _maxDistanceScales.Values.FirstOrDefault();

    public float GetWallFireEffectScale(float distanceFromViewPoint)
    {
        if (EventLodData is not { } from || WallDeleteLodData is not { } to)
            return 1;
        var way = MathUtil.SafeDivide(
            distanceFromViewPoint - from.MinDistanceFromViewPoint,
            to.MaxDistanceFromViewPoint - from.MinDistanceFromViewPoint,
            0
        );
        return 1 + (MaxFireEffectSize - 1) * Math.Clamp(way, 0, 1);
    }
}

/// <summary>Colours and times of the buildings' looks.</summary>
public sealed class BuildingResource : AssetSingleton<BuildingResource>
{
    private Map<ERelationship, Color> _relationshipColor = [];
    private Map<ECivilizationType, Color> _plazaTrims = [];

    /// <summary>The mark over a building that can be upgraded.</summary>
    public AssetRef<Template> UpgradableEffect { get; private set; }

    /// <summary>In a town with many buildings, where a player knows the mark.</summary>
    public AssetRef<Template> QuietUpgradableEffect { get; private set; }

    /// <summary>Seconds: between two buildings that take on a new age, before the new age is shown, and for how long.</summary>
    public float BuildingRisingFxDelay { get; private set; } = 0.15f;
    public float UnLockNextAgeStart { get; private set; } = 0.5f;
    public float UnLockNextAgeDuration { get; private set; } = 2;

    public Color GetBuildingRelationshipColor(ERelationship relationship) => _relationshipColor.Get(relationship, new Color(1, 0, 1));

    /// <summary>The stones between the pavement's rings, before the temple.</summary>
    public Color GetPlazaTrim(ECivilizationType civilization) => _plazaTrims.Get(civilization, Color.White);
}
