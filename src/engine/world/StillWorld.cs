using System.Numerics;

namespace Engine;

/// <summary>
/// All that stands still in the world, drawn once for the view and some ground around it. While the view only moves over that, the picture
/// is drawn in place of many layers, and what has changed is drawn anew on it. At rest it is what those would be, pixel for pixel.
/// </summary>
/// <param name="isSolid">
/// False for what lies over the land, which shines through it. Without a graphics card such a picture is not used at rest.
/// </param>
/// <param name="beyond">How far it reaches beyond each edge of the screen, in parts of that. While the view moves, all of it lies ahead.</param>
internal sealed class StillWorld(bool isSolid = true, float beyond = 0.11f) : IDisposable
{
    // Farther than this, in parts of its distance from the ground, the lens has not moved only over it.
    private const float Rounding = 1e-5f;

    // A view that comes nearer or goes away has a picture that serves for at least so many frames more, or none.
    private const int LeastFrames = 3;

    // Of that picture's edges, for rounding; and how large its pixels may become on the way, in parts of the screen's.
    private const float Slack = 0.002f;
    private const float Softness = 1.06f;

    // The part of it from which on what has changed is no little thing.
    private const float Much = 0.25f;

    // At rest it is drawn in squares of so many pixels, so that only those differ from the last picture where it has been mended.
    private const int Side = 2 * TileArea.Side;

    private static readonly Vector2[] Edges = [new(-1, -1), new(-1, 1), new(1, 1), new(1, -1)];

    // Each corner's place on the ground, divided by its distance from the lens: between such corners a picture lies in perspective.
    private readonly Vector4[] _corners = new Vector4[4];
    private readonly DrawList _list = new(),
        _mended = new();

    // Of one that the land shines through: where it is not empty.
    private readonly DrawnParts _parts = new();
    private Texture? _texture;
    private Matrix4x4 _toPicture,
        _paintedFor,
        _last;
    private Vector2 _screen;
    private Vector3 _place;

    // At this height of the lens its pixels are as large as the screen's.
    private float _sharpFrom;

    // So many of its pixels, across, were one of the screen's as it was painted.
    private float _fineness = 1;

    // Of the picture, the pixel that lay in the screen's lower left corner when it was painted.
    private Vector2 _corner;

    // How often each square has been mended, from the screen's upper left.
    private byte[] _mendings = [];
    private int _columns;
    private double _paintedAt;
    private int _light;
    private bool _isStale = true,
        _wasMuch;
    private Area? _altered,
        _mendedPixels;

    /// <summary>The ground that it shows, or is about to show.</summary>
    public Area Ground { get; private set; }

    /// <summary>The part of that which has to be drawn.</summary>
    public Area Missing { get; private set; }

    /// <summary>The view neither comes nearer nor goes away, so that the picture shows all that stands still, and not only what keeps its size too.</summary>
    public bool IsLevel { get; private set; } = true;

    /// <summary>Something on this ground looks different now.</summary>
    public void Alter(Area ground)
    {
        if (!ground.Overlaps(Ground))
            return;
        ground = ground.Intersect(Ground);
        _altered = _altered is { } other ? Area.Between(Vector2.Min(other.Min, ground.Min), Vector2.Max(other.Max, ground.Max)) : ground;
    }

