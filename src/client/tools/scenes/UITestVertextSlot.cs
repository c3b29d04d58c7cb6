using System.Numerics;

namespace Verdanth;

/// <summary>One slot in the editor for tiles.</summary>
public sealed class UITestVertextSlot : Component, ITakesClick
{
    [Required]
    public Picture ColorImage;

    [Required]
    public Label TileNameText;

    /// <summary>The kind of land that is painted on this slot; empty for none.</summary>
    public string TileKey { get; private set; } = "";

    /// <summary>The slot's tile in the world; null until the world was shown.</summary>
    public SceneObject? Tile { get; set; }

    public Action? Clicked { get; set; }

    public void SetTile(string key)
    {
        TileKey = key;
        TileNameText.Text = key;
    }

    /// <summary>Colours the slot red when `key` is its kind of land.</summary>
    public void CheckTile(string key) => ColorImage.Color = key == TileKey ? new Color(1, 0, 0) : Color.White;

    public void SetPosData(Vector2 position, Vector2 size)
    {
        var rect = Owner.MakeRect();
        rect.Offset = position;
        rect.Extra = size;
    }

    void ITakesClick.OnClick(Finger finger) => Clicked?.Invoke();
}
