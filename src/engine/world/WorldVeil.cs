using System.Numerics;

namespace Engine;

/// <summary>
/// Colour over the whole width of the screen, at its place in the world's order: haze, or the blue of the night. In software, objects that
/// it hides completely are not drawn.
/// </summary>
public sealed class WorldVeil : WorldDrawn
{
    private static readonly int[] Quad = [0, 1, 2, 0, 2, 3];

    private Color _lower,
        _upper;

    /// <summary>Lower edge, as a fraction of the screen's height.</summary>
    public float From { get; set; }

    /// <summary>Upper edge, as a fraction of the screen's height.</summary>
    public float To { get; set; } = 1;

    /// <summary>Colour at the lower edge.</summary>
    public Color Lower
    {
        get => _lower;
        set => Repaint(ref _lower, value);
    }

    /// <summary>Colour at the upper edge.</summary>
    public Color Upper
    {
        get => _upper;
        set => Repaint(ref _upper, value);
    }

    /// <summary>Whether the light of the hour falls on the veil.</summary>
    public bool IsLit { get; set; }

    // Covers the whole map, since the veil is always in view.
    protected override (Vector3 Min, Vector3 Max) Measure() => (new Vector3(-1e6f, -1e6f, 0), new Vector3(1e6f, 1e6f, 0));

    protected internal override void Draw(DrawList list, in ClipSpace space)
    {
        if (_lower.A <= 0 && _upper.A <= 0)
            return;
        var light = IsLit ? WorldView.Current.Ambient.WithAlpha(1) : Color.White;
        // A graphics card mixes the veil into the drawings below, with an edge's colour also beyond that edge. So an edge inside the screen
        // must be transparent.
        var endsClear = (From == 0 || _lower.A == 0) && (To == 1 || _upper.A == 0);
        if (!Runtime.Current.Host.IsSoftware && endsClear && list.Add(new Veil(Parts(_lower * light), Parts(_upper * light), From, To)))
            return;
        if (_lower.A == 1 && _upper.A == 1 && (From, To) == (0, 1))
            list.Hide(new Area(0, 0, list.Size.X, list.Size.Y));
        var (from, to) = (From * 2 - 1, To * 2 - 1);
        var vertices = list.Add(Texture.White, 4, Quad);
        for (var i = 0; i < vertices.Length; i++)
        {
            var isUpper = i is 1 or 2;
            vertices[i].Position = new Vector4(i < 2 ? -1 : 1, isUpper ? to : from, 0, 1);
            vertices[i].Color = ((isUpper ? _upper : _lower) * light).Packed;
            vertices[i].Uv = default;
        }
    }

    private static Vector4 Parts(Color colour) => new(colour.R * colour.A, colour.G * colour.A, colour.B * colour.A, colour.A);
}
