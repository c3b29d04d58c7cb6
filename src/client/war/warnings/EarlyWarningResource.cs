using Engine;

namespace Verdanth;

/// <summary>How warnings take turns, how long they glow, and what they look like.</summary>
public sealed class EarlyWarningResource : AssetSingleton<EarlyWarningResource>
{
    /// <summary>Which warnings a limited list shows: the oldest, or the newest.</summary>
    public enum TakeType
    {
        First,
        Last,
    }

    /// <summary>Seconds until the next category has its turn.</summary>
    public float CategoryRotateTime = 4;

    /// <summary>The most urgent first.</summary>
    public List<EEarlyWarningCategory> DefaultPriority = [];

    /// <summary>In seconds; a category without one glows until it is muted.</summary>
    private Map<EEarlyWarningCategory, float> _effectDuration = [];
    private Map<EEarlyWarningCategory, Sprite> _categoryIcon = [];
    private Map<EEarlyWarningEffectType, Template> _effectTemplates = [];

    /// <summary>Rows of the list at most; 0 for all.</summary>
    private int _maxCount;
    private TakeType _takeType;

    public bool TryGetEffectDuration(EEarlyWarningCategory category, out float duration) =>
        _effectDuration.TryGetValue(category, out duration);

    public Sprite? GetCategoryIcon(EEarlyWarningCategory category) => _categoryIcon.Get(category);

    public Template? GetEffectTemplate(EEarlyWarningEffectType type) => _effectTemplates.Get(type);

    /// <summary>Those that the list shows, in its order.</summary>
    public List<EarlyWarningData> TakeShown(IEnumerable<EarlyWarningData> all)
    {
        if (_maxCount == 0)
            return [.. all];
        return [.. (_takeType == TakeType.Last ? all.Reverse() : all).Take(_maxCount)];
    }
}
