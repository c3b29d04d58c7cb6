using System.Numerics;
using Corner = Verdanth.GroundSheet.Corner;

namespace Verdanth;

/// <summary>
/// Tells how thickly sand and snow cover each position of a map. The chunks with sand or snow are square, but the border of the sand or
/// snow winds. All lengths are in map units.
/// </summary>
internal sealed class BareGround(MapInfo map, IChunkResource? chunkKinds)
{
    // Near the border of sand or snow, a square as large as a chunk is drawn as a grid with this many cells along each side.
    private const int PartsPerSide = 8;

    // The border of sand or snow strays from the sides of the chunks, in long bends and in short ones.
    private const float LongBendLength = 330;
    private const float LongBendDepth = 85;
    private const float ShortBendLength = 110;
    private const float ShortBendDepth = 34;

    // Near their border, sand and snow break up into patches. A patch raises or lowers the fraction of the ground that sand or snow covers
    // by up to `PatchStrength`.
    private const float PatchLength = 74;
    private const float PatchStrength = 0.42f;

    // Grass is seen where sand or snow covers a smaller fraction of the ground than this.
    private const float GrassBelow = 0.54f;

    // The difference between `GrassBelow` and the fraction of the ground that sand or snow covers is multiplied by this. So grass changes
    // to sand or snow within a short distance, and no broad plain is half of each.
    private const float EdgeSteepness = 3.6f;

    // The fraction of the ground that sand or snow covers is multiplied by this. Otherwise a single chunk of sand or snow would be lost
    // among its green neighbours.
    private const float CoverFactor = 1.2f;

    private readonly Dictionary<(int Column, int Row), (float Least, float Most)> _ranges = [];

    /// <summary>
    /// Returns the land of the chunk in this column and row, which may be outside the map. At sea, returns the next land in the direction
    /// of the map.
    /// </summary>
    public ChunkMetaData LandAround(int x, int y) => chunkKinds?.GetChunkMetaData(map.GetOuterLand(x, y)) ?? new();

    /// <summary>Adds the sand or snow of a square as large as a chunk, if there is any. `low` is the square's lower left corner.</summary>
    public void AddTo(GroundSheet sheet, Vector2 low)
    {
        var side = (float)map.ChunkSize;
        var (least, most) = RangeAround(low + new Vector2(side / 2));
        if (most == 0)
            return;
        if (least == 1)
        {
            sheet.Add(At(low), At(low + new Vector2(side, 0)), At(low + new Vector2(side)), At(low + new Vector2(0, side)));
            return;
        }
        var part = side / PartsPerSide;
        Span<Corner> corners = stackalloc Corner[(PartsPerSide + 1) * (PartsPerSide + 1)];
        for (var i = 0; i < corners.Length; i++)
            corners[i] = At(low + new Vector2(i % (PartsPerSide + 1), i / (PartsPerSide + 1)) * part);
        for (var y = 0; y < PartsPerSide; y++)
        for (var x = 0; x < PartsPerSide; x++)
        {
            var i = x + y * (PartsPerSide + 1);
            ReadOnlySpan<Corner> square = [corners[i], corners[i + 1], corners[i + PartsPerSide + 2], corners[i + PartsPerSide + 1]];
            foreach (var corner in square)
                if (corner.Colour.A > Field.LeastCover)
                {
                    sheet.Add(square);
                    break;
                }
        }
    }

    /// <summary>Returns the kind of ground that is seen at a position. The ragged edge between two kinds is ignored.</summary>
    public GroundKind KindAt(Vector2 place)
    {
        var (least, most) = RangeAround(place);
        if (most == 0)
            return GroundKind.Grass;
        var (_, colour) = At(place);
        if (least < 1 && colour.A < GrassBelow)
            return GroundKind.Grass;
        return colour.R > colour.B ? GroundKind.Sand : GroundKind.Snow;
    }

    /// <summary>Whether grass may be seen in the square around `middle` that is as large as a chunk.</summary>
    public bool LeavesGrass(Vector2 middle) => RangeAround(middle).Least < 1;

    // Returns the least and the greatest `Bare` of the chunks that affect the ground around `middle`. `Bare` is the fraction of a chunk's
    // ground that is sand or snow, from 0 to 1.
    private (float Least, float Most) RangeAround(Vector2 middle)
    {
        var (column, row) = ((int)MathF.Floor(middle.X / map.ChunkSize), (int)MathF.Floor(middle.Y / map.ChunkSize));
        if (_ranges.TryGetValue((column, row), out var known))
            return known;
        var (least, most) = (1f, 0f);
        for (var y = row - 2; y <= row + 2; y++)
        for (var x = column - 2; x <= column + 2; x++)
        {
            var bare = LandAround(x, y).Bare;
            (least, most) = (MathF.Min(least, bare), MathF.Max(most, bare));
        }
        return _ranges[(column, row)] = (least, most);
    }

    private Corner At(Vector2 place)
    {
        var strayed =
            place
            + new Vector2(Noise.Swing(place, LongBendLength, 1), Noise.Swing(place, LongBendLength, 2)) * LongBendDepth
            + new Vector2(Noise.Swing(place, ShortBendLength, 3), Noise.Swing(place, ShortBendLength, 4)) * ShortBendDepth;
        var chunk = strayed / map.ChunkSize;
        var (column, row) = ((int)MathF.Floor(chunk.X), (int)MathF.Floor(chunk.Y));
        var (across, up) = (Weights(chunk.X - column), Weights(chunk.Y - row));
        var (cover, tone, seen) = (0f, Vector3.Zero, 0f);
        for (var y = 0; y < 3; y++)
        for (var x = 0; x < 3; x++)
        {
            var land = LandAround(column - 1 + x, row - 1 + y);
            if (land.Bare == 0)
                continue;
            var weight = across[x] * up[y];
            cover += weight * land.Bare;
            tone += weight * new Vector3(land.Tone.R, land.Tone.G, land.Tone.B);
            seen += weight;
        }
        tone /= MathF.Max(seen, 0.001f);
        cover = MathF.Min(cover * CoverFactor, 1);
        cover += Noise.Swing(place, PatchLength, 6) * PatchStrength * 4 * cover * (1 - cover);
        cover = Math.Clamp(GrassBelow + (cover - GrassBelow) * EdgeSteepness, 0, 1);
        return Field.Cover(place, new Color(tone.X, tone.Y, tone.Z), cover);
    }

    // Returns how much each of three neighbouring chunks in a row affects the ground at a position in the middle one. `part` is the
    // position along that chunk's side, from 0 to 1. With these weights, grass changes smoothly to sand or snow.
    private static Vector3 Weights(float part) =>
        new Vector3((1 - part) * (1 - part), 0.5f + part * (1 - part), part * part) * new Vector3(0.5f, 1, 0.5f);
}
