using System.Numerics;

namespace Engine;

/// <summary>
/// A piece of a texture that is laid along a line on the ground. A map has a hundred thousand corners of such bands, so they are not stored
/// here: the derived class supplies each row of corners when the band is drawn.
/// </summary>
public abstract class WorldBand(Texture texture) : WorldDrawn
{
    // The middle corner keeps the texture's lines smooth in bends.
    private const int CornersAcross = 3;

    private static int[] _indices = [];

    private uint _tint,
        _litWhite;
    private float _night;

    /// <summary>See `WorldMesh.Warmth`.</summary>
    public float Warmth { get; init; }

    /// <summary>See `WorldMesh.IsMoonlit`.</summary>
    public bool IsMoonlit { get; init; }

    /// <summary>Number of rows of corners along the band.</summary>
    protected abstract int Count { get; }

    /// <summary>
    /// A row of corners across the band. `Side` leads from its middle to its left edge, `Along` is the number of textures laid before it,
    /// and `Strength` is its alpha.
    /// </summary>
    protected readonly record struct Row(Vector2 Middle, Vector2 Side, float Along, float Strength);

    /// <summary>Returns a row of corners in the object's own space.</summary>
    protected abstract Row RowAt(int number);

    protected internal override void Draw(DrawList list, in ClipSpace space)
    {
        Light();
        ref readonly var toWorld = ref Owner.ToWorld;
        var x = space.Way(new Vector3(toWorld.M11, toWorld.M12, toWorld.M13));
        var y = space.Way(new Vector3(toWorld.M21, toWorld.M22, toWorld.M23));
        var origin = space.Point(toWorld.Translation);
        var vertices = list.Add(texture, Count * CornersAcross, Indices(Count));
        for (var i = 0; i < Count; i++)
        {
            var row = RowAt(i);
            var color = row.Strength == 1 ? _litWhite : WorldMesh.Shine(Color.White.WithAlpha(row.Strength).Packed, _tint, _night);
            for (var corner = 0; corner < CornersAcross; corner++)
            {
                var place = row.Middle + row.Side * (corner - 1);
                ref var vertex = ref vertices[i * CornersAcross + corner];
                vertex.Position = x * place.X + y * place.Y + origin;
                vertex.Uv = new Vector2(row.Along, corner / (CornersAcross - 1f));
                vertex.Color = color;
            }
        }
    }

    private void Light()
    {
        var view = WorldView.Current;
        if (Lit == view.Light)
            return;
        Lit = view.Light;
        _tint = Color.Mix(view.Ambient, view.WarmAmbient, Warmth).WithAlpha(1).Packed;
        _night = IsMoonlit ? view.Night : 0;
        _litWhite = WorldMesh.Shine(uint.MaxValue, _tint, _night);
    }

    // Returns the triangles' indices: two squares between each row and the next.
    private static ReadOnlySpan<int> Indices(int rows)
    {
        const int step = (CornersAcross - 1) * 6;
        var needed = (rows - 1) * step;
        if (_indices.Length < needed)
        {
            _indices = new int[needed];
            for (var i = 0; i < needed; i += 6)
            {
                var before = i / step * CornersAcross + i % step / 6;
                var after = before + CornersAcross;
                ReadOnlySpan<int> square = [before, after, after + 1, before, after + 1, before + 1];
                square.CopyTo(_indices.AsSpan(i));
            }
        }
        return _indices.AsSpan(0, needed);
    }
}
