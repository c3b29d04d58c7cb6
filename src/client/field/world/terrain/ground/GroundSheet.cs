using System.Numerics;
using System.Runtime.InteropServices;
using Engine;

namespace Verdanth;

/// <summary>Gathers coloured patches of ground, and makes square pieces of them, so that only what is in view is drawn.</summary>
/// <param name="pictureSize">Units of the map that one picture of the texture covers.</param>
public sealed class GroundSheet(float pictureSize)
{
    private const float PieceSize = 2000;

    private readonly Dictionary<(int X, int Y), Piece> _pieces = [];

    public readonly record struct Corner(Vector2 Place, Color Colour);

    /// <summary>A patch without dents, its corners in turn.</summary>
    public void Add(params ReadOnlySpan<Corner> corners)
    {
        var key = ((int)MathF.Floor(corners[0].Place.X / PieceSize), (int)MathF.Floor(corners[0].Place.Y / PieceSize));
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
                // Pictures count from above.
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
