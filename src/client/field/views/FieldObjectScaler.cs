using Engine;

namespace Verdanth;

/// <summary>How large icons are at the far end of each zoom level.</summary>
public sealed class FieldObjectScalerResource : AssetSingleton<FieldObjectScalerResource>
{
    public List<ScaleGroupSetting> ScaleGroupLists { get; private set; } = [];

    [Inline]
    public sealed class ScaleGroupSetting
    {
        /// <summary>The icons' own `TemplateIdentifier`.</summary>
        [Required]
        public List<int> TargetObjects = [];

        [Required]
        public Map<ELevelOfDetail, float> ScaleSettings = [];
    }
}

/// <summary>The size of icons at the camera's distance: along each zoom level it goes from that of the level before to its own.</summary>
public sealed class FieldObjectScaler
{
    private readonly Dictionary<int, float> _precachedCurrentScale = [];

    public void Update(ELevelOfDetail level, float distance)
    {
        if (!FieldObjectScalerResource.TryGetInstance(out var settings))
            return;
        var way = CameraManager.Instance.GetRatioByDistance(distance);
        foreach (var group in settings.ScaleGroupLists)
        {
            var before = level > ELevelOfDetail.LOD1 ? level - 1 : level;
            var (from, to) = (At(group.ScaleSettings, before), At(group.ScaleSettings, level));
            foreach (var target in group.TargetObjects)
                _precachedCurrentScale[target] = from + (to - from) * way;
        }
    }

    /// <summary>1 for icons that nobody scales.</summary>
    public float GetScaleFactor(int templateIdentifier) => _precachedCurrentScale.GetValueOrDefault(templateIdentifier, 1);

    // A level that is not told is as the one before.
    private static float At(Map<ELevelOfDetail, float> sizes, ELevelOfDetail level)
    {
        for (var one = level; one >= ELevelOfDetail.LOD1; one--)
            if (sizes.TryGetValue(one, out var size))
                return size;
        return 1;
    }
}
