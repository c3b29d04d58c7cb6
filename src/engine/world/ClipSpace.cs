using System.Numerics;

namespace Engine;

/// Takes places and ways of the world to the lens's clip space.
public readonly struct ClipSpace
{
    private readonly Vector4 _x, _y, _z, _origin;

    /// The lens that looks.
    public readonly Lens Lens;

    internal ClipSpace(Lens lens)
    {
        Lens = lens;
        ref readonly var matrix = ref lens.ToClip;
        (_x, _y, _z, _origin) = (matrix.X, matrix.Y, matrix.Z, matrix.W);
    }

    public Vector4 Point(Vector3 place) => _x * place.X + _y * place.Y + _z * place.Z + _origin;

    /// The difference between two points, which can be added to one.
    public Vector4 Way(Vector3 way) => _x * way.X + _y * way.Y + _z * way.Z;
}