    /// <summary>
    /// To be told of each frame's view. False while that changes too fast, or much of what it sees does: then a picture would be of no use to
    /// the next frame.
    /// </summary>
    /// <param name="light">Changes with the look of everything.</param>
    /// <param name="isFirm">Something keeps its size while the view comes nearer or goes away: a picture of that serves then.</param>
    public bool Follow(Lens lens, int light, bool isFirm, out bool isReady)
    {
        var place = lens.Owner.Position;
        var way = place - _place;
        var isTurned = _screen != Screen.Size || !IsAlike(lens.ToClip, _last);
        var isLevel = IsSameHeight(place.Z, _place.Z);
        var isResting = lens.ToClip == _last;
        var isMuch = light != _light || _altered is { } all && all.Width * all.Height > Ground.Width * Ground.Height * Much;
        // What changes in one frame alone is drawn anew at once, as when woods begin to grow with a zoom or clouds drift on by a step.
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
            (Missing, _mendedPixels) = (some, PixelsOf(some));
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

    // The same lens from another place has the same first three rows.
    private static bool IsAlike(in Matrix4x4 one, in Matrix4x4 other) => one.X == other.X && one.Y == other.Y && one.Z == other.Z;

    private static bool IsSameHeight(float one, float other) => MathF.Abs(one - other) <= MathF.Abs(other) * Rounding;

    // Chooses the ground of the next picture, for a view that rests or moves over it.
    private void Aim(Lens lens, Vector2 ahead)
    {
        var around = MakeRoom();
        var shift = new Vector2(MathF.Round(ahead.X * around.X), MathF.Round(ahead.Y * around.Y));
        Show(lens, lens.Owner.Position, 1, shift);
        _paintedFor = lens.ToClip;
        _corner = around - shift;
        _columns = (int)MathF.Ceiling(_screen.X / Side);
        _mendings = new byte[_columns * (int)MathF.Ceiling(_screen.Y / Side)];
    }

    // The same for one that comes nearer or goes away.
    private bool AimAlong(Lens lens, Vector3 way)
    {
        MakeRoom();
        var fineness = new Vector2(_texture!.Width, _texture.Height) / _screen;
        var most = MathF.Min(fineness.X, fineness.Y) * (1 - Slack);
        var place = lens.Owner.Position;
        // What stays in its place on the screen does so on the way out too.
        var still = lens.GroundPoint(Vector2.Clamp(lens.ToScreen(place - way * (place.Z / way.Z)), Vector2.Zero, _screen));
        var isLeaving = MathF.Abs(place.Z) > MathF.Abs(place.Z - way.Z);
        Show(lens, isLeaving ? still + (place - still) * (most * Softness) : place, most, Vector2.Zero);
        (_paintedFor, _mendings) = (default, []);
        return Serves(lens, place + way * LeastFrames, isLevel: false);
    }

    /// <summary>
    /// Begins a picture of what the lens sees now, which stays the same wherever that goes: finer than the screen where it is to come nearer, and
    /// else with some ground around.
    /// </summary>
    public DrawList BeginLasting(Lens lens, bool isNearing, out ClipSpace space)
    {
        _screen = Screen.Size;
        MakeRoom();
        _texture!.IsSolid = false;
        var fineness = new Vector2(_texture.Width, _texture.Height) / _screen;
        Show(lens, lens.Owner.Position, isNearing ? MathF.Min(fineness.X, fineness.Y) * (1 - Slack) : 1, Vector2.Zero);
        return Begin(lens, out space);
    }

    /// <summary>Paints what has been drawn so far. The same list takes what comes over it.</summary>
    public void GoOnLasting()
    {
        _texture!.Paint(_list);
        _list.Begin(_list.Size, _fineness);
        _list.GoesOn = true;
    }

    /// <summary>Names and what else lies on canvases up to an order comes into the picture too.</summary>
    public void EndLasting(in WorldOrder last)
    {
        _mended.Begin(_screen);
        Drawing.Current.DrawCanvases(_mended, last);
        var (first, part) = (_list.VertexCount, _screen / _list.Size * _fineness);
        _list.Append(_mended);
        foreach (ref var corner in _list.From(first))
            corner.Position *= new Vector4(part, 1, 1);
        _texture!.Paint(_list);
        // Nothing is drawn on it any more, and the new look needs room for its own triangles.
        Forget();
    }

    /// <summary>Draws that over what is seen now, on the ground that it shows.</summary>
    public void DrawLasting(DrawList list, Lens lens, float alpha)
    {
        if (alpha >= 1 && Covers(lens, lens.Owner.Position))
            list.Hide(new Area(0, 0, list.Size.X, list.Size.Y));
        var (corner, right, up) = Lie(lens);
        Upright.Draw(list, _texture!, corner, right, up, Runtime.Current.Host.UprightUv, Color.White.WithAlpha(alpha).Packed);
    }

    // Its lower left corner, and the ways along its edges, in clip space.
    private (Vector4 Corner, Vector4 Right, Vector4 Up) Lie(Lens lens)
    {
        var corner = Vector4.Transform(_corners[0], lens.ToClip);
        return (corner, Vector4.Transform(_corners[3], lens.ToClip) - corner, Vector4.Transform(_corners[1], lens.ToClip) - corner);
    }

    // Answers the pixels beyond each edge of the screen.
    private Vector2 MakeRoom()
    {
        var around = new Vector2(MathF.Round(_screen.X * beyond), MathF.Round(_screen.Y * beyond));
        var size = _screen + around * 2;
        if (_texture is null || _texture.Width != (int)size.X || _texture.Height != (int)size.Y)
        {
            _texture?.Dispose();
            _texture = new Texture((int)size.X, (int)size.Y) { IsSolid = isSolid };
        }
        return around;
    }

    // What the lens sees from a place, and a little more, so many times as fine as the screen.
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
        _mendedPixels = null;
    }

