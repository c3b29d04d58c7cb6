namespace Verdanth;

/// <summary>
/// Settings for the objects on the map, such as their templates, and how they appear and disappear on each kind of field.
/// </summary>
public sealed class FieldObjectResource : AssetSingleton<FieldObjectResource>
{
    private Map<EClientFieldType, EffectSettings> _effectSettings = [];

    [Required]
    public AssetRef<Template> CityTemplate { get; private set; }

    [Required]
    public AssetRef<Template> GatherTemplate { get; private set; }

    /// <summary>The template of nests.</summary>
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

    /// <summary>Length of the line that shows where a troop comes from while the camera doesn't see the troop, in map units.</summary>
    public float PathSizeOutViewport { get; private set; } = 120;

    /// <summary>The line for a troop that the camera doesn't see ends this far before the troop's goal, in map units.</summary>
    public float DestinationRadiusOutViewport { get; private set; } = 2;

    /// <summary>The least time between two searches of the map by the player, in milliseconds.</summary>
    public int FieldSearchCoolTime { get; private set; } = 1000;

    /// <summary>From this zoom level on, the raid boss's health is hidden.</summary>
    public ELevelOfDetail RaidBossHpHideLOD { get; private set; } = ELevelOfDetail.LOD7;

    // Seconds from the start of a teleport until the city has disappeared.
    public float HideDelayOnDepartureSec { get; private set; } = 1;

    // Seconds from the disappearance of a teleporting city until light appears at the city's new position.
    public float DepartureArrivalTimeGapSec { get; private set; } = 1;

    // Seconds from the appearance of light at a teleporting city's new position until the city appears there.
    public float ShowDelayOnArrivalSec { get; private set; } = 1;

    // Seconds in which the teleporting city fades away.
    public float DissolveHideSec { get; private set; } = 0.5f;

    // Seconds in which the teleporting city fades in.
    public float DissolveShowSec { get; private set; } = 1;

    /// <summary>The farthest zoom level at which objects on the map take taps.</summary>
    public ELevelOfDetail FieldObjectInputInteractionMaxLod { get; private set; } = ELevelOfDetail.LOD8;

    /// <summary>
    /// How many times as wide as its ground a city, a gather point or another place is drawn. The number depends on the camera's distance.
    /// </summary>
    public Curve SizeByDistance { get; private set; } = Curve.Lines((0, 1));

    /// <summary>
    /// The colours of memorials' icons by the memorial's state, also on the map at the farthest zoom. A state without a colour has the one
    /// of objects without an owner.
    /// </summary>
    public Map<EMemorialState, Color> MemorialColors { get; private set; } = [];

    public EffectInfo? GetEffect(EFieldObjectType kind, FieldObjectCommon.EObjectSpawnReason reason) =>
        reason == FieldObjectCommon.EObjectSpawnReason.FieldSpawn ? Current?.SpawnEffect.Get(kind) : null;

    public EffectInfo? GetEffect(EFieldObjectType kind, FieldObjectCommon.EObjectDespawnReason reason) =>
        reason switch
        {
            FieldObjectCommon.EObjectDespawnReason.FieldDespawn => Current?.DespawnEffect.Get(kind),
            FieldObjectCommon.EObjectDespawnReason.Defeat => Current?.DefeatEffect.Get(kind),
            _ => null,
        };

    /// <summary>Returns the milliseconds in which an object fades in; null if it appears at once.</summary>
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

    /// <summary>How objects come and go on one kind of field. Times are milliseconds.</summary>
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

    /// <summary>A template that is shown for `Duration` seconds.</summary>
    [Inline]
    public sealed class EffectInfo
    {
        [Required]
        public AssetRef<Template> AddressPath;

        [Required]
        public float Duration;
    }
}
