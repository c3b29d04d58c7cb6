using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>Paints the whole world small: its lands, rivers and ridges, the alliances' land, and the fog over all that.</summary>
public sealed class MinimapPicture(MinimapShape shape) : IDisposable
{
    private const int Side = 200;
    private const float UnitsInPixel = WorldUtil.WorldSize / Side;

    private static readonly Color Water = Color.Parse("#4d8ac9"),
        Rock = Color.Parse("#5c6470"),
        Veil = Color.Parse("#34435f");
    private const float VeilStrength = 0.62f;

    private readonly PixelTexture _pixels = new(Side, Side);
    private readonly Color[] _world = new Color[Side * Side];

    public Sprite Sprite => _pixels.Sprite;

    public void Paint()
    {
        var terrain = TerrainManager.Instance;
        if (terrain.MapInfo is not { } map)
            return;
        PaintLands(terrain, map);
        foreach (var river in map.Rivers)
            PaintCourse(river, Water);
        foreach (var ridge in map.Ridges)
            PaintCourse(ridge, Rock);
        foreach (var cell in FilterViewTerrainManager.Instance.Grid.Held)
            _world[PixelAt(new Vector2(cell.Index.x, cell.Index.y) * Territory.TerritoryCellSize)] = terrain.GetTerritoryColor(cell);
        Project(FogManager.Instance.FogData);
    }

    public void Dispose() => _pixels.Dispose();

    private void PaintLands(TerrainManager terrain, MapInfo map)
    {
        var chunkPixels = Math.Max(1, (int)(map.ChunkSize / UnitsInPixel));
        for (var top = 0; top < Side; top += chunkPixels)
        for (var left = 0; left < Side; left += chunkPixels)
        {
            var tone = terrain.GetLand(left / chunkPixels, top / chunkPixels)?.Tone ?? Water;
            for (var y = top; y < Math.Min(top + chunkPixels, Side); y++)
                _world.AsSpan(left + y * Side, Math.Min(chunkPixels, Side - left)).Fill(tone);
        }
    }

    private void PaintCourse(Course course, Color colour)
    {
        var half = course.Width / 2;
        foreach (var point in course.Bed.Points)
        {
            _world[PixelAt(point)] = colour;
            _world[PixelAt(point + new Vector2(half, 0))] = colour;
            _world[PixelAt(point + new Vector2(0, half))] = colour;
        }
    }

    // Beside the trapezoid the picture stays clear.
    private void Project(FogData fog)
    {
        for (var y = 0; y < Side; y++)
        for (var x = 0; x < Side; x++)
        {
            var place = shape.MinimapToWorldPos(new Vector2(x + 0.5f, y + 0.5f) * UnitsInPixel);
            var inside = Math.Clamp(MathF.Min(place.X, WorldUtil.WorldSize - place.X) / UnitsInPixel, 0, 1);
            var colour = _world[PixelAt(place)];
            if (!fog.IsIndexVisible(FogData.IndexAt(place)))
                colour = Color.Mix(colour, Veil, VeilStrength);
            _pixels[x, y] = new Color(colour.R * inside, colour.G * inside, colour.B * inside, inside);
        }
        _pixels.Upload();
    }

    private static int PixelAt(Vector2 place) =>
        Math.Clamp((int)(place.X / UnitsInPixel), 0, Side - 1) + Math.Clamp((int)(place.Y / UnitsInPixel), 0, Side - 1) * Side;
}
