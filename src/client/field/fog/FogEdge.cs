using System.Numerics;

namespace Verdanth;

/// <summary>
/// The fog's edge as it is drawn. It follows the fogged cells, but winds in bays, so that the player doesn't see the cells' square grid.
/// </summary>
public readonly struct FogEdge
{
    // The usual length of a bay in the fog's edge, in 1280ths of the width that the camera shows.
    private const float BayLength = 210;

    // How far a bay reaches into the fog, as a fraction of the bay's length.
    private const float BayDepth = 0.34f;

    // Some bays in the fog's edge are longer or shorter than `BayLength`, by a factor of up to 2 to the power of this number.
    private const float MostOctaves = 1.6f;

    // The more land the camera shows, the larger the bays in the fog's edge. If the camera shows a width of more than this, in map units,
    // the bays don't grow any more: larger ones would fill explored land with clouds.
    private const float WidestView = 4096;

    // If the camera shows at least this many times the width `WidestView`, small openings in the fog are drawn as fog, since they would
    // look like smears.
    private const float AllClosedAt = 1.4f;

    /// <summary>
    /// The greatest distance between the fog's edge as it is drawn and the edge of the fogged cells, in 1280ths of the width that the
    /// camera shows.
    /// </summary>
    public const float BayReach = 150;

    private readonly FogCover _cover;
    private readonly float _octave,
        _far;

    public FogEdge(FogCover cover, float viewWidth)
    {
        _cover = cover;
        Point = MathF.Min(viewWidth, WidestView) / 1280;
        _far = Math.Clamp((viewWidth / WidestView - 1) / (AllClosedAt - 1), 0, 1);
        _octave = MathF.Log2(BayLength * Point);
    }

    /// <summary>
    /// The unit of the lengths along the fog's edge, in map units: a 1280th of the width that the camera shows, or of `WidestView` if the
    /// camera shows more.
    /// </summary>
    public float Point { get; }

    /// <summary>
    /// Returns the distance from a position in the fog to the fog's drawn edge, with `Point` as the unit; below 0 on clear land.
    /// </summary>
    public float GetDepth(Vector2 place)
    {
        var depth = _cover.GetDepth(place, _far) / Point;
        if (MathF.Abs(depth) > BayReach)
            return depth;
        for (var octave = (int)MathF.Ceiling(_octave - MostOctaves); octave < _octave + MostOctaves; octave++)
        {
            var wave = MathF.Pow(2, octave);
            var share = 1 - MathF.Abs(octave - _octave) / MostOctaves;
            depth += Noise.Swing(place, wave, octave) * wave / Point * BayDepth * share;
        }
        return depth;
    }
}
