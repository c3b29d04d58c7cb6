using System.Numerics;
using System.Runtime.InteropServices;

namespace Verdanth;

/// <summary>
/// Collects coloured patches of ground and makes meshes of them. Each mesh covers a square, and is drawn only while the camera shows it.
/// </summary>
/// <param name="pictureSize">The side of the square that one repetition of the texture covers, in map units.</param>
public sealed class GroundSheet(float pictureSize)
{
    private const float PieceSide = 2000;

    private readonly Dictionary<(int X, int Y), Piece> _pieces = [];

    public readonly record struct Corner(Vector2 Place, Color Colour);

    /// <summary>Adds a convex patch. Its corners go around it in order.</summary>
    public void Add(params ReadOnlySpan<Corner> corners)
    {
        var key = ((int)MathF.Floor(corners[0].Place.X / PieceSide), (int)MathF.Floor(corners[0].Place.Y / PieceSide));
        if (!_pieces.TryGetValue(key, out var piece))
            _pieces[key] = piece = new Piece();
        var (first, last) = (piece.IndexOf(corners[0]), piece.IndexOf(corners[1]));
        for (var i = 2; i < corners.Length; i++)
        {
            var next = piece.IndexOf(corners[i]);
            piece.Indices.AddRange(first, last, next);
            last = next;
        }
    }

    public List<WorldMesh> Lay(SceneObject parent, string name, int order)
    {
        var meshes = new List<WorldMesh>();
        var origin = parent.Position;
        foreach (var piece in _pieces.Values)
        {
            var mesh = SceneObject.Detached(name).Add(new WorldMesh { SortingOrder = order });
            mesh.Set(
                CollectionsMarshal.AsSpan(piece.Corners.ConvertAll(corner => new Vector3(corner.Place, 0) - origin)),
                CollectionsMarshal.AsSpan(piece.Indices),
                // A texture's y runs downwards, the map's y upwards.
                CollectionsMarshal.AsSpan(piece.Corners.ConvertAll(corner => new Vector2(corner.Place.X, -corner.Place.Y) / pictureSize)),
                CollectionsMarshal.AsSpan(piece.Corners.ConvertAll(static corner => corner.Colour))
            );
            mesh.Owner.Place(parent);
            meshes.Add(mesh);
        }
        return meshes;
    }

    private sealed class Piece
    {
        private readonly Dictionary<Vector2, int> _known = [];

        public List<Corner> Corners { get; } = [];
        public List<int> Indices { get; } = [];

        public int IndexOf(Corner corner)
        {
            ref var index = ref CollectionsMarshal.GetValueRefOrAddDefault(_known, corner.Place, out var isKnown);
            if (isKnown)
                return index;
            index = Corners.Count;
            Corners.Add(corner);
            return index;
        }
    }
}
