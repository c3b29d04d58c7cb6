using System.Numerics;

namespace Engine;

/// <summary>Takes points and vectors from the world to the lens's clip space.</summary>
public readonly struct ClipSpace
{
    private readonly Vector4 _x,
        _y,
        _z,
        _origin;
    private readonly Lens? _lens;

    internal ClipSpace(Lens lens)
        : this(lens, lens.ToClip) { }

    /// <summary>Uses another matrix than the lens's, for a picture that shows other ground at nearly the same scale.</summary>
    internal ClipSpace(Lens lens, in Matrix4x4 matrix)
    {
        _lens = lens;
        (_x, _y, _z, _origin) = (matrix.X, matrix.Y, matrix.Z, matrix.W);
    }

    /// <summary>For drawings on a canvas, where a unit is one of the screen's pixels.</summary>
    internal ClipSpace(Vector2 screen) =>
        (_x, _y, _z, _origin) = (
            new Vector4(2 / screen.X, 0, 0, 0),
            new Vector4(0, 2 / screen.Y, 0, 0),
            Vector4.Zero,
            new Vector4(-1, -1, 0, 1)
        );

    /// <summary>Returns how many units of the world a pixel covers at `place`.</summary>
    public float PixelAt(Vector3 place) => _lens?.PixelAt(place) ?? 1;

    public Vector4 Point(Vector3 place) => _x * place.X + _y * place.Y + _z * place.Z + _origin;

    /// <summary>Returns the difference in clip space between two points that lie `way` apart.</summary>
    public Vector4 Way(Vector3 way) => _x * way.X + _y * way.Y + _z * way.Z;
}
