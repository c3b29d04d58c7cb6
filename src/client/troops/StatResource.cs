using Engine;

namespace Verdanth;

public enum StatResourceColorType { Default, Positive, Negative, Deactive, Max }

/// The colours in which stat values are shown.
public sealed class StatResource : AssetSingleton<StatResource>
{
    private Map<StatResourceColorType, Color> _colors = [];

    public Color GetColor(StatResourceColorType type) => _colors.Get(type, Color.White);

    /// For a colour tag; empty when there is no such colour.
    public string GetColorString(StatResourceColorType type) => _colors.TryGetValue(type, out var color) ? StringUtil.GetColorString(color) : "";
}
