using System.Numerics;
using Corner = Verdanth.GroundSheet.Corner;

namespace Verdanth;

/// <summary>
/// The ground that `Field` draws for a map: grass in the colours of its lands, sand and snow over the grass, and the sea. It reads nothing
/// but the map, so that it can be made on another thread.
/// </summary>
internal sealed class LandSheets
{
    // The grass is drawn in patches. The corners of the patches are moved off a regular grid by about this many map units.
    private const float CornerStraying = 80;

    // Each patch of grass has its corners in the middles of four chunks, so that their colours blend.
    public LandSheets(MapInfo map, IChunkResource? chunkKinds)
    {
        var ground = new BareGround(map, chunkKinds);
        var (first, last) = (map.OuterBounds.Min / map.ChunkSize, map.OuterBounds.Max / map.ChunkSize);
        for (var y = (int)first.Y; y < last.Y; y++)
        for (var x = (int)first.X; x < last.X; x++)
        {
            Vector2Int[] chunks = [new(x, y), new(x + 1, y), new(x + 1, y + 1), new(x, y + 1)];
            var places = Array.ConvertAll(chunks, chunk => new Vector2(chunk.X + 0.5f, chunk.Y + 0.5f) * map.ChunkSize);
            if (!HasLand(map.Coast, places[0], map.ChunkSize))
                continue;
            ground.AddTo(Bare, places[0]);
            if (!ground.LeavesGrass((places[0] + places[2]) / 2))
                continue;
            var lands = Array.ConvertAll(chunks, chunk => ground.LandAround(chunk.X, chunk.Y));
            Grass.Add([.. places.Zip(lands, (place, land) => new Corner(Stray(map.Coast, place), land.Turf))]);
        }
        Sea = new SeaSheet(map.Coast);
    }

    public GroundSheet Grass { get; } = new(Field.GrainSize);
    public GroundSheet Bare { get; } = new(Field.GrainSize);
    public SeaSheet Sea { get; }

    // Moves a corner of a patch of grass off the grid, since the grass would otherwise change its colour along straight lines. Near the sea
    // the corner stays on the grid.
    private static Vector2 Stray(Coast coast, Vector2 place) =>
        coast.HeightAt(place) < CornerStraying * 2
            ? place
            : place + new Vector2(Noise.Swing(place, 230, 1), Noise.Swing(place, 230, 2)) * CornerStraying;

    private static bool HasLand(Coast coast, Vector2 corner, float side)
    {
        for (var y = 0f; y <= side; y += Coast.Step)
        for (var x = 0f; x <= side; x += Coast.Step)
            if (coast.HeightAt(corner + new Vector2(x, y)) > 0)
                return true;
        return false;
    }
}
