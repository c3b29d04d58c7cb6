namespace Verdanth;

public enum StatResourceColorType
{
    Default,
    Positive,
    Negative,
    Deactive,
    Max,
}

/// <summary>The colours in which stat values are shown.</summary>
public sealed class StatResource : AssetSingleton<StatResource>
{
    private Map<StatResourceColorType, Color> _colors = [];

    [Listed]
    public Color GetColor(StatResourceColorType type) => _colors.Get(type, Color.White);

    /// <summary>Returns the colour as text for a colour tag; empty when the colour is not set.</summary>
    public string GetColorString(StatResourceColorType type) =>
        _colors.TryGetValue(type, out var color) ? StringUtil.GetColorString(color) : "";
}
