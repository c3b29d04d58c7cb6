using System.Numerics;
using System.Runtime.InteropServices;
using Engine;

namespace Verdanth;

/// <summary>
/// Hundreds of drawings that stand still on the map, as few meshes. From afar they grow, and those of a higher rank make room.
/// Woods are lit like those of the chunks.
/// </summary>
public sealed class StrewnDrawings(SceneObject parent, int sortingOrder, bool areWoods = false)
{
    // A drawing shrinks away while the share of those shown falls by this part, down to its rank.
    private const float Fading = 0.14f;

    // From this growth on drawings have drifted so far that others stand before them.
    private const float Drifted = 1.5f;

    private readonly List<Piece> _pieces = [];
    private readonly List<int> _shown = [];

    /// <summary>
    /// `Size` is the units that a cell of the drawing takes; `Rank` runs from 0, for those that stay longest, to 1. With each time its size
    /// that it grows, it moves by `Drift`. With a `Swell` above 0 it grows faster than the others, below 0 more slowly.
    /// </summary>
    public readonly record struct Mark(Vector2 Place, Sprite Sprite, float Size, float Rank, Vector2 Drift = default, float Swell = 0)
    {
        /// <summary>The ground that it covers once it has grown, while those with a rank below `share` are shown.</summary>
        public Area Grown(float growth, float share)
        {
            var grown = Swell == 0 ? growth : MathF.Pow(growth, 1 + Swell);
            var scale = Size / WorldSprite.PointsToUnit * grown * Math.Clamp((1 - Rank / share) / Fading, 0, 1);
            var low = Place + Drift * (growth - 1) + (Sprite.Drawn.Min - Sprite.Pivot * Sprite.Size) * scale;
            return Area.Between(low, low + Sprite.Drawn.Size * scale);
        }
    }

    /// <summary>
    /// The marks stand by their rank, so that a mesh needs only its first corners; `FromBehind` is the order of drawing, and `FromBehindAfar` that
    /// of those that have drifted.
    /// </summary>
    private sealed record Piece(WorldMesh Mesh, Vector2 Origin, Mark[] Marks, int[] FromBehind, int[] FromBehindAfar);

    /// <summary>Adds drawings that lie near one another, and are drawn only while in view. They show after the next `Scale`.</summary>
    public void Add(IEnumerable<Mark> all)
    {
        foreach (var page in all.OrderBy(static mark => mark.Rank).GroupBy(static mark => mark.Sprite.Texture))
        {
            Mark[] marks = [.. page];
            int[] fromBehind = [.. Enumerable.Range(0, marks.Length).OrderByDescending(i => marks[i].Place.Y)];
            int[] fromBehindAfar = [.. fromBehind.OrderByDescending(i => marks[i].Place.Y + marks[i].Drift.Y)];
            var mesh = SceneObject
                .Detached("marks")
                .Add(
                    new WorldMesh
                    {
                        Texture = page.Key,
                        SortingOrder = sortingOrder,
                        IsOfDrawings = true,
                        IsMoonlit = !areWoods,
                        HasPanes = areWoods,
                    }
                );
            var piece = new Piece(mesh, marks[fromBehind[0]].Place, marks, fromBehind, fromBehindAfar);
            var uvs = new List<Vector2>(marks.Length * 4);
            var pageSize = new Vector2(page.Key.Width, page.Key.Height);
            foreach (var mark in marks)
            {
                var upper = mark.Sprite.Pixels.Min / pageSize;
                var lower = mark.Sprite.Pixels.Max / pageSize;
                uvs.AddRange(new Vector2(upper.X, lower.Y), upper, new Vector2(lower.X, upper.Y), lower);
            }
            mesh.Set(new Vector3[marks.Length * 4], [], CollectionsMarshal.AsSpan(uvs));
            mesh.Owner.Place(parent);
            // Meshes of one order are sorted by their own place, the higher one behind.
            mesh.Owner.Position = new Vector3(piece.Origin, parent.Position.Z);
            _pieces.Add(piece);
        }
    }

    public void SetAlpha(float alpha)
    {
        foreach (var piece in _pieces)
            piece.Mesh.Color = Color.White.WithAlpha(alpha);
    }

    /// <summary>Draws them so many times as large, and only those whose rank is below `share`.</summary>
    public void Scale(float growth, float share)
    {
        foreach (var piece in _pieces)
        {
            var count = 0;
            for (; count < piece.Marks.Length && piece.Marks[count].Rank < share; count++)
            {
                var ground = piece.Marks[count].Grown(growth, share);
                var (low, high) = (ground.Min - piece.Origin, ground.Max - piece.Origin);
                var corners = piece.Mesh.Corners.Slice(count * 4, 4);
                corners[0] = new Vector3(low, 0);
                corners[1] = new Vector3(low.X, high.Y, 0);
                corners[2] = new Vector3(high, 0);
                corners[3] = new Vector3(high.X, low.Y, 0);
            }
            _shown.Clear();
            foreach (var i in growth < Drifted ? piece.FromBehind : piece.FromBehindAfar)
                if (i < count)
                    _shown.AddRange(i * 4, i * 4 + 1, i * 4 + 2, i * 4, i * 4 + 2, i * 4 + 3);
            piece.Mesh.SetTriangles(CollectionsMarshal.AsSpan(_shown));
            piece.Mesh.Move();
        }
    }
}
