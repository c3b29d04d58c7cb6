using System.Numerics;

namespace Engine;

/// <summary>
/// A picture of a mesh of many drawings, painted once in white light. It is shown instead of the drawings until one of them changes. Its
/// pixels are as fine as the drawings', so that nobody sees the change from one to the other.
/// </summary>
internal sealed class MeshPicture : IDisposable
{
    // Frames that a mesh must stay unchanged before its picture is painted, without a graphics card.
    private const int RestFrames = 12;

    // Frames that a mesh must stay unchanged before its picture is painted, on a graphics card.
    private const int RestFramesOnCard = 3;

    // Frames without being seen after which a picture is removed.
    private const int MaxUnseenFrames = 120;

    // Without a graphics card, a picture is shown for this many frames while the view moves, even if its drawings change meanwhile.
    private const int MovingFrames = 2;

    // During a zoom, a picture is kept until its pixels are too large or too small by this many halvings.
    private const float MaxHalvingsOff = 0.7f;

    /// <summary>
    /// Holds all pictures, and removes those that are no longer seen. Without a graphics card, only one picture is painted in each frame,
    /// besides those that are repainted while the view moves.
    /// </summary>
    private sealed class Store : RuntimePart
    {
        public readonly List<MeshPicture> Painted = [];

        // All pictures are drawn on this one list, one after another. There are hundreds, and a list for each would take much memory.
        public readonly DrawList List = new();

        public long LastPaintedFrame = -1;

        protected internal override void Begin(Runtime runtime) =>
            runtime.At(
                FrameStep.Poll,
                () =>
                {
                    for (var i = Painted.Count - 1; i >= 0; i--)
                        if (GameClock.Frame - Painted[i]._seenIn > MaxUnseenFrames)
                            Painted[i].Dispose();
                }
            );
    }

    private readonly Store _store = Runtime.Part<Store>();
    private readonly DrawnParts _parts = new();
    private Texture? _texture;
    private long _changedIn = GameClock.Frame,
        _seenIn,
        _paintedIn;
    private bool _isStale = true,
        _isMoving;
    private int _copy;
    private Vector4 _place;
    private Vector2 _min = new(float.MaxValue),
        _max = new(float.MinValue);

    // Area that the picture covers, in the mesh's own units.
    private Area _area;

    /// <summary>Whether the picture can be shown. False while the drawings themselves must be drawn.</summary>
    public bool IsThere => _texture is not null && (!_isStale || _isMoving);

    /// <summary>Marks the picture as outdated, after its drawings have changed or moved.</summary>
    public void Alter() => (_isStale, _changedIn) = (true, GameClock.Frame);

    /// <summary>
    /// Must be called in each frame in which the mesh is seen. True when all drawings must be drawn on the list from `Begin` now.
    /// </summary>
    /// <param name="place">The mesh's origin in clip space.</param>
    /// <param name="halvings">How often the drawings must be halved in size until their pixels are as large as the screen's.</param>
    public bool Follow(Vector4 place, float halvings)
    {
        var isSoftware = Runtime.Current.Host.IsSoftware;
        (_isMoving, _place, _seenIn) = (place != _place && isSoftware, place, GameClock.Frame);
        var copy = MathF.Max(halvings + CopyChoice.Sharpening, 0);
        if (!_isStale && MathF.Abs(copy - _copy) < MaxHalvingsOff)
            return false;
        if (_texture is not null && _isMoving)
        {
            if (_seenIn - _paintedIn < MovingFrames)
                return false;
        }
        else if (
            _seenIn - _changedIn < (isSoftware ? RestFrames : RestFramesOnCard) && !_isMoving
            || isSoftware && _store.LastPaintedFrame == _seenIn
        )
            return false;
        else
            _store.LastPaintedFrame = _seenIn;
        (_copy, _paintedIn) = (CopyChoice.Nearest(copy), _seenIn);
        return true;
    }

    /// <summary>Begins a new picture that covers the box from `min` to `max`.</summary>
    /// <param name="anchor">The corner of a drawing. The picture's pixels are aligned with the drawing's.</param>
    /// <param name="pixelsInUnit">The drawings' pixels in one of the mesh's units.</param>
    public DrawList Begin(Vector2 min, Vector2 max, Vector2 anchor, float pixelsInUnit, out Vector4 x, out Vector4 y, out Vector4 origin)
    {
        // The picture never gets smaller, so that its texture can stay while drawings shrink and grow.
        (_min, _max) = (Vector2.Min(_min, min), Vector2.Max(_max, max));
        var pixels = pixelsInUnit / (1 << _copy);
        // A transparent rim of one pixel makes the picture's edge as soft as the drawings'.
        var (low, high) = ((_min - anchor) * pixels, (_max - anchor) * pixels);
        var from = new Vector2(MathF.Floor(low.X), MathF.Floor(low.Y)) - Vector2.One;
        var size = new Vector2(MathF.Ceiling(high.X), MathF.Ceiling(high.Y)) + Vector2.One - from;
        _area = new Area(anchor.X + from.X / pixels, anchor.Y + from.Y / pixels, size.X / pixels, size.Y / pixels);
        if (_texture is null || _texture.Width != (int)size.X || _texture.Height != (int)size.Y)
        {
            Dispose();
            _texture = new Texture((int)size.X, (int)size.Y);
            _store.Painted.Add(this);
        }
        (x, y) = (new Vector4(2 / _area.Width, 0, 0, 0), new Vector4(0, 2 / _area.Height, 0, 0));
        origin = new Vector4(-1, -1, 0, 1) - x * _area.X - y * _area.Y;
        _store.List.Begin(size);
        return _store.List;
    }

    public void End()
    {
        _parts.Find(_store.List);
        _isStale = !_texture!.Paint(_store.List);
    }

    /// <summary>Draws the painted picture, without its empty parts, instead of the mesh's drawings.</summary>
    /// <param name="x">One of the mesh's units to the right, as a vector in clip space. `y` is one unit upwards.</param>
    /// <param name="origin">The mesh's origin in clip space.</param>
    public void Draw(DrawList list, Vector4 x, Vector4 y, Vector4 origin, uint color, DrawEffect effect, float amount)
    {
        var corner = x * _area.X + y * _area.Y + origin;
        var whole = Runtime.Current.Host.UprightUv;
        foreach (var part in _parts.All)
            Upright.Draw(list, _texture!, corner, x * _area.Width, y * _area.Height, whole, color, effect, amount, part: part);
    }

    public void Dispose()
    {
        if (_texture is null)
            return;
        _texture.Dispose();
        _texture = null;
        _isStale = true;
        _store.Painted.Remove(this);
    }
}
