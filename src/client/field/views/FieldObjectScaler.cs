namespace Verdanth;

/// <summary>The settings for how large icons are at the far end of each zoom level.</summary>
public sealed class FieldObjectScalerResource : AssetSingleton<FieldObjectScalerResource>
{
    public List<ScaleGroupSetting> ScaleGroupLists { get; private set; } = [];

    [Inline]
    public sealed class ScaleGroupSetting
    {
        /// <summary>The icons to which these sizes apply, each given by its `TemplateIdentifier`.</summary>
        [Required]
        public List<int> TargetObjects = [];

        [Required]
        public Map<ELevelOfDetail, float> ScaleSettings = [];
    }
}

/// <summary>
/// Sets the size of icons for the camera's distance. While the camera crosses a zoom level, their size changes little by little from that
/// of the level before to that of this level.
/// </summary>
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

    /// <summary>Returns an icon's size; 1 for one without settings.</summary>
    public float GetScaleFactor(int templateIdentifier) => _precachedCurrentScale.GetValueOrDefault(templateIdentifier, 1);

    // Returns the size at a zoom level. A level without a size has that of the level before.
    private static float At(Map<ELevelOfDetail, float> sizes, ELevelOfDetail level)
    {
        for (var one = level; one >= ELevelOfDetail.LOD1; one--)
            if (sizes.TryGetValue(one, out var size))
                return size;
        return 1;
    }
}
