using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>
/// Turns positions in the city into points of the picture. x runs to the upper right and y to the upper left, both in cells; z is the
/// height in units. One cell is a diamond of 64 x 32 units.
/// </summary>
public static class Grid
{
    public const float HalfWidth = 32;
    public const float HalfHeight = 16;

    /// <summary>
    /// A circle with a radius of one cell looks like an ellipse. This is half its width in units; it is half as high as wide.
    /// </summary>
    public const float Round = 45.2548f;

    public static SKPoint Project(Vector3 at) => new((at.X - at.Y) * HalfWidth, -(at.X + at.Y) * HalfHeight - at.Z);

    /// <summary>Returns where on the ground the shadow of a point falls. The light comes from the upper left.</summary>
    public static Vector3 Shadow(Vector3 at)
    {
        var reach = MathF.Min(at.Z * 0.04f, 0.85f + MathF.Min(at.Z, 190) * 0.0095f);
        return new Vector3(at.X + reach * 0.3f, at.Y - reach, 0);
    }

    /// <summary>True when a face is turned towards the viewer. Its corners are given counter-clockwise as seen from outside.</summary>
    public static bool Faces(ReadOnlySpan<Vector3> face)
    {
        float area = 0;
        for (var i = 0; i < face.Length; i++)
        {
            var a = Project(face[i]);
            var b = Project(face[(i + 1) % face.Length]);
            area += a.X * b.Y - b.X * a.Y;
        }
        return area < -0.01f;
    }
}
