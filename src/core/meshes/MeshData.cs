using System.Numerics;

namespace Verdanth;

/// <summary>Triangles over shared points, in one or more groups; three indices make a triangle.</summary>
public sealed class MeshData
{
    public List<Vector3> Vertices { get; init; } = [];
    public List<Vector3> Normals { get; init; } = [];
    public List<Vector2> TextureCoordinates { get; init; } = [];
    public List<int[]> SubMeshes { get; init; } = [];
}

/// <summary>Which plane the ground lies in.</summary>
public enum EMeshOrientationType
{
    XYPlane,
    XZPlane,
}
