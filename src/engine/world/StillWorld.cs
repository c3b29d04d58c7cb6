using System.Numerics;

namespace Engine;

/// <summary>
/// A picture of everything that stands still in the world, painted once for the view and some ground around it. While the view moves over
/// that ground, the picture is drawn in place of many layers, and only what has changed is repainted. While the view rests, the picture
/// looks exactly like the layers, pixel for pixel.
/// </summary>
/// <param name="isSolid">
/// False for drawings over the land that let it shine through. In software such a picture is used only while the view moves.
/// </param>
/// <param name="margin">
/// Ground shown beyond each edge of the screen, as a fraction of the screen's size. While the view moves, all of it lies ahead.
/// </param>
internal sealed class StillWorld(bool isSolid = true, float margin = 0.11f) : IDisposable
{
    // Relative change of the lens's height that counts as a rounding error, not as a zoom.
    private const float HeightTolerance = 1e-5f;

    // During a zoom a picture is painted only if it will serve for at least this many more frames.
    private const int MinZoomFrames = 3;

    // Fraction of the picture's size that is left free at its edges during a zoom, against rounding errors.
    private const float EdgeMargin = 0.002f;

    // How large the picture's pixels may become during a zoom, as a multiple of the screen's.
    private const float MaxPixelSize = 1.06f;

    // When more than this fraction of the picture's ground has changed, the change counts as a large one.
    private const float LargeChange = 0.25f;

    // Pixels on a side of the squares in which the picture is drawn while the view rests. Only squares that were repainted differ from the
    // last frame then.
    private const int SquarePixels = 2 * TileArea.Side;

    private static readonly Vector2[] Edges = [new(-1, -1), new(-1, 1), new(1, 1), new(1, -1)];

    // Each corner's place on the ground, divided by its distance from the lens: so the picture is drawn in perspective.
    private readonly Vector4[] _corners = new Vector4[4];
    private readonly DrawList _list = new(),
        _repaintList = new();

    // The parts that are not empty, for a picture that is not solid.
    private readonly DrawnParts _parts = new();
    private Texture? _texture;
    private Matrix4x4 _toPicture,
        _paintedFor,
        _last;
    private Vector2 _screen;
    private Vector3 _place;

    // Height of the lens at which the picture's pixels are as large as the screen's.
    private float _sharpFrom;

    // Width of a pixel of the screen, in pixels of the picture, when the picture was painted.
    private float _fineness = 1;

    // The picture's pixel that lay in the screen's lower left corner when it was painted.
    private Vector2 _corner;

    // Repaints of each square since the picture was made, row by row from the upper left.
    private byte[] _repaints = [];
    private int _columns;
    private double _paintedAt;
    private int _light;
    private bool _isStale = true,
        _wasMuch;
    private Area? _altered,
        _repaintedPixels;

    /// <summary>Ground that the picture shows, or will show once it is painted.</summary>
    public Area Ground { get; private set; }

    /// <summary>Part of `Ground` that must be painted.</summary>
    public Area Missing { get; private set; }

    /// <summary>
    /// True while the camera does not zoom. The picture then shows everything that stands still; during a zoom, only what also keeps its
    /// size on the ground.
    /// </summary>
    public bool IsLevel { get; private set; } = true;

    /// <summary>Marks a part of the ground as changed, to be repainted.</summary>
    public void Alter(Area ground)
    {
        if (!ground.Overlaps(Ground))
            return;
        ground = ground.Intersect(Ground);
        _altered = _altered is { } other ? Area.Between(Vector2.Min(other.Min, ground.Min), Vector2.Max(other.Max, ground.Max)) : ground;
    }

