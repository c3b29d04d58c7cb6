using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// What the views of map objects need beyond the tables: their templates, colours, and how they come and go on each kind of field.
/// </summary>
public sealed class FieldObjectResource : AssetSingleton<FieldObjectResource>
{
    private Map<EClientFieldType, EffectSettings> _effectSettings = [];

    [Required]
    public AssetRef<Template> CityTemplate { get; private set; }

    [Required]
    public AssetRef<Template> GatherTemplate { get; private set; }

    /// <summary>For nests.</summary>
    [Required]
    public AssetRef<Template> PlaceTemplate { get; private set; }

    [Required]
    public AssetRef<Template> AllianceResourceTemplate { get; private set; }

    [Required]
    public AssetRef<Template> AllianceBuildingTemplate { get; private set; }

    [Required]
    public AssetRef<Template> OccupiedBuildingTemplate { get; private set; }

    [Required]
    public AssetRef<Template> PassTemplate { get; private set; }

    [Required]
    public AssetRef<Template> MemorialTemplate { get; private set; }

    [Required]
    public AssetRef<Template> CityPreviewTemplate { get; private set; }

    /// <summary>The line of a troop that comes from out of sight: its length, and how far before its goal it ends.</summary>
    public float PathSizeOutViewport { get; private set; } = 120;
    public float DestinationRadiusOutViewport { get; private set; } = 2;

    /// <summary>Milliseconds between two searches of the map.</summary>
    public int FieldSearchCoolTime { get; private set; } = 1000;

    /// <summary>From this level on the raid boss's health is not shown.</summary>
    public ELevelOfDetail RaidBossHpHideLOD { get; private set; } = ELevelOfDetail.LOD7;

    // Seconds of a teleport: until the city is gone, until the light comes at its new place, and until it is there.
    public float HideDelayOnDepartureSec { get; private set; } = 1;
    public float DepartureArrivalTimeGapSec { get; private set; } = 1;
    public float ShowDelayOnArrivalSec { get; private set; } = 1;

    // Seconds in which the city fades away, and in.
    public float DissolveHideSec { get; private set; } = 0.5f;
    public float DissolveShowSec { get; private set; } = 1;

    /// <summary>Farther out nothing on the map takes touches.</summary>
    public ELevelOfDetail FieldObjectInputInteractionMaxLod { get; private set; } = ELevelOfDetail.LOD8;

    /// <summary>How much larger than its ground a place is drawn, by the camera's distance.</summary>
    public Curve SizeByDistance { get; private set; } = Curve.Lines((0, 1));

    public EffectInfo? GetEffect(EFieldObjectType kind, FieldObjectCommon.EObjectSpawnReason reason) =>
        reason == FieldObjectCommon.EObjectSpawnReason.FieldSpawn ? Current?.SpawnEffect.Get(kind) : null;

    public EffectInfo? GetEffect(EFieldObjectType kind, FieldObjectCommon.EObjectDespawnReason reason) =>
        reason switch
        {
            FieldObjectCommon.EObjectDespawnReason.FieldDespawn => Current?.DespawnEffect.Get(kind),
            FieldObjectCommon.EObjectDespawnReason.Defeat => Current?.DefeatEffect.Get(kind),
            _ => null,
        };

    /// <summary>Milliseconds; null when the object is there at once.</summary>
    public int? GetFadeIn(EFieldObjectType kind, FieldObjectCommon.EObjectSpawnReason reason) =>
        reason switch
        {
            FieldObjectCommon.EObjectSpawnReason.FieldSpawn => Find(Current?.SpawnFadeIn, kind),
            FieldObjectCommon.EObjectSpawnReason.Unstayed => Find(Current?.TroopUnstayFadeIn, kind),
            _ => null,
        };

    public int? GetFadeOut(EFieldObjectType kind, FieldObjectCommon.EObjectDespawnReason reason) =>
        reason switch
        {
            FieldObjectCommon.EObjectDespawnReason.FieldDespawn => Find(Current?.DespawnFadeOut, kind),
            FieldObjectCommon.EObjectDespawnReason.Defeat => Find(Current?.DefeatFadeOut, kind),
            FieldObjectCommon.EObjectDespawnReason.Stayed => Find(Current?.TroopStayFadeOut, kind),
            _ => null,
        };

    private EffectSettings? Current => _effectSettings.Get(FieldManager.Instance.GetCurrFieldType());

    private static int? Find(Map<EFieldObjectType, int>? times, EFieldObjectType kind) =>
        times is not null && times.TryGetValue(kind, out var time) ? time : null;

    /// <summary>How things come and go on one kind of field. Times are milliseconds.</summary>
    [Inline]
    public sealed class EffectSettings
    {
        public Map<EFieldObjectType, EffectInfo> SpawnEffect = [],
            DespawnEffect = [],
            DefeatEffect = [];
        public Map<EFieldObjectType, int> SpawnFadeIn = [],
            TroopUnstayFadeIn = [],
            DespawnFadeOut = [],
            DefeatFadeOut = [],
            TroopStayFadeOut = [];
    }

    /// <summary>A template that is there for some seconds.</summary>
    [Inline]
    public sealed class EffectInfo
    {
        [Required]
        public AssetRef<Template> AddressPath;

        [Required]
        public float Duration;
    }
}
