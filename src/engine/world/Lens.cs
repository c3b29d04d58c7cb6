using System.Numerics;

namespace Engine;

/// <summary>
/// A camera that looks along its object's z axis, with x to the right and y upwards. The first active lens that `Draws` shows the world;
/// others copy its place and only convert points.
/// </summary>
public sealed class Lens : Component
{
    private Matrix4x4 _toClip;
    private bool _stale = true;
    private float _angle = 7,
        _near = 0.3f,
        _far = 10_000;
    private Vector2 _screen;
    private long _movedAt = -1;

    public Lens() => TracksMoves = true;

    /// <summary>The lens that shows the world; null while there is none.</summary>
    public static Lens? Main => WorldView.Current.Lens;

    /// <summary>True for a lens that shows the canvases' space, where a unit is one of the screen's pixels.</summary>
    public bool OfScreen { get; set; }

    /// <summary>Whether the lens shows the world. False for one that only copies another's place.</summary>
    public bool Draws { get; set; } = true;

    /// <summary>Bits of the layers whose objects the lens shows.</summary>
    public int Mask { get; set; } = -1;

    /// <summary>Vertical field of view, in degrees.</summary>
    public float Angle
    {
        get => _angle;
        set => Change(ref _angle, Math.Clamp(value, 0.1f, 170));
    }

    /// <summary>Distance from the lens up to which nothing counts as in view. Drawing ignores it.</summary>
    public float Near
    {
        get => _near;
        set => Change(ref _near, value);
    }

    /// <summary>Distance from the lens beyond which nothing counts as in view. Objects on the ground beyond it may not be drawn.</summary>
    public float Far
    {
        get => _far;
        set => Change(ref _far, value);
    }

    /// <summary>
    /// Whether the view has changed in this frame. Objects that follow a place in the world need an update only then. A change after
    /// `OnLateFrame` counts for the next frame.
    /// </summary>
    public bool Moved
    {
        get
        {
            Refresh();
            return _movedAt == GameClock.Frame;
        }
    }

    public Vector3 Forward => Vector3.Normalize(Vector3.TransformNormal(Vector3.UnitZ, Owner.ToWorld));

    /// <summary>Matrix from the world to clip space.</summary>
    public ref readonly Matrix4x4 ToClip
    {
        get
        {
            Refresh();
            return ref _toClip;
        }
    }

    public Vector2 ToViewport(Vector3 world)
    {
        if (OfScreen)
            return new Vector2(world.X, world.Y) / Screen.Size;
        var clip = Vector4.Transform(new Vector4(world, 1), ToClip);
        return clip.W == 0 ? Vector2.Zero : new Vector2(clip.X / clip.W + 1, clip.Y / clip.W + 1) / 2;
    }

    /// <summary>Returns where a point of the world is seen, in pixels from the screen's lower left, as canvases count them.</summary>
    public Vector2 ToScreen(Vector3 world) => OfScreen ? new Vector2(world.X, world.Y) : ToViewport(world) * Screen.Size;

    /// <summary>Returns the area of the screen that a part of the ground covers.</summary>
    public Area ToScreen(in Area ground) => Area.Between(ToScreen(new Vector3(ground.Min, 0)), ToScreen(new Vector3(ground.Max, 0)));

    /// <summary>Returns the line of sight through a point of the screen. It begins at the lens.</summary>
    public (Vector3 Origin, Vector3 Direction) Ray(Vector2 screen)
    {
        if (OfScreen)
            return (new Vector3(screen, 0), Vector3.UnitZ);
        var part = screen / Screen.Size * 2 - Vector2.One;
        var up = MathF.Tan(_angle * MathF.PI / 360);
        var local = new Vector3(part.X * up * Aspect, part.Y * up, 1);
        return (Owner.Position, Vector3.Normalize(Vector3.Transform(local, Owner.Rotation)));
    }

