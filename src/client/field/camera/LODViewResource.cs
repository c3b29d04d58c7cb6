using Engine;

namespace Verdanth;

/// <summary>
/// What the zoom levels mean: the only place that says which of them show the city, the map, its icons or the plan of the world.
/// </summary>
public sealed class LODViewResource : AssetSingleton<LODViewResource>
{
    public enum ELODRangeType
    {
        Village,

        /// <summary>So near that the land around a city has plants of the city's own size.</summary>
        Countryside,
        Field,

        /// <summary>Map objects are icons.</summary>
        FieldMinimalize,
        FilterView,

        /// <summary>Near enough for effects and single figures.</summary>
        VillageToField,
    }

    /// <summary>Both ends are inside.</summary>
    [Inline]
    public sealed class LODRangeData
    {
        [Required]
        private ELevelOfDetail _minLOD;

        [Required]
        private ELevelOfDetail _maxLOD;

        public bool Contains(ELevelOfDetail level) => level >= _minLOD && level <= _maxLOD;
    }

    private Map<ELODRangeType, LODRangeData> _lodRangeMap = [];

    /// <summary>The first level beyond the city: its wall takes no touches from here on.</summary>
    public ELevelOfDetail EventLOD { get; private set; } = ELevelOfDetail.LOD4;

    /// <summary>Town walls are gone from here on.</summary>
    public ELevelOfDetail WallDeleteLOD { get; private set; } = ELevelOfDetail.LOD6;

    /// <summary>Troops can be drawn out of a city from here on.</summary>
    public ELevelOfDetail CanMarchLOD { get; private set; } = ELevelOfDetail.LOD5;

    public static bool IsWithinLODRange(ELODRangeType range, ELevelOfDetail level) =>
        Instance._lodRangeMap.Get(range)?.Contains(level) ?? false;

    public static bool IsVillageView(ELevelOfDetail level) => IsWithinLODRange(ELODRangeType.Village, level);

    public static bool IsCountrysideView(ELevelOfDetail level) => IsWithinLODRange(ELODRangeType.Countryside, level);

    public static bool IsFieldView(ELevelOfDetail level) => IsWithinLODRange(ELODRangeType.Field, level);

    public static bool IsFieldMinimalizeView(ELevelOfDetail level) => IsWithinLODRange(ELODRangeType.FieldMinimalize, level);

    public static bool IsFilterView(ELevelOfDetail level) => IsWithinLODRange(ELODRangeType.FilterView, level);

    [Listed]
    public static bool IsEventState(ELevelOfDetail level) => Instance.EventLOD == level;
}
