using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>
/// Makes solids with upright sides over a convex outline on the ground. The outline's corners are given counter-clockwise.
/// </summary>
public static class Prism
{
    public static List<Face> Faces(ReadOnlySpan<Vector3> foot, float height, SKColor side, SKColor top)
    {
        var faces = new List<Face>(foot.Length + 1);
        var up = new Vector3(0, 0, height);
        for (var i = 0; i < foot.Length; i++)
        {
            var next = foot[(i + 1) % foot.Length];
            faces.Add(new Face([foot[i], next, next + up, foot[i] + up], side));
        }
        var lid = foot.ToArray();
        for (var i = 0; i < lid.Length; i++)
            lid[i] += up;
        faces.Add(new Face(lid, top) { Tone = Tones.Top });
        return faces;
    }

    /// <summary>Returns the shapes that make up the shadow of a solid with upright sides over the outline `foot`.</summary>
    public static IEnumerable<Vector3[]> Shadow(Vector3[] foot, float height)
    {
        var near = Array.ConvertAll(foot, Grid.Shadow);
        var far = Array.ConvertAll(foot, corner => Grid.Shadow(corner with { Z = corner.Z + height }));
        yield return near;
        yield return far;
        for (var i = 0; i < foot.Length; i++)
        {
            var next = (i + 1) % foot.Length;
            yield return [near[i], near[next], far[next], far[i]];
        }
    }
}
