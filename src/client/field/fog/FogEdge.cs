using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// Where the fog ends as it is seen from the camera's height: along the cells, but in bays and tongues that hide their grid. Its measure is
/// the point, of which a view has 1280 across.
/// </summary>
public readonly struct FogEdge
{
    // Of the points across a view: the length of the bays, and how far they reach into the fog for each point of it.
    private const float Bay = 210;
    private const float Reach = 0.34f;

    // Larger and smaller bays up to so many times twice the size.
    private const float Octaves = 1.6f;

    // From farther out bays grow no more: depths are not told for them, and clouds would fill what is explored. Small openings, which would be
    // mere smears there, close on the way to so many times that.
    private const float WidestView = 4096;
    private const float Afar = 1.4f;

    /// <summary>So many points from the cells' edge its bays change nothing.</summary>
    public const float Free = 150;

    private readonly FogCover _cover;
    private readonly float _octave,
        _far;

    public FogEdge(FogCover cover, float viewWidth)
    {
        _cover = cover;
        Point = MathF.Min(viewWidth, WidestView) / 1280;
        _far = Math.Clamp((viewWidth / WidestView - 1) / (Afar - 1), 0, 1);
        _octave = MathF.Log2(Bay * Point);
    }

    /// <summary>Units of the map.</summary>
    public float Point { get; }

    /// <summary>Points from a place in the fog to its edge; below 0 on clear land.</summary>
    public float GetDepth(Vector2 place)
    {
        var depth = _cover.GetDepth(place, _far) / Point;
        if (MathF.Abs(depth) > Free)
            return depth;
        for (var octave = (int)MathF.Ceiling(_octave - Octaves); octave < _octave + Octaves; octave++)
        {
            var wave = MathF.Pow(2, octave);
            var share = 1 - MathF.Abs(octave - _octave) / Octaves;
            depth += Noise.Swing(place, wave, octave) * wave / Point * Reach * share;
        }
        return depth;
    }
}