    /// <summary>
    /// Must be called in each frame. Chooses what the picture has to show, and returns whether it can be used. False while the view, or
    /// much of what it shows, changes too fast: the next frame could not reuse the picture.
    /// </summary>
    /// <param name="light">A number that changes whenever everything looks different.</param>
    /// <param name="isFirm">Whether some objects keep their size on the ground during a zoom, so that a picture of them can serve.</param>
    public bool Follow(Lens lens, int light, bool isFirm, out bool isReady)
    {
        var place = lens.Owner.Position;
        var way = place - _place;
        var isTurned = _screen != Screen.Size || !IsAlike(lens.ToClip, _last);
        var isLevel = IsSameHeight(place.Z, _place.Z);
        var isResting = lens.ToClip == _last;
        var isMuch = light != _light || _altered is { } all && all.Width * all.Height > Ground.Width * Ground.Height * LargeChange;
        // After a large change in a single frame, the picture is repainted at once, as when woods begin to grow with a zoom or clouds drift
        // on by a step. If the next frame brings a large change too, no picture is used: it would have to be repainted in every frame.
        var isCalm = !isTurned && !(isMuch && _wasMuch) && (isLevel || isFirm);
        _wasMuch = isMuch;
        (_screen, _light, _last, _place) = (Screen.Size, light, lens.ToClip, place);
        _isStale |= !isCalm || isMuch || isLevel != IsLevel;
        IsLevel = isLevel;
        isReady = false;
        if (isResting && !isSolid && Runtime.Current.Host.IsSoftware)
            return false;
        var isThere = !_isStale && (isResting ? lens.ToClip == _paintedFor : Serves(lens, place, isLevel));
        isReady = isThere && _altered is null;
        if (isThere && _altered is { } some)
            (Missing, _repaintedPixels) = (some, PixelsOf(some));
        else if (isCalm && !isThere)
        {
            if (isLevel)
                Aim(lens, isResting ? Vector2.Zero : Geometry.Direction(new Vector2(way.X, way.Y)));
            else
                isCalm = AimAlong(lens, way);
        }
        _altered = null;
        _isStale |= !isCalm;
        return isCalm;
    }

    // Whether the matrices are alike but for the lens's place, which only changes the fourth row.
    private static bool IsAlike(in Matrix4x4 one, in Matrix4x4 other) => one.X == other.X && one.Y == other.Y && one.Z == other.Z;

    private static bool IsSameHeight(float one, float other) => MathF.Abs(one - other) <= MathF.Abs(other) * HeightTolerance;

    // Chooses which ground the next picture shows, for a view that keeps its height. `ahead` is the direction in which it moves.
    private void Aim(Lens lens, Vector2 ahead)
    {
        var around = MakeRoom();
        var shift = new Vector2(MathF.Round(ahead.X * around.X), MathF.Round(ahead.Y * around.Y));
        Show(lens, lens.Owner.Position, 1, shift);
        _paintedFor = lens.ToClip;
        _corner = around - shift;
        _columns = (int)MathF.Ceiling(_screen.X / SquarePixels);
        _repaints = new byte[_columns * (int)MathF.Ceiling(_screen.Y / SquarePixels)];
    }

    // Chooses which ground the next picture shows during a zoom. False when the picture would not serve long enough.
    private bool AimAlong(Lens lens, Vector3 way)
    {
        MakeRoom();
        var fineness = new Vector2(_texture!.Width, _texture.Height) / _screen;
        var most = MathF.Min(fineness.X, fineness.Y) * (1 - EdgeMargin);
        var place = lens.Owner.Position;
        // The point of the ground that the zoom keeps in its place on the screen.
        var still = lens.GroundPoint(Vector2.Clamp(lens.ToScreen(place - way * (place.Z / way.Z)), Vector2.Zero, _screen));
        var isLeaving = MathF.Abs(place.Z) > MathF.Abs(place.Z - way.Z);
        Show(lens, isLeaving ? still + (place - still) * (most * MaxPixelSize) : place, most, Vector2.Zero);
        (_paintedFor, _repaints) = (default, []);
        return Serves(lens, place + way * MinZoomFrames, isLevel: false);
    }

    /// <summary>
    /// Begins a picture of the present view that stays the same wherever the lens goes. The picture is finer than the screen when the
    /// camera will come nearer, and otherwise shows some more ground around.
    /// </summary>
    public DrawList BeginLasting(Lens lens, bool isNearing, out ClipSpace space)
    {
        _screen = Screen.Size;
        MakeRoom();
        _texture!.IsSolid = false;
        var fineness = new Vector2(_texture.Width, _texture.Height) / _screen;
        Show(lens, lens.Owner.Position, isNearing ? MathF.Min(fineness.X, fineness.Y) * (1 - EdgeMargin) : 1, Vector2.Zero);
        return Begin(lens, out space);
    }

    /// <summary>Paints what has been drawn so far, and empties the list for what comes over it.</summary>
    public void GoOnLasting()
    {
        _texture!.Paint(_list);
        _list.Begin(_list.Size, _fineness);
        _list.GoesOn = true;
    }

