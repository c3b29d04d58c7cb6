using System.Numerics;

namespace Engine;

/// <summary>
/// Chooses the mip level of a texture that suits a triangle. A renderer in software would otherwise choose for every four pixels, which
/// takes a quarter of its time.
/// </summary>
internal static class CopyChoice
{
    /// <summary>Added to the calculated mip level, in favour of larger sizes: drawings would be blurred otherwise.</summary>
    public const float Sharpening = -0.38f;

    // Results of `Of` between this and 1 become mip level 1, which then has nearly as many pixels as the screen shows. Many drawings in a
    // city have results just below 0.5. Rounded to 0, they would need their textures in full size.
    private const float HalfSizeFrom = 0.4f;

    /// <summary>
    /// Returns the mip level, with fractions: 0 for the full size, 1 for half of it and so on. The result is not finite for a triangle
    /// without an area, in the texture or on the screen.
    /// </summary>
    public static float Of(in DrawVertex a, in DrawVertex b, in DrawVertex c, Texture texture, Vector2 screen)
    {
        var texels = MathF.Abs(Vector2.Cross(b.Uv - a.Uv, c.Uv - a.Uv)) * texture.Width * texture.Height;
        var (first, second, third) = (OnCone(a), OnCone(b), OnCone(c));
        var normal = Vector3.Cross(second - first, third - first);
        var volume = Vector3.Dot(first, normal);

        // A large piece of ground reaches far beyond the screen. So its distance from the lens is measured in the middle of the screen.
        var (nearest, farthest) = (MathF.Min(first.Z, MathF.Min(second.Z, third.Z)), MathF.Max(first.Z, MathF.Max(second.Z, third.Z)));
        var depth = Math.Clamp(volume / normal.Z, nearest, farthest);
        var pixels = MathF.Abs(volume) / (depth * depth * depth) * screen.X * screen.Y / 4;
        return MathF.Log2(texels / pixels) / 2 + Sharpening;
    }

    /// <summary>Rounds a result of `Of` to the mip level that is used.</summary>
    public static int Nearest(float copy) => copy is > HalfSizeFrom and < 1 ? 1 : (int)MathF.Round(copy);

    private static Vector3 OnCone(in DrawVertex vertex) => new(vertex.Position.X, vertex.Position.Y, vertex.Position.W);
}
