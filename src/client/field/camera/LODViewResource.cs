using Engine;

namespace Verdanth;

/// What the zoom levels mean: the only place that says which of them show the city, the map, its icons or the plan of the world.
public sealed class LODViewResource : AssetSingleton<LODViewResource>
{
    public enum ELODRangeType
    {
        Village,
        Field,
        /// Map objects are icons.
        FieldMinimalize,
        FilterView,
        /// Near enough for effects and single figures.
        VillageToField,
    }

    /// Both ends are inside.
    [Inline]
    public sealed class LODRangeData
    {
        [Required] private ELevelOfDetail _minLOD;
        [Required] private ELevelOfDetail _maxLOD;

        public bool Contains(ELevelOfDetail level) => level >= _minLOD && level <= _maxLOD;
    }

    private Map<ELODRangeType, LODRangeData> _lodRangeMap = [];

    /// The first level beyond the city: its wall takes no touches from here on.
    public ELevelOfDetail EventLOD { get; private set; } = ELevelOfDetail.LOD4;

    /// Town walls are gone from here on.
    public ELevelOfDetail WallDeleteLOD { get; private set; } = ELevelOfDetail.LOD6;

    /// Troops can be drawn out of a city from here on.
    public ELevelOfDetail CanMarchLOD { get; private set; } = ELevelOfDetail.LOD5;

    public static bool IsWithinLODRange(ELODRangeType range, ELevelOfDetail level) => Instance?._lodRangeMap.Get(range)?.Contains(level) ?? false;

    public static bool IsVillageView(ELevelOfDetail level) => IsWithinLODRange(ELODRangeType.Village, level);
    public static bool IsFieldView(ELevelOfDetail level) => IsWithinLODRange(ELODRangeType.Field, level);
    public static bool IsFieldMinimalizeView(ELevelOfDetail level) => IsWithinLODRange(ELODRangeType.FieldMinimalize, level);
    public static bool IsFilterView(ELevelOfDetail level) => IsWithinLODRange(ELODRangeType.FilterView, level);
    public static bool IsEventState(ELevelOfDetail level) => Instance?.EventLOD == level;
}
