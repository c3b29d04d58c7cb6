using System.Numerics;

namespace Engine;

/// <summary>
/// What a mesh of many drawings looks like: drawn once, in white light, and shown in their place until one of them changes. Its pixels are as
/// fine as those of the drawings' own copies, so that nobody sees the one take the others' place.
/// </summary>
internal sealed class MeshPicture : IDisposable
{
    // Frames without a change before it is worth a picture, the same on a graphics card, and without being seen before that goes.
    private const int Rest = 12;
    private const int RestOnCard = 3;
    private const int Patience = 120;

    // While the view moves, all of the screen is drawn anew. Without a card a picture then serves for so many frames though its drawings change.
    private const int MovingFrames = 2;

    // It stays while the view comes nearer or goes away, until its pixels are so many halvings off.
    private const float CopyLeeway = 0.7f;

    /// <summary>All that are there. Without a graphics card only one is begun in each frame.</summary>
    private sealed class Store : RuntimePart
    {
        public readonly List<MeshPicture> Painted = [];

        // One after the other is drawn on it. There are hundreds, and each would keep room for all its drawings.
        public readonly DrawList List = new();

        public long LastTurn = -1;

        protected internal override void Begin(Runtime runtime) =>
            runtime.At(
                FrameStep.Poll,
                () =>
                {
                    for (var i = Painted.Count - 1; i >= 0; i--)
                        if (GameClock.Frame - Painted[i]._seenIn > Patience)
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

    // What it covers, in the mesh's own units.
    private Area _area;

    /// <summary>False while the drawings themselves are to be drawn.</summary>
    public bool IsThere => _texture is not null && (!_isStale || _isMoving);

    /// <summary>The drawings are others now, or have moved.</summary>
    public void Alter() => (_isStale, _changedIn) = (true, GameClock.Frame);

    /// <summary>To be told of each frame in which the mesh is seen. True when all of it is to be drawn on `Begin` now.</summary>
    /// <param name="place">Where it lies on the screen.</param>
    /// <param name="halvings">How often its drawings' pixels would have to be halved to be as large as the screen's.</param>
    public bool Follow(Vector4 place, float halvings)
    {
        var isSoftware = Runtime.Current.Host.IsSoftware;
        (_isMoving, _place, _seenIn) = (place != _place && isSoftware, place, GameClock.Frame);
        var copy = MathF.Max(halvings + CopyChoice.Sharpening, 0);
        if (!_isStale && MathF.Abs(copy - _copy) < CopyLeeway)
            return false;
        if (_texture is not null && _isMoving)
        {
            if (_seenIn - _paintedIn < MovingFrames)
                return false;
        }
        else if (_seenIn - _changedIn < (isSoftware ? Rest : RestOnCard) && !_isMoving || isSoftware && _store.LastTurn == _seenIn)
            return false;
        else
            _store.LastTurn = _seenIn;
        (_copy, _paintedIn) = (CopyChoice.Nearest(copy), _seenIn);
        return true;
    }

    /// <summary>Begins a new one that covers this box.</summary>
    /// <param name="anchor">Where a pixel of the drawings begins.</param>
    /// <param name="pixelsInUnit">Of the drawings.</param>
    public DrawList Begin(Vector2 min, Vector2 max, Vector2 anchor, float pixelsInUnit, out Vector4 x, out Vector4 y, out Vector4 origin)
    {
        // It keeps its size while drawings shrink and grow.
        (_min, _max) = (Vector2.Min(_min, min), Vector2.Max(_max, max));
        var pixels = pixelsInUnit / (1 << _copy);
        // A clear rim, so that its edge is as soft as theirs.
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

    /// <summary>Draws it in its drawings' place. Much of it may be empty, and that is left out.</summary>
    /// <param name="x">In clip space, the way of one of the mesh's units to the right; `y` is up, and `origin` its own place.</param>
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
