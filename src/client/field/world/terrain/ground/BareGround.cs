using System.Numerics;
using Engine;
using Corner = Verdanth.GroundSheet.Corner;

namespace Verdanth;

/// <summary>Sand and snow on a map: how thickly they lie on each place. Their border winds about that of the chunks.</summary>
internal sealed class BareGround(MapInfo map, IChunkResource? chunkKinds)
{
    // Where the border runs, a chunk's side is cut into so many parts.
    private const int Parts = 8;

    // Units that the border strays from the chunks' sides, in long bends and in short ones.
    private const float LongBend = 330;
    private const float LongStraying = 85;
    private const float ShortBend = 110;
    private const float ShortStraying = 34;

    // Units from one patch before the border to the next, and how much of the ground they take there.
    private const float PatchBend = 74;
    private const float Patchiness = 0.42f;

    // Where less than this is covered, grass shows. There the cover changes so many times as fast as the lands do, or broad plains would be
    // neither white nor green.
    private const float Edge = 0.54f;
    private const float Steepness = 3.6f;

    // A single chunk would be lost among its neighbours.
    private const float Thickness = 1.2f;

    private readonly Dictionary<(int Column, int Row), (float Least, float Most)> _ranges = [];

    /// <summary>What the chunk at any place is made of: beyond the map, the land of the capes.</summary>
    public ChunkMetaData LandAround(int x, int y) => chunkKinds?.GetChunkMetaData(map.GetOuterLand(x, y)) ?? new();

    /// <summary>A square of ground, a chunk's side wide, where anything lies there.</summary>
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
        var part = side / Parts;
        Span<Corner> corners = stackalloc Corner[(Parts + 1) * (Parts + 1)];
        for (var i = 0; i < corners.Length; i++)
            corners[i] = At(low + new Vector2(i % (Parts + 1), i / (Parts + 1)) * part);
        for (var y = 0; y < Parts; y++)
        for (var x = 0; x < Parts; x++)
        {
            var i = x + y * (Parts + 1);
            ReadOnlySpan<Corner> square = [corners[i], corners[i + 1], corners[i + Parts + 2], corners[i + Parts + 1]];
            foreach (var corner in square)
                if (corner.Colour.A > Field.LeastCover)
                {
                    sheet.Add(square);
                    break;
                }
        }
    }

    /// <summary>What is seen there, but for the ragged edge.</summary>
    public GroundKind KindAt(Vector2 place)
    {
        var (least, most) = RangeAround(place);
        if (most == 0)
            return GroundKind.Grass;
        var (_, colour) = At(place);
        if (least < 1 && colour.A < Edge)
            return GroundKind.Grass;
        return colour.R > colour.B ? GroundKind.Sand : GroundKind.Snow;
    }

    /// <summary>Whether grass may show in a chunk's square around that middle.</summary>
    public bool LeavesGrass(Vector2 middle) => RangeAround(middle).Least < 1;

    // The least and the most of all chunks that count there.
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
            + new Vector2(Noise.Swing(place, LongBend, 1), Noise.Swing(place, LongBend, 2)) * LongStraying
            + new Vector2(Noise.Swing(place, ShortBend, 3), Noise.Swing(place, ShortBend, 4)) * ShortStraying;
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
        cover = MathF.Min(cover * Thickness, 1);
        cover += Noise.Swing(place, PatchBend, 6) * Patchiness * 4 * cover * (1 - cover);
        cover = Math.Clamp(Edge + (cover - Edge) * Steepness, 0, 1);
        return Field.Cover(place, new Color(tone.X, tone.Y, tone.Z), cover);
    }

    // How much a chunk and its two neighbours count at a part of its side: without a bend from one to the next.
    private static Vector3 Weights(float part) =>
        new Vector3((1 - part) * (1 - part), 0.5f + part * (1 - part), part * part) * new Vector3(0.5f, 1, 0.5f);
}
