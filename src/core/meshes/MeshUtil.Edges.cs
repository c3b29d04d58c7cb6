using System.Numerics;

namespace Verdanth;

/// <summary>Finds the outlines of meshes and puts unordered edges in order.</summary>
public static partial class MeshUtil
{
    private const float SamePointDistance = 1e-5f;

    /// <summary>A side of a triangle, from one vertex to another, both as indices.</summary>
    public readonly record struct Edge(int V1, int V2, int TriangleIndex);

    /// <summary>Returns all sides of the triangles in each group. A side that two triangles share is returned twice.</summary>
    public static List<List<Edge>> GetMeshEdges(MeshData mesh) =>
        mesh.SubMeshes.Select(triangles =>
        {
            var edges = new List<Edge>();
            for (var i = 0; i + 2 < triangles.Length; i += 3)
            {
                var (a, b, c) = (triangles[i], triangles[i + 1], triangles[i + 2]);
                edges.AddRange(new(a, b, i / 3), new(b, c, i / 3), new(c, a, i / 3));
            }
            return edges;
        });

    /// <summary>Returns the outline of each group, with its edges in order.</summary>
    public static List<List<Edge>> GetMeshBoundaryEdges(MeshData mesh) =>
        GetMeshEdges(mesh).Select(edges => ReorderByAdjacentEdges(Distinct(edges)));

    /// <summary>Removes both of two edges that join the same points: a side that two triangles share is not on the outline.</summary>
    public static List<Edge> Distinct(List<Edge> edges) =>
        Distinct(edges, static (a, b) => a.V1 == b.V1 && a.V2 == b.V2 || a.V1 == b.V2 && a.V2 == b.V1);

    /// <summary>
    /// Removes both of two edges that join the same points. An edge goes from (x, y) to (z, w); points within `threshold` of each other
    /// count as the same.
    /// </summary>
    public static List<Vector4> Distinct(List<Vector4> edges, float threshold) =>
        Distinct(
            edges,
            (a, b) =>
                Near(Start(a), Start(b), threshold) && Near(End(a), End(b), threshold)
                || Near(Start(a), End(b), threshold) && Near(End(a), Start(b), threshold)
        );

    /// <summary>Whether `to` begins or ends where `from` ends. If `to` ends there, `isReversed` is true.</summary>
    public static bool IsNextEdge(Edge from, Edge to, out bool isReversed)
    {
        isReversed = from.V2 != to.V1 && from.V2 == to.V2;
        return isReversed || from.V2 == to.V1;
    }

    public static bool IsNextEdge(Vector4 from, Vector4 to, out bool isReversed, float threshold)
    {
        var isNext = Near(End(from), Start(to), threshold);
        isReversed = !isNext && Near(End(from), End(to), threshold);
        return isReversed || isNext;
    }

    /// <summary>
    /// Returns the edges as one chain, beginning with the first triangle's first edge. Edges that don't continue the chain are left out.
    /// </summary>
    public static List<Edge> ReorderByAdjacentEdges(List<Edge> edges) =>
        Chain([.. edges.OrderBy(edge => edge.TriangleIndex)], IsNextEdge, static edge => edge with { V1 = edge.V2, V2 = edge.V1 });

    public static List<Vector4> ReorderByAdjacentEdges(List<Vector4> edges) =>
        Chain(
            [.. edges],
            static (Vector4 from, Vector4 to, out bool isReversed) => IsNextEdge(from, to, out isReversed, SamePointDistance),
            static edge => new(edge.Z, edge.W, edge.X, edge.Y)
        );

    /// <summary>Returns the corners of each group's outline, without their z.</summary>
    public static List<Vector2[]> GetOutlines(MeshData mesh) =>
        GetMeshBoundaryEdges(mesh).Select(edges => edges.Select(edge => MathUtil.SwizzleXY(mesh.Vertices[edge.V1])).ToArray());

    /// <summary>Returns the corners of the outline that unordered edges make.</summary>
    public static Vector2[] GetOutline(List<Vector4> edges) =>
        ReorderByAdjacentEdges(Distinct(edges, SamePointDistance)).Select(Start).ToArray();

    private delegate bool Continues<T>(T from, T to, out bool isReversed);

    private static List<T> Distinct<T>(List<T> edges, Func<T, T, bool> isSame)
    {
        var left = new List<T>(edges);
        for (var k = left.Count - 1; k > 0; k--)
        {
            var twin = left.FindLastIndex(k - 1, edge => isSame(edge, left[k]));
            if (twin < 0)
                continue;
            left.RemoveAt(k--);
            left.RemoveAt(twin);
        }
        return left;
    }

    private static List<T> Chain<T>(List<T> left, Continues<T> continues, Func<T, T> turnRound)
    {
        var chain = new List<T>();
        for (var next = 0; next >= 0 && left.Count > 0; )
        {
            chain.Add(left[next]);
            left.RemoveAt(next);
            var isReversed = false;
            next = left.FindIndex(edge => continues(chain[^1], edge, out isReversed));
            if (next >= 0 && isReversed)
                left[next] = turnRound(left[next]);
        }
        return chain;
    }

    private static Vector2 Start(Vector4 edge) => new(edge.X, edge.Y);

    private static Vector2 End(Vector4 edge) => new(edge.Z, edge.W);

    private static bool Near(Vector2 a, Vector2 b, float threshold) => Vector2.Distance(a, b) <= threshold;
}
