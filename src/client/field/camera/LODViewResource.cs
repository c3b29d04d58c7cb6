namespace Verdanth;

/// <summary>Says which zoom levels show the city, the map with its objects, the map with icons, or the map at the farthest zoom.</summary>
public sealed class LODViewResource : AssetSingleton<LODViewResource>
{
    public enum ELODRangeType
    {
        Village,

        /// <summary>The zoom levels at which the plants around a city are drawn at the same scale as the city.</summary>
        Countryside,
        Field,

        /// <summary>The map with icons in place of its objects.</summary>
        FieldMinimalize,
        FilterView,

        /// <summary>All zoom levels at which effects and individual people are drawn.</summary>
        VillageToField,
    }

    /// <summary>The zoom levels from one to another, with both included.</summary>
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

    /// <summary>
    /// The nearest zoom level outside the city view. Within this level the city's picture changes to the one that the map shows. At this
    /// level and all farther ones the city's wall takes no touches.
    /// </summary>
    public ELevelOfDetail EventLOD { get; private set; } = ELevelOfDetail.LOD4;

    /// <summary>
    /// The fires on a city's wall grow as the camera moves away. At the farthest distance of this zoom level they have their full size.
    /// </summary>
    public ELevelOfDetail WallDeleteLOD { get; private set; } = ELevelOfDetail.LOD6;

    /// <summary>The nearest zoom level at which the player can drag troops out of a city.</summary>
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
