/*
 * Checks how meshes are read from OBJ text, outlined and mirrored. Load parses TwoSquares anew on
 * each call: its first group is a square of two triangles, its second a single triangle. Reading
 * flips the sign of x, which is why the expected coordinates are negative.
 */
using System.Numerics;
using Xunit;

namespace Verdanth.Tests;

public class MeshTests
{
    /// <summary>
    /// Face numbers start at 1 and run on through the file, so "5 6 7" are the first three points
    /// of the second group. The number before the slash picks the point.
    /// </summary>
    private const string TwoSquares = """
        # two groups of a file count their points together
        o region
        g first
        v 0 0 0
        v 1 0 0
        v 1 1 0
        v 0 1 0
        vn 0 0 1
        f 1 2 3
        f 3/9/1 4//1 1

        g second
        v 2  0 5
        v 3 0 5
        v 3 1 5
        f 5 6 7
        """;

    private static List<MeshData> Load() => MeshUtil.LoadMeshFromLines(TwoSquares.Split('\n'));

    [Fact]
    public void Groups_become_meshes_with_indices_of_their_own()
    {
        var meshes = Load();
        Assert.Equal(2, meshes.Count);
        Assert.Equal([0, 1, 2, 2, 3, 0], meshes[0].SubMeshes[0]);
        Assert.Equal([0, 1, 2], meshes[1].SubMeshes[0]);
        Assert.Equal(new Vector3(-2, 0, 5), meshes[1].Vertices[0]);
        Assert.Equal((new(-3, 0, 5), new Vector3(-2, 1, 5)), MeshUtil.GetMeshBounds(meshes[1], Matrix4x4.Identity));
        Assert.Single(MeshUtil.LoadMeshFromLines(["v 1 2 3"]));
    }

    [Fact]
    public void An_outline_runs_around_without_the_shared_edge()
    {
        var mesh = Load()[0];
        // Triangles 0 1 2 and 2 3 0 share the edge between 0 and 2, which therefore drops out.
        Assert.Equal([new(0, 0), new(-1, 0), new(-1, 1), new(0, 1)], MeshUtil.GetOutlines(mesh)[0]);

        // Loose edges in any order and direction. One is there twice and so is no part of an outline, and one has no neighbour.
        List<Vector4> edges =
        [
            new(0, 0, 1, 0),
            new(0, 1, 1, 1),
            new(5, 5, 6, 6),
            new(0, 0, 0, 1),
            new(1, 0, 1, 1),
            new(0, 0, 1, 1),
            new(1, 1, 0, 0),
        ];
        // The walk follows the first edge, turns others around where needed, and does not repeat
        // its starting point at the end.
        Assert.Equal([new(0, 0), new(1, 0), new(1, 1), new(0, 1)], MeshUtil.GetOutline(edges));
    }

    [Fact]
    public void Mirrored_triangles_still_face_outwards()
    {
        var mirrored = MeshUtil.ConstructMirroredMesh(Load()[1], true, false, false);
        // A reflection reverses the winding of a triangle, so the indices are reversed to keep its
        // front side.
        Assert.Equal([2, 1, 0], mirrored.SubMeshes[0]);
        Assert.Equal(new Vector3(2, 0, 5), mirrored.Vertices[0]);
        Assert.Equal(new Vector3(-1, -3, -2), MeshUtil.OrientVector(new(1, 2, 3), EMeshOrientationType.XYPlane));
        Assert.Equal(new Vector3(1, -3, -2), MeshUtil.InverseOrientVector(new(1, 2, 3), EMeshOrientationType.XYPlane));
    }
}
