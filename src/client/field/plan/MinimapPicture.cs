using System.Numerics;
using System.Runtime.InteropServices;

namespace Verdanth;

/// <summary>Paints the minimap: the whole world, the alliances' land on it, and the fog over all.</summary>
public sealed class MinimapPicture(MinimapShape shape) : IDisposable
{
    private readonly PixelTexture _pixels = new(MinimapLands.Side, MinimapLands.Side);
    private Lazy<MinimapLands>? _lands;
    private MapInfo? _map;

    public Sprite Sprite => _pixels.Sprite;

    /// <summary>Paints the unchanging part on another thread, so that it is ready when the minimap opens.</summary>
    public void Expect()
    {
        if (FindLands() is { } lands)
            Task.Run(() => lands.Value);
    }

    public void Paint()
    {
        if (FindLands() is not { Value: { } lands })
            return;
        var pixels = MemoryMarshal.Cast<byte, uint>(_pixels.Pixels);
        for (var y = 0; y < MinimapLands.Side; y++)
        for (var x = 0; x < MinimapLands.Side; x++)
            PaintPixel(pixels, lands, x, y, lands.ColourAt(x, y));
        foreach (var cell in FilterViewTerrainManager.Instance.Grid.Held)
        {
            var (x, y) = lands.PixelAt(new Vector2(cell.Index.x, cell.Index.y) * Territory.TerritoryCellSize);
            PaintPixel(pixels, lands, x, y, TerrainManager.Instance.GetTerritoryColor(cell).Packed);
        }
        _pixels.Upload();
    }

    public void Dispose() => _pixels.Dispose();

    private static void PaintPixel(Span<uint> pixels, MinimapLands lands, int x, int y, uint colour)
    {
        // The texture's first row is the uppermost one.
        ref var pixel = ref pixels[x + (MinimapLands.Side - 1 - y) * MinimapLands.Side];
        var place = Vector2.Clamp(lands.PlaceOf(x, y), Vector2.Zero, new(WorldUtil.WorldSize - 1));
        var isVeiled = lands.IsLand(x, y) && !FogManager.Instance.FogData.IsIndexVisible(FogData.IndexAt(place));
        pixel = isVeiled ? lands.Veil(x, y, colour) : colour;
    }

    // Returns the unchanging part of the picture for the present map; null before the player is in a world.
    private Lazy<MinimapLands>? FindLands()
    {
        var terrain = TerrainManager.Instance;
        if (terrain.MapInfo is { } map && map != _map)
        {
            var chunkKinds = IChunkResource.Of(terrain.CurrentFieldChangeTerrainData!.ChunkResourceAssetType);
            (_map, _lands) = (map, new(() => new MinimapLands(shape, map, chunkKinds)));
        }
        return terrain.MapInfo is null ? null : _lands;
    }
}