    /// <summary>Adds the canvases up to `last` in the drawing order, such as names on the map, to the picture, and finishes it.</summary>
    public void EndLasting(in WorldOrder last)
    {
        _repaintList.Begin(_screen);
        Drawing.Current.DrawCanvases(_repaintList, last);
        var (first, part) = (_list.VertexCount, _screen / _list.Size * _fineness);
        _list.Append(_repaintList);
        foreach (ref var corner in _list.From(first))
            corner.Position *= new Vector4(part, 1, 1);
        _texture!.Paint(_list);
        // Frees the triangles' memory: the picture is finished, and the world's new look needs memory too.
        Forget();
    }

    /// <summary>Draws the picture from `BeginLasting` over the present view, on the ground that it shows.</summary>
    public void DrawLasting(DrawList list, Lens lens, float alpha)
    {
        if (alpha >= 1 && Covers(lens, lens.Owner.Position))
            list.Hide(new Area(0, 0, list.Size.X, list.Size.Y));
        var (corner, right, up) = Lie(lens);
        Upright.Draw(list, _texture!, corner, right, up, Runtime.Current.Host.UprightUv, Color.White.WithAlpha(alpha).Packed);
    }

    // Returns the picture's lower left corner, and the vectors along its lower and left edge, in clip space.
    private (Vector4 Corner, Vector4 Right, Vector4 Up) Lie(Lens lens)
    {
        var corner = Vector4.Transform(_corners[0], lens.ToClip);
        return (corner, Vector4.Transform(_corners[3], lens.ToClip) - corner, Vector4.Transform(_corners[1], lens.ToClip) - corner);
    }

    // Makes the texture, unless it has the right size. Returns the pixels beyond each edge of the screen.
    private Vector2 MakeRoom()
    {
        var around = new Vector2(MathF.Round(_screen.X * margin), MathF.Round(_screen.Y * margin));
        var size = _screen + around * 2;
        if (_texture is null || _texture.Width != (int)size.X || _texture.Height != (int)size.Y)
        {
            _texture?.Dispose();
            _texture = new Texture((int)size.X, (int)size.Y) { IsSolid = isSolid };
        }
        return around;
    }

    // Sets what the picture shows: the view from `place` and some more, shifted by `shift` pixels, with pixels that are `fineness` times as
    // fine as the screen's.
    private void Show(Lens lens, Vector3 place, float fineness, Vector2 shift)
    {
        var size = new Vector2(_texture!.Width, _texture.Height);
        var (part, offset) = (_screen / size * fineness, -2 * shift / size);
        _toPicture =
            Matrix4x4.CreateTranslation(lens.Owner.Position - place)
            * lens.ToClip
            * new Matrix4x4(part.X, 0, 0, 0, 0, part.Y, 0, 0, 0, 0, 1, 0, offset.X, offset.Y, 0, 1);
        (_sharpFrom, _fineness) = (place.Z / fineness, fineness);
        var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        for (var i = 0; i < 4; i++)
        {
            var ground = GroundFrom(lens, place, _screen / 2 + shift + Edges[i] * size / 2 / fineness);
            _corners[i] = new Vector4(ground, 1) / Vector4.Transform(new Vector4(ground, 1), _toPicture).W;
            (min, max) = (Vector2.Min(min, new Vector2(ground.X, ground.Y)), Vector2.Max(max, new Vector2(ground.X, ground.Y)));
        }
        Ground = Missing = Area.Between(min, max);
        _repaintedPixels = null;
    }

    // Returns the ground that the lens would see at a point of the screen if it were at `place`.
    private static Vector3 GroundFrom(Lens lens, Vector3 place, Vector2 screen)
    {
        var own = lens.Owner.Position;
        return place + (lens.GroundPoint(screen) - own) * (place.Z / own.Z);
    }

    private Area PixelsOf(Area ground)
    {
        var size = new Vector2(_texture!.Width, _texture.Height);
        var (min, max) = (size, Vector2.Zero);
        foreach (var edge in Edges)
        {
            var seen = Vector4.Transform(new Vector4(ground.Centre + edge * ground.Size / 2, 0, 1), _toPicture);
            var pixel = (new Vector2(seen.X, seen.Y) / seen.W + Vector2.One) / 2 * size;
            (min, max) = (Vector2.Min(min, pixel), Vector2.Max(max, pixel));
        }
        return Area.Between(new Vector2(MathF.Floor(min.X), MathF.Floor(min.Y)), new Vector2(MathF.Ceiling(max.X), MathF.Ceiling(max.Y)));
    }