    // What the lens would see at a point of the screen if it were there.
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

    // Whether it shows all that the lens would see from a place, sharply enough.
    private bool Serves(Lens lens, Vector3 place, bool isLevel)
    {
        if (isLevel ? !IsSameHeight(place.Z, _sharpFrom) : MathF.Abs(place.Z) * Softness < MathF.Abs(_sharpFrom) * (1 - Rounding))
            return false;
        return Covers(lens, place);
    }

    // The same however large its pixels become.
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

    /// <summary>Begins to draw what is missing; what is drawn on the answer belongs to it.</summary>
    public DrawList Begin(Lens lens, out ClipSpace space)
    {
        space = new ClipSpace(lens, _toPicture);
        var list = _mendedPixels is null ? _list : _mended;
        list.Begin(new Vector2(_texture!.Width, _texture.Height), _fineness);
        if (_mendedPixels is { } pixels)
            list.PushClip(pixels);
        return list;
    }

    /// <summary>False while drawings are still on their way. They are fetched, also those that lie beyond the screen.</summary>
    public bool End()
    {
        var isWhole = true;
        var list = _mendedPixels is null ? _list : _mended;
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
        if (_mendedPixels is null)
            _paintedAt = GameClock.RealTime;
        if (!isSolid)
            _parts.Find(_list);
        _isStale = !_texture!.Paint(list, _mendedPixels);
        for (var i = 0; i < _mendings.Length; i++)
            if (_mendedPixels is { } mended && mended.Overlaps(SquareAt(i)))
                _mendings[i]++;
        return !_isStale;
    }

    public void Draw(DrawList list, Lens lens)
    {
        // Whatever it shows will be needed again.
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
        for (var i = 0; i < _mendings.Length; i++)
        {
            var square = SquareAt(i);
            // A picture as it is has no other use for an amount.
            var amount = (_mendings[i] + 0.5f) / 255;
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

    // In pixels of the picture, from its lower left. The last ones reach beyond the screen.
    private Area SquareAt(int number)
    {
        var (column, row) = (number % _columns, number / _columns);
        return new Area(_corner.X + column * Side, _corner.Y + _screen.Y - (row + 1) * Side, Side, Side);
    }

    /// <summary>
    /// Another part of the world stands still from now on, or none. The texture stays for the next picture: to clear new room for it would hold up
    /// that frame.
    /// </summary>
    public void Forget()
    {
        _isStale = true;
        // The plan of the world takes some megabytes of triangles.
        _list.GiveUp();
        _mended.GiveUp();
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
