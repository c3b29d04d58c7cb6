namespace Verdanth;

/// <summary>Settings of the warnings: their order, their times and their pictures.</summary>
public sealed class EarlyWarningResource : AssetSingleton<EarlyWarningResource>
{
    /// <summary>Which warnings the list shows if there are more than `_maxCount`: the oldest or the newest.</summary>
    public enum TakeType
    {
        First,
        Last,
    }

    /// <summary>Seconds until the next category is shown.</summary>
    public float CategoryRotateTime = 4;

    /// <summary>The categories, the most urgent first.</summary>
    public List<EEarlyWarningCategory> DefaultPriority = [];

    // For how many seconds the screen's edge glows for each category. A category that is not in here glows until it is muted.
    private Map<EEarlyWarningCategory, float> _effectDuration = [];
    private Map<EEarlyWarningCategory, Sprite> _categoryIcon = [];
    private Map<EEarlyWarningEffectType, Template> _effectTemplates = [];

    // The most rows in the list of warnings; 0 for no limit.
    private int _maxCount;
    private TakeType _takeType;

    public bool TryGetEffectDuration(EEarlyWarningCategory category, out float duration) =>
        _effectDuration.TryGetValue(category, out duration);

    public Sprite? GetCategoryIcon(EEarlyWarningCategory category) => _categoryIcon.Get(category);

    public Template? GetEffectTemplate(EEarlyWarningEffectType type) => _effectTemplates.Get(type);

    /// <summary>Returns the warnings that the list shows, in its order.</summary>
    public List<EarlyWarningData> TakeShown(IEnumerable<EarlyWarningData> all)
    {
        if (_maxCount == 0)
            return [.. all];
        return [.. (_takeType == TakeType.Last ? all.Reverse() : all).Take(_maxCount)];
    }
}
