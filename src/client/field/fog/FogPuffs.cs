using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>Many copies of a few drawings of clouds in a single mesh, put anew in each frame. Later ones cover earlier ones.</summary>
internal sealed class FogPuffs
{
    private readonly WorldMesh _mesh;

    // Of each drawing: its height to its width, and its place on the page.
    private readonly (float Height, Area Place)[] _drawings;
    private readonly Vector3[] _corners;
    private readonly Vector2[] _uvs;
    private readonly Color[] _colours;
    private readonly int[] _indices;
    private int _used;

    /// <summary>All drawings lie on one page.</summary>
    public FogPuffs(WorldMesh mesh, List<Sprite> drawings, int most)
    {
        _mesh = mesh;
        var page = drawings[0].Texture;
        var size = new Vector2(page.Width, page.Height);
        _drawings =
        [
            .. drawings.Select(drawing =>
                (drawing.Drawn.Height / drawing.Drawn.Width, Area.Between(drawing.Pixels.Min / size, drawing.Pixels.Max / size))
            ),
        ];
        _corners = new Vector3[most * 4];
        _uvs = new Vector2[most * 4];
        _colours = new Color[most * 4];
        _indices = new int[most * 6];
        for (var i = 0; i < most; i++)
        {
            var first = i * 4;
            ReadOnlySpan<int> indices = [first, first + 1, first + 2, first, first + 2, first + 3];
            indices.CopyTo(_indices.AsSpan(i * 6));
        }
        _mesh.Texture = page;
        _mesh.Set(_corners, []);
    }

    public void Begin() => _used = 0;

    /// <summary>What is too much is left out.</summary>
    public void Add(int drawing, Vector2 centre, float width, bool isMirrored, Color colour)
    {
        if (_used * 4 >= _corners.Length)
            return;
        var (height, place) = _drawings[drawing];
        var half = new Vector2(1, height) * width / 2;
        if (isMirrored)
            half.X = -half.X;
        var first = _used * 4;
        _corners[first] = new Vector3(centre - half, 0);
        _corners[first + 1] = new Vector3(centre.X - half.X, centre.Y + half.Y, 0);
        _corners[first + 2] = new Vector3(centre + half, 0);
        _corners[first + 3] = new Vector3(centre.X + half.X, centre.Y - half.Y, 0);
        // Pictures count from above.
        ReadOnlySpan<Vector2> uvs = [new(place.X, place.Top), place.Min, new(place.Right, place.Y), place.Max];
        uvs.CopyTo(_uvs.AsSpan(first));
        _colours.AsSpan(first, 4).Fill(colour);
        _used++;
    }

    /// <summary>Shows those that were added; `inView` is any place in view.</summary>
    public void End(Vector2 inView)
    {
        _corners.AsSpan(_used * 4).Fill(new Vector3(inView, 0));
        _mesh.Move(_corners);
        _mesh.Spread(_uvs);
        _mesh.Paint(_colours);
        _mesh.SetTriangles(_indices.AsSpan(0, _used * 6));
    }
}
