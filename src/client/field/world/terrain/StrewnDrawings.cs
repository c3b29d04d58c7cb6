using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// Hundreds of drawings that stand still on the map, as few meshes. From afar they grow, and those of a higher rank make room.
/// </summary>
public sealed class StrewnDrawings(SceneObject parent, int sortingOrder)
{
    // A drawing shrinks away while the share of those shown passes this much of its rank.
    private const float Fading = 0.1f;

    private readonly List<Piece> _pieces = [];
    private readonly List<int> _shown = [];

    /// <summary>`Size` is the units that a cell of the drawing takes; `Rank` runs from 0, for those that stay longest, to 1.</summary>
    public readonly record struct Mark(Vector2 Place, Sprite Sprite, float Size, float Rank);

    private sealed record Piece(WorldMesh Mesh, Mark[] Marks, Vector3[] Corners);

    /// <summary>Adds drawings that lie near one another, and are drawn only while in view. They show after the next `Scale`.</summary>
    public void Add(IEnumerable<Mark> marks)
    {
        // The lower ones cover the upper ones.
        foreach (var page in marks.OrderByDescending(static mark => mark.Place.Y).GroupBy(static mark => mark.Sprite.Texture))
        {
            var mesh = SceneObject.Detached("marks").Add(new WorldMesh { Texture = page.Key, SortingOrder = sortingOrder });
            var piece = new Piece(mesh, [.. page], new Vector3[page.Count() * 4]);
            var indices = new List<int>();
            var uvs = new List<Vector2>();
            var pageSize = new Vector2(page.Key.Width, page.Key.Height);
            foreach (var mark in piece.Marks)
            {
                var first = uvs.Count;
                indices.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
                var upper = mark.Sprite.Pixels.Min / pageSize;
                var lower = mark.Sprite.Pixels.Max / pageSize;
                uvs.AddRange([new Vector2(upper.X, lower.Y), upper, new Vector2(lower.X, upper.Y), lower]);
            }
            mesh.Set(piece.Corners, [.. indices], [.. uvs]);
            mesh.Owner.Place(parent);
            // Meshes of one order are sorted by their own place, the higher one behind.
            mesh.Owner.Position = new Vector3(piece.Marks[0].Place, parent.Position.Z);
            _pieces.Add(piece);
        }
    }

    /// <summary>Draws them so many times as large, and only those whose rank is below `share`.</summary>
    public void Scale(float growth, float share)
    {
        foreach (var piece in _pieces)
        {
            var origin = piece.Marks[0].Place;
            _shown.Clear();
            for (var i = 0; i < piece.Marks.Length; i++)
            {
                var (place, sprite, size, rank) = piece.Marks[i];
                var scale = size / WorldSprite.PointsToUnit * growth * Math.Clamp((share - rank) / Fading, 0, 1);
                if (scale > 0)
                    _shown.AddRange([i * 4, i * 4 + 1, i * 4 + 2, i * 4, i * 4 + 2, i * 4 + 3]);
                var low = place + (sprite.Drawn.Min - sprite.Pivot * sprite.Size) * scale - origin;
                var high = low + sprite.Drawn.Size * scale;
                var corners = piece.Corners.AsSpan(i * 4, 4);
                corners[0] = new Vector3(low, 0);
                corners[1] = new Vector3(low.X, high.Y, 0);
                corners[2] = new Vector3(high, 0);
                corners[3] = new Vector3(high.X, low.Y, 0);
            }
            piece.Mesh.Move(piece.Corners);
            piece.Mesh.SetTriangles(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_shown));
        }
    }
}
