using System.Numerics;

namespace Verdanth;

/// <summary>
/// A mesh: triangles between shared vertices, in one or more groups (`SubMeshes`). Each three indices of a group make a triangle.
/// </summary>
public sealed class MeshData
{
    public List<Vector3> Vertices { get; init; } = [];
    public List<Vector3> Normals { get; init; } = [];
    public List<Vector2> TextureCoordinates { get; init; } = [];
    public List<int[]> SubMeshes { get; init; } = [];
}

/// <summary>The plane in which a mesh's ground lies.</summary>
public enum EMeshOrientationType
{
    XYPlane,
    XZPlane,
}