    // Whether the picture shows all that the lens would see from `place`, and sharply enough.
    private bool Serves(Lens lens, Vector3 place, bool isLevel)
    {
        if (
            isLevel ? !IsSameHeight(place.Z, _sharpFrom) : MathF.Abs(place.Z) * MaxPixelSize < MathF.Abs(_sharpFrom) * (1 - HeightTolerance)
        )
            return false;
        return Covers(lens, place);
    }

    // Whether the picture shows all that the lens would see from `place`, however blurred.
    private bool Covers(Lens lens, Vector3 place)
    {
        foreach (var edge in Edges)
        {
            var seen = Vector4.Transform(new Vector4(GroundFrom(lens, place, (Vector2.One + edge) / 2 * _screen), 1), _toPicture);
            if (MathF.Abs(seen.X) > seen.W || MathF.Abs(seen.Y) > seen.W)
                return false;
        }
        return true;
    }

    /// <summary>Begins to paint the missing part, which must be drawn on the returned list.</summary>
    public DrawList Begin(Lens lens, out ClipSpace space)
    {
        space = new ClipSpace(lens, _toPicture);
        var list = _repaintedPixels is null ? _list : _repaintList;
        list.Begin(new Vector2(_texture!.Width, _texture.Height), _fineness);
        if (_repaintedPixels is { } pixels)
            list.PushClip(pixels);
        return list;
    }

    /// <summary>
    /// Paints what was drawn on the list. False while textures are still loading; they are requested here, also those beyond the screen.
    /// </summary>
    public bool End()
    {
        var isWhole = true;
        var list = _repaintedPixels is null ? _list : _repaintList;
        _isStale = true;
        foreach (ref readonly var call in list.Calls)
            for (var slot = 0; slot < call.TextureCount; slot++)
                if (call.Textures[slot]!.Source is { } page)
                {
                    page.Use();
                    isWhole &= page is { IsThere: true, IsComing: false };
                }
        if (!isWhole)
            return false;
        if (_repaintedPixels is null)
            _paintedAt = GameClock.RealTime;
        if (!isSolid)
            _parts.Find(_list);
        _isStale = !_texture!.Paint(list, _repaintedPixels);
        for (var i = 0; i < _repaints.Length; i++)
            if (_repaintedPixels is { } area && area.Overlaps(SquareAt(i)))
                _repaints[i]++;
        return !_isStale;
    }

    public void Draw(DrawList list, Lens lens)
    {
        // Keeps the textures of the painted drawings loaded, since a repaint needs them.
        foreach (ref readonly var call in _list.Calls)
            for (var slot = 0; slot < call.TextureCount; slot++)
                call.Textures[slot]!.Source?.UseAgain(_paintedAt);
        if (isSolid)
            list.Hide(new Area(0, 0, list.Size.X, list.Size.Y));
        var (corner, right, up) = Lie(lens);
        var uv = Runtime.Current.Host.UprightUv;
        if (!isSolid)
        {
            foreach (var part in _parts.All)
                Upright.Draw(list, _texture!, corner, right, up, uv, uint.MaxValue, part: part);
            return;
        }
        if (lens.ToClip != _paintedFor)
        {
            Upright.Draw(list, _texture!, corner, right, up, uv, uint.MaxValue);
            return;
        }
        var size = new Vector2(_texture!.Width, _texture.Height);
        for (var i = 0; i < _repaints.Length; i++)
        {
            var square = SquareAt(i);
            // The amount has no effect on a plain picture. It only makes a repainted square differ from the last frame, so that the
            // renderer draws it again.
            var amount = (_repaints[i] + 0.5f) / 255;
            Upright.Draw(
                list,
                _texture,
                corner,
                right,
                up,
                uv,
                uint.MaxValue,
                amount: amount,
                part: (square.Min / size, square.Max / size)
            );
        }
    }

    // Returns one of the squares in which the picture is drawn, in pixels from the picture's lower left.
    private Area SquareAt(int number)
    {
        var (column, row) = (number % _columns, number / _columns);
        return new Area(_corner.X + column * SquarePixels, _corner.Y + _screen.Y - (row + 1) * SquarePixels, SquarePixels, SquarePixels);
    }

    /// <summary>
    /// Discards the picture and its triangles. The texture stays for the next picture, since making a new one would hold up that frame.
    /// </summary>
    public void Forget()
    {
        _isStale = true;
        // The triangles of the whole map, seen from far above, take some megabytes.
        _list.GiveUp();
        _repaintList.GiveUp();
    }

    public void Dispose()
    {
        if (_texture is null)
            return;
        _texture.Dispose();
        _texture = null;
        Forget();
    }
}
