using System.Numerics;

namespace Engine;

/// <summary>
/// Adds what a graphic draws to a list of triangles. Points are in the units of the graphic's rectangle, with the pivot at 0.
/// </summary>
public sealed class Painter
{
    private Vector2 _right,
        _up,
        _origin;

    public DrawList List { get; } = new();

    /// <summary>Opacity that the alpha groups above leave to the graphic, from 0 to 1.</summary>
    public float Alpha { get; private set; }

    /// <summary>Matrix from the rectangle's units to the screen's pixels.</summary>
    public Matrix3x2 ToPixels { get; private set; }

    /// <summary>Pixels of the screen in one canvas unit.</summary>
    public float Scale { get; internal set; } = 1;

    internal void Begin(in Matrix4x4 toWorld, float alpha)
    {
        Alpha = alpha;
        ToPixels = new Matrix3x2(toWorld.M11, toWorld.M12, toWorld.M21, toWorld.M22, toWorld.M41, toWorld.M42);
        var toClip = new Vector2(2) / List.Size;
        _right = new Vector2(toWorld.M11, toWorld.M12) * toClip;
        _up = new Vector2(toWorld.M21, toWorld.M22) * toClip;
        _origin = new Vector2(toWorld.M41, toWorld.M42) * toClip - Vector2.One;
    }

    /// <summary>Returns a colour for vertices, faded by `Alpha`.</summary>
    public uint Tint(Color color) => (color with { A = color.A * Alpha }).Packed;

    /// <summary>Converts a point from the rectangle's units to a vertex's position in clip space.</summary>
    public Vector4 At(Vector2 local) => new(_right * local.X + _up * local.Y + _origin, 0, 1);

    /// <summary>Converts a point on the screen, in pixels, to a vertex's position in clip space.</summary>
    public Vector4 AtPixel(Vector2 pixel) => List.FromPixels(pixel);

    /// <summary>Draws a piece of a texture. `uv` is in fractions of the texture, from its upper left corner.</summary>
    public void Quad(Texture texture, Area area, Area uv, uint tint, DrawEffect effect = DrawEffect.None, float amount = 0) =>
        List.Quad(
            texture,
            At(area.Min),
            At(new Vector2(area.X, area.Top)),
            At(area.Max),
            At(new Vector2(area.Right, area.Y)),
            uv,
            tint,
            effect,
            amount
        );
}
