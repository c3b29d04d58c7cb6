using System.Numerics;

namespace Engine;

/// <summary>
/// Finds which of a texture's smaller copies suits a triangle. A renderer in software would do so anew for every four pixels, which takes a
/// quarter of its time.
/// </summary>
internal static class CopyChoice
{
    /// <summary>The next smaller copy is taken late, or drawings would blur.</summary>
    public const float Sharpening = -0.38f;

    // From here on the half size serves, with nearly as many pixels as the screen shows. Much of a city lies just below the middle between the two,
    // and would have all of its pages come in their full size.
    private const float Half = 0.4f;

    /// <summary>
    /// 0 for the texture itself, 1 for the copy of half its size and so on, with fractions. Not a finite number for a triangle that has no
    /// area, in the texture or on the screen.
    /// </summary>
    public static float Of(in DrawVertex a, in DrawVertex b, in DrawVertex c, Texture texture, Vector2 screen)
    {
        var texels = MathF.Abs(Vector2.Cross(b.Uv - a.Uv, c.Uv - a.Uv)) * texture.Width * texture.Height;
        var (first, second, third) = (OnCone(a), OnCone(b), OnCone(c));
        var normal = Vector3.Cross(second - first, third - first);
        var volume = Vector3.Dot(first, normal);

        // Large ground reaches far beyond the screen: it counts as it lies in the screen's middle.
        var (nearest, farthest) = (MathF.Min(first.Z, MathF.Min(second.Z, third.Z)), MathF.Max(first.Z, MathF.Max(second.Z, third.Z)));
        var depth = Math.Clamp(volume / normal.Z, nearest, farthest);
        var pixels = MathF.Abs(volume) / (depth * depth * depth) * screen.X * screen.Y / 4;
        return MathF.Log2(texels / pixels) / 2 + Sharpening;
    }

    /// <summary>The one of a texture's sizes that serves for such a choice.</summary>
    public static int Nearest(float copy) => copy is > Half and < 1 ? 1 : (int)MathF.Round(copy);

    private static Vector3 OnCone(in DrawVertex vertex) => new(vertex.Position.X, vertex.Position.Y, vertex.Position.W);
}
