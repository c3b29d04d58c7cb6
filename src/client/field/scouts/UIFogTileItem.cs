namespace Verdanth;

/// <summary>
/// A small picture of a block of fog: a tile for each cell that is still hidden, and a dark area where the block reaches beyond the map.
/// </summary>
public sealed class UIFogTileItem : Component
{
    private const int CellPixels = 8;

    private static readonly Color TileColor = Color.Parse("#e1e9f1");
    private static readonly Color JointColor = Color.Parse("#aebcd0");
    private static readonly Color OutsideColor = Color.Parse("#26304a");

    [Required]
    private Picture _imgTile;

    private PixelTexture? _fogTexture;

    public void SetData(SelectFogIndexData block, FogData fog)
    {
        Release();
        if (block.IndexDataGroup is not [var first, ..])
            return;
        var side = block.Range * CellPixels;
        _fogTexture = new PixelTexture(side, side);
        for (var y = 0; y < side; y++)
        for (var x = 0; x < side; x++)
        {
            var cell = new Vector2Int(first.X + x / CellPixels, first.Y + y / CellPixels);
            if (!FogData.IsValidFogIndex(cell))
                _fogTexture[x, y] = OutsideColor;
            else if (fog.GetVision(cell) != EVisionType.Permanent)
                _fogTexture[x, y] = x % CellPixels == 0 || y % CellPixels == 0 ? JointColor : TileColor;
        }
        _fogTexture.Upload();
        _imgTile.Sprite = _fogTexture.Sprite;
    }

    protected override void OnDestroyed() => Release();

    private void Release()
    {
        _imgTile.Sprite = null;
        _fogTexture?.Dispose();
        _fogTexture = null;
    }
}