    /// <summary>
    /// Returns the point of the world under a point of the screen, at the given depth: the distance from the lens along `Forward`.
    /// </summary>
    public Vector3 ToWorld(Vector2 screen, float depth)
    {
        var (origin, direction) = Ray(screen);
        return OfScreen ? origin with { Z = depth } : origin + direction * (depth / Vector3.Dot(direction, Forward));
    }

    /// <summary>
    /// Returns where the line of sight through a point of the screen meets the plane at `height`. For a line along the plane that is the
    /// lens's own place; for one that points away from the plane, a point behind the lens.
    /// </summary>
    public Vector3 GroundPoint(Vector2 screen, float height = 0)
    {
        var (origin, direction) = Ray(screen);
        if (direction.Z == 0)
            return origin;
        var point = origin + direction * ((height - origin.Z) / direction.Z);
        return point with { Z = height };
    }

    /// <summary>Returns the ground in view, as an upright rectangle.</summary>
    public Area GroundInView(float height = 0)
    {
        var size = Screen.Size;
        var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        for (var corner = 0; corner < 4; corner++)
        {
            var (origin, direction) = Ray(new Vector2(corner / 2 * size.X, corner % 2 * size.Y));
            // A line of sight above the horizon never meets the ground, so it ends at the distance `Far`.
            var distance = (height - origin.Z) / direction.Z;
            var point = origin + direction * (distance >= 0 && distance < _far ? distance : _far);
            min = Vector2.Min(min, new Vector2(point.X, point.Y));
            max = Vector2.Max(max, new Vector2(point.X, point.Y));
        }
        return Area.Between(min, max);
    }

    /// <summary>Whether any part of the box may be in view.</summary>
    public bool Sees(Vector3 centre, Vector3 size)
    {
        ref readonly var m = ref ToClip;
        // The six planes that bound the view are sums of the matrix's columns.
        var (x, y, w) = (
            new Vector4(m.M11, m.M21, m.M31, m.M41),
            new Vector4(m.M12, m.M22, m.M32, m.M42),
            new Vector4(m.M14, m.M24, m.M34, m.M44)
        );
        return Meets(w + x)
            && Meets(w - x)
            && Meets(w + y)
            && Meets(w - y)
            && Meets(w - new Vector4(0, 0, 0, _near))
            && Meets(new Vector4(0, 0, 0, _far) - w);

        bool Meets(Vector4 plane)
        {
            var reach = Vector3.Dot(Vector3.Abs(plane.AsVector3()), size) / 2;
            return Vector4.Dot(plane, new Vector4(centre, 1)) + reach >= 0;
        }
    }

    /// <summary>Returns how many units of the world a pixel covers at a place.</summary>
    public float PixelAt(Vector3 world)
    {
        if (OfScreen)
            return 1;
        var depth = Vector4.Transform(new Vector4(world, 1), ToClip).W;
        return 2 * MathF.Abs(depth) * MathF.Tan(_angle * MathF.PI / 360) / Screen.Size.Y;
    }

    protected internal override void OnActivated() => WorldView.Current.Add(this);

    protected internal override void OnDeactivated() => WorldView.Current.Remove(this);

    protected internal override void OnMoved() => _stale = true;

    private static float Aspect => Screen.Size.X / Screen.Size.Y;

    private void Change(ref float field, float value)
    {
        if (field == value)
            return;
        field = value;
        _stale = true;
    }

    internal void Refresh()
    {
        var screen = Screen.Size;
        if (!_stale && screen == _screen)
            return;
        _stale = false;
        _screen = screen;
        _movedAt = WorldView.Current.IsLate ? GameClock.Frame + 1 : GameClock.Frame;

        // The object's scale does not change the view. Points are rows, as everywhere; w is the depth.
        var turn = Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(Owner.Rotation));
        var view = Matrix4x4.CreateTranslation(-Owner.ToWorld.Translation) * turn;
        var up = 1 / MathF.Tan(_angle * MathF.PI / 360);
        _toClip = view * new Matrix4x4(up / Aspect, 0, 0, 0, 0, up, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0);
    }
}
