using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>Paints the whole world small: its lands, rivers and ridges, the alliances' land, and the fog over all that.</summary>
public sealed class MinimapPicture(MinimapShape shape) : IDisposable
{
    private const int Side = 200;
    private const float UnitsInPixel = WorldUtil.WorldSize / Side;

    private static readonly Color Water = Color.Parse("#4d8ac9"),
        Rock = Color.Parse("#7c7468"),
        Woods = Color.Parse("#2f7848"),
        Veil = Color.Parse("#34435f");
    private const float VeilStrength = 0.62f;

    private readonly PixelTexture _pixels = new(Side, Side);
    private readonly Color[] _lands = new Color[Side * Side],
        _world = new Color[Side * Side];
    private MapInfo? _painted;

    public Sprite Sprite => _pixels.Sprite;

    public void Paint()
    {
        var terrain = TerrainManager.Instance;
        if (terrain.MapInfo is not { } map)
            return;
        if (_painted != map)
            PaintLands(terrain, map);
        _lands.CopyTo(_world, 0);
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
        _painted = map;
        for (var i = 0; i < _lands.Length; i++)
        {
            var place = new Vector2(i % Side, i / Side) * UnitsInPixel;
            var land = MapPlan.LandAt(map, place);
            _lands[i] = MapPlan.IsWooded(land, place) ? Color.Mix(land.Tone, Woods, 0.6f) : land.Tone;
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
