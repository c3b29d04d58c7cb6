using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>A cell of the tile editor.</summary>
public sealed class UITestVertextSlot : Component, ITakesClick
{
    [Required]
    public Picture ColorImage = null!;

    [Required]
    public Label TileNameText = null!;

    /// <summary>The kind that it is painted with; empty for none.</summary>
    public string TileKey { get; private set; } = "";

    /// <summary>Its tile in the world; null until that has been looked at.</summary>
    public SceneObject? Tile { get; set; }

    public Action? Clicked { get; set; }

    public void SetTile(string key)
    {
        TileKey = key;
        TileNameText.Text = key;
    }

    /// <summary>It is red while it has the kind that is chosen.</summary>
    public void CheckTile(string key) => ColorImage.Color = key == TileKey ? new Color(1, 0, 0) : Color.White;

    public void SetPosData(Vector2 position, Vector2 size)
    {
        var rect = Owner.MakeRect();
        rect.Offset = position;
        rect.Extra = size;
    }

    void ITakesClick.OnClick(Finger finger) => Clicked?.Invoke();
}
