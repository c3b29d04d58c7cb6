using System.Numerics;

namespace Engine;

/// <summary>A line on the ground through any number of points: paths of marches, borders, selections.</summary>
public sealed class WorldLine : WorldDrawn
{
    private readonly Strip _strip = new();
    private Vector3[] _points = [],
        _placed = [];
    private int _count;
    private float _width = 0.1f,
        _textureLength = 1,
        _textureShift;
    private bool _ofWorld,
        _isClosed;
    private Color _startColor = Color.White,
        _endColor = Color.White;
    private Texture? _texture;
    private Func<float, Color>? _color;

    /// <summary>In units of the world.</summary>
    public float Width
    {
        get => _width;
        set => Reshape(ref _width, value);
    }

    public Color StartColor
    {
        get => _startColor;
        set => Repaint(ref _startColor, value);
    }
    public Color EndColor
    {
        get => _endColor;
        set => Repaint(ref _endColor, value);
    }

    /// <summary>Sets the colour of both ends, and returns that of the start.</summary>
    public Color Color
    {
        get => StartColor;
        set => StartColor = EndColor = value;
    }

    /// <summary>
    /// Whether the light of the hour falls on the line. True for rivers and roads, false for lines that only mark something.
    /// </summary>
    public bool IsLit { get; set; }

    /// <summary>Whether the last point is joined to the first.</summary>
    public bool IsClosed
    {
        get => _isClosed;
        set => Repaint(ref _isClosed, value);
    }

    /// <summary>True when the points are in the world's space, so that the object's own position does not matter.</summary>
    public bool OfWorld
    {
        get => _ofWorld;
        set => Reshape(ref _ofWorld, value);
    }

    /// <summary>Picture laid along the line; null for plain colour. It is laid more than once only if the texture repeats.</summary>
    public Texture? Texture
    {
        get => _texture;
        set => Repaint(ref _texture, value);
    }

    /// <summary>Length of the line that the texture covers once, in units.</summary>
    public float TextureLength
    {
        get => _textureLength;
        set => Repaint(ref _textureLength, value);
    }

    /// <summary>Moves the texture along the line, as for marching arrows; 1 moves it by `TextureLength`.</summary>
    public float TextureShift
    {
        get => _textureShift;
        set => Repaint(ref _textureShift, value);
    }

    public ReadOnlySpan<Vector3> Points => _points.AsSpan(0, _count);

    public void SetPoints(ReadOnlySpan<Vector3> points)
    {
        if (_points.Length < points.Length)
            _points = new Vector3[points.Length];
        points.CopyTo(_points);
        _count = points.Length;
        Change();
    }

    protected override (Vector3 Min, Vector3 Max) Measure()
    {
        if (_count == 0)
            return (Owner.Position, Owner.Position);
        if (_placed.Length < _count)
            _placed = new Vector3[_points.Length];
        var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        ref readonly var toWorld = ref Owner.ToWorld;
        for (var i = 0; i < _count; i++)
        {
            var point = _placed[i] = _ofWorld ? _points[i] : Vector3.Transform(_points[i], toWorld);
            (min, max) = (Vector3.Min(min, point), Vector3.Max(max, point));
        }
        var rim = new Vector3(_width, _width, 0);
        return (min - rim, max + rim);
    }

    protected internal override void Draw(DrawList list, in ClipSpace space)
    {
        if (_count < 2 || _width <= 0 || StartColor.A <= 0 && EndColor.A <= 0)
            return;
        _color ??= part => Color.Mix(StartColor, EndColor, part) * (IsLit ? WorldView.Current.Ambient.WithAlpha(1) : Color.White);
        _strip.Draw(
            list,
            space,
            _placed.AsSpan(0, _count),
            _width,
            IsClosed,
            Texture ?? Texture.White,
            _color,
            Texture is null ? default : new Vector2(TextureLength, -TextureShift)
        );
    }
}
