using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// Which part of a map is desert and which is forest: things look different in each.
public sealed class FieldThemeResource : AssetSingleton<FieldThemeResource>
{
    private List<FieldThemeData> FieldThemeDataList = [];
    private FieldThemeData? _current;

    /// A map that nobody has painted keeps the themes of the one before.
    public void InitThemeResource()
    {
        var map = MyCharacterContextManager.Instance.ServerInfo.MapIndex;
        if (FieldThemeDataList.Find(data => data.MapIndex == map) is { } data) _current = data;
    }

    /// Forest where nothing else is known.
    public ThemeType GetThemeTypeToPosition(Vector2 position)
    {
        if (_current is not { Mask.Count: > 0 and var size } data) return ThemeType.Forest;
        var (x, y) = ((int)MathF.Floor(position.X / WorldUtil.WorldSize * size), (int)MathF.Floor(position.Y / WorldUtil.WorldSize * size));
        // The mask is written as the map is seen: its first row is the uppermost.
        if (x < 0 || y < 0 || y >= size || data.Mask[size - 1 - y] is not { } row || x >= row.Length) return ThemeType.Forest;
        return data.Themes.Get(row[x].ToString(), ThemeType.Forest);
    }

    /// As many rows as each has letters.
    [Inline]
    public sealed class FieldThemeData
    {
        [Required] public int MapIndex;
        [Required] public List<string> Mask = [];
        [Required] public Map<string, ThemeType> Themes = [];
    }
}
