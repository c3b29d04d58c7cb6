using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>Many copies of one drawing of a cloud in a single mesh, put anew in each frame. Later ones cover earlier ones.</summary>
internal sealed class FogPuffs
{
    private readonly WorldMesh _mesh;
    private readonly Vector2 _shape;
    private readonly Vector3[] _corners;
    private readonly Color[] _colours;
    private readonly int[] _indices;
    private int _used;

    public FogPuffs(WorldMesh mesh, Sprite puff, int most)
    {
        _mesh = mesh;
        _shape = puff.Drawn.Size / puff.Drawn.Width;
        _corners = new Vector3[most * 4];
        _colours = new Color[most * 4];
        _indices = new int[most * 6];
        var page = new Vector2(puff.Texture.Width, puff.Texture.Height);
        var (upper, lower) = (puff.Pixels.Min / page, puff.Pixels.Max / page);
        var uvs = new Vector2[most * 4];
        for (var i = 0; i < most; i++)
        {
            var first = i * 4;
            ReadOnlySpan<int> indices = [first, first + 1, first + 2, first, first + 2, first + 3];
            indices.CopyTo(_indices.AsSpan(i * 6));
            ReadOnlySpan<Vector2> places = [new(upper.X, lower.Y), upper, new(lower.X, upper.Y), lower];
            places.CopyTo(uvs.AsSpan(first));
        }
        _mesh.Texture = puff.Texture;
        _mesh.Set(_corners, [], uvs);
    }

    public void Begin() => _used = 0;

    /// <summary>What is too much is left out.</summary>
    public void Add(Vector2 centre, float width, bool isMirrored, Color colour)
    {
        if (_used * 4 >= _corners.Length)
            return;
        var half = _shape * width / 2;
        if (isMirrored)
            half.X = -half.X;
        var first = _used * 4;
        _corners[first] = new Vector3(centre - half, 0);
        _corners[first + 1] = new Vector3(centre.X - half.X, centre.Y + half.Y, 0);
        _corners[first + 2] = new Vector3(centre + half, 0);
        _corners[first + 3] = new Vector3(centre.X + half.X, centre.Y - half.Y, 0);
        _colours.AsSpan(first, 4).Fill(colour);
        _used++;
    }

    /// <summary>Shows those that were added; `inView` is any place in view.</summary>
    public void End(Vector2 inView)
    {
        _corners.AsSpan(_used * 4).Fill(new Vector3(inView, 0));
        _mesh.Move(_corners);
        _mesh.Paint(_colours);
        _mesh.SetTriangles(_indices.AsSpan(0, _used * 6));
    }
}
