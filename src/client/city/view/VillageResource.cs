namespace Verdanth;

/// <summary>Settings for how cities look, and how they change as the camera moves away from them.</summary>
public sealed class VillageResource : AssetSingleton<VillageResource>
{
    private const int DefaultTempleTemplateId = 101;

    /// <summary>
    /// Scale of buildings at the near end of the zoom level `EventLOD`. Towards its far end, they grow to the scale of their city's age.
    /// </summary>
    public float MinDistanceScale { get; private set; } = 1;
    private Map<EAge, float> _maxDistanceScales = [];
    private Map<ECivilizationType, Homeland> _homelands = [];

    public AssetRef<Template> VillageTemplate { get; private set; }

    public int TempleTemplateId { get; private set; } = DefaultTempleTemplateId;

    /// <summary>Largest scale of the fires on a city's wall, which grow from scale 1 as the camera moves away.</summary>
    public float MaxFireEffectSize { get; private set; } = 10;

    /// <summary>The outline of a selected building pulses between yellow and this colour.</summary>
    public Color SelectColor { get; private set; } = Color.White;

    /// <summary>Opacity of a city on the map while an army stands on the city's ground or marches across it.</summary>
    public float TransparentAlpha { get; private set; } = 0.45f;

    public Homeland HomelandOf(ECivilizationType civilization) => _homelands.Get(civilization) ?? new Homeland();

    public static int TempleId => Instance.TempleTemplateId;

    private static CameraSettingResource.LODSetting? LodData(ELevelOfDetail? level) =>
        level is { } one ? CameraSettingResource.Instance.LODSettingData.Get(one) : null;

    public CameraSettingResource.LODSetting? EventLodData => LodData(LODViewResource.Instance.EventLOD);
    public CameraSettingResource.LODSetting? WallDeleteLodData => LodData(LODViewResource.Instance.WallDeleteLOD);

    /// <summary>
    /// Returns how far the camera is through the zoom level `EventLOD`: 0 at its near end and 1 at its far end, and less or more outside of
    /// it.
    /// </summary>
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

/// <summary>Settings for the buildings' colours, marks and effects.</summary>
public sealed class BuildingResource : AssetSingleton<BuildingResource>
{
    private Map<ERelationship, Color> _relationshipColor = [];
    private Map<ECivilizationType, Color> _plazaTrims = [];

    /// <summary>The moving mark over a temple that can be upgraded.</summary>
    public AssetRef<Template> UpgradableEffect { get; private set; }

    /// <summary>The motionless mark over an upgradable building other than the temple.</summary>
    public AssetRef<Template> QuietUpgradableEffect { get; private set; }

    /// <summary>Seconds from one building to the next when all take on the look of a new age.</summary>
    public float BuildingRisingFxDelay { get; private set; } = 0.15f;

    /// <summary>Seconds from the last building's change to its new look to the announcement of the new age.</summary>
    public float UnLockNextAgeStart { get; private set; } = 0.5f;

    /// <summary>Seconds for which the new age is announced.</summary>
    public float UnLockNextAgeDuration { get; private set; } = 2;

    public Color GetBuildingRelationshipColor(ERelationship relationship) => _relationshipColor.Get(relationship, new Color(1, 0, 1));

    /// <summary>Returns the colour of the stones between the rings of paving on the square before the temple.</summary>
    public Color GetPlazaTrim(ECivilizationType civilization) => _plazaTrims.Get(civilization, Color.White);
}
