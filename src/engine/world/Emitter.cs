using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// One of the pictures that an emitter throws out. Its vectors are in the emitter's own space, or in the world's; see `Emitter.OfWorld`.
/// </summary>
public struct Particle
{
    public Vector3 Place;

    /// <summary>Direction and speed, in units a second.</summary>
    public Vector3 Way;

    /// <summary>Seconds.</summary>
    public float Age,
        Life;

    /// <summary>Length of the picture's longer side, in units.</summary>
    public float Size;

    /// <summary>Degrees, and degrees a second.</summary>
    public float Angle,
        Spin;

    public Color Color;

    internal Vector3 Origin;
    internal int Picture;
}

/// <summary>
/// Throws out short-lived pictures: dust, sparks, coins that fly to their counter. Without pictures it lasts just as long, and still raises
/// `Arrived`. `Lifespan`, `Speed`, `Size`, `Angle`, `Spin` and `Direction` are ranges, from the least to the most.
/// </summary>
public sealed class Emitter : WorldDrawn
{
    // How far the light on particles is mixed with white, from 0 to 1. It makes them lighter than the land.
    private const float Brightening = 0.15f;

    private readonly List<Particle> _particles = [];
    private double _time;
    private float _owed;
    private bool _emits;

    // Whether `Emitters` has this emitter in its list.
    internal bool IsListed;

    /// <summary>
    /// The particles' pictures. Each particle shows a random one, or with `PicturesOverLife` all of them, one after another.
    /// </summary>
    public List<Sprite?> Pictures { get; set; } = [];
    public bool PicturesOverLife { get; set; }

    /// <summary>Whether the emitter starts as soon as its object is shown.</summary>
    public bool PlaysAtOnce { get; set; } = true;

    public bool Loop { get; set; }

    /// <summary>Seconds before the first particle.</summary>
    public float Delay { get; set; }

    /// <summary>Seconds for which the emitter throws out particles.</summary>
    public float Duration { get; set; } = 1;

    /// <summary>Particles a second.</summary>
    public float Rate { get; set; } = 10;

    /// <summary>Particles thrown out at once at the start, and again each time a loop begins anew.</summary>
    public int Burst { get; set; }

    /// <summary>Largest number of particles at a time.</summary>
    public int Most { get; set; } = 200;

    /// <summary>Seconds that each particle lives.</summary>
    public Vector2 Lifespan { get; set; } = Vector2.One;
    public Vector2 Speed { get; set; } = Vector2.One;
    public Vector2 Size { get; set; } = Vector2.One;
    public Vector2 Angle { get; set; }
    public Vector2 Spin { get; set; }

    /// <summary>Range of directions in which particles start, in degrees from the x axis towards the y axis.</summary>
    public Vector2 Direction { get; set; } = new(0, 360);

    /// <summary>Half the width and height of the area where particles start.</summary>
    public Vector2 Spread { get; set; }

    /// <summary>Acceleration of the particles, in units a second for each second.</summary>
    public Vector3 Pull { get; set; }

    public Color Color { get; set; } = Color.White;
    public ColorRamp? ColorOverLife { get; set; }
    public Curve? SizeOverLife { get; set; }

    /// <summary>Fraction of their life after which particles stop moving, from 0 to 1.</summary>
    public float Rest { get; set; } = 1;

    /// <summary>Height of the arc in which particles fly, up the map, in units. Their pictures turn with the flight.</summary>
    public float Arc { get; set; }

    /// <summary>How far particles add light instead of covering what lies below, from 0 to 1.</summary>
    public float Glow { get; set; }

    /// <summary>
    /// Whether the light of the hour falls on the particles, as for dust and water. They stay a little lighter than the land.
    /// </summary>
    public bool IsLit { get; set; }

    /// <summary>True when particles stay where they are while the emitter moves.</summary>
    public bool OfWorld { get; set; }

    /// <summary>
    /// Returns the place in the world where all particles end their life; on a canvas, the point of the screen. Null without a common end.
    /// </summary>
    public Func<Vector3>? Target { get; set; }

    /// <summary>Raised for each particle that reaches `Target`.</summary>
    public Signal Arrived { get; } = new();

    /// <summary>Present particles, to be read and steered.</summary>
    public Span<Particle> Particles => CollectionsMarshal.AsSpan(_particles);

    /// <summary>Whether this emitter, or one below it, throws out particles or still has some.</summary>
    public bool IsBusy
    {
        get
        {
            if (_emits || _particles.Count > 0)
                return true;
            foreach (var below in FindAllBelow<Emitter>(includeSelf: false))
                if (below.IsBusy)
                    return true;
            return false;
        }
    }

    /// <summary>
    /// Seconds from the start until the last particle is gone, for the longest of this emitter and those below it. Loops count once.
    /// </summary>
    public float LongestDuration => FindAllBelow<Emitter>().Max(static one => one.Delay + one.Duration + one.Lifespan.Y);

    /// <summary>Restarts this emitter and those below it.</summary>
    public void Play()
    {
        foreach (var one in FindAllBelow<Emitter>())
            one.Begin();
    }

    /// <summary>Stops this emitter and those below it. Particles live to their end, or vanish at once with `clear`.</summary>
    public void Stop(bool clear = false)
    {
        foreach (var one in FindAllBelow<Emitter>())
        {
            one._emits = false;
            if (clear)
                one._particles.Clear();
            one.Change();
        }
    }

    protected internal override void OnActivated()
    {
        base.OnActivated();
        if (PlaysAtOnce)
            Begin();
    }

    // Most emitters on moving objects have no particles, and need no update.
    protected internal override void OnMoved()
    {
        if (_particles.Count > 0)
            Change();
    }

    protected internal override void OnDeactivated()
    {
        _emits = false;
        _particles.Clear();
        base.OnDeactivated();
    }

    private void Begin()
    {
        if (!IsActive)
            return;
        (_time, _owed, _emits) = (-Delay, 0, true);
        if (Delay <= 0)
            EmitBurst();
        Emitters.Current.Add(this);
    }

    /// <summary>Moves the particles on. False when the emitter has nothing more to do.</summary>
    internal bool Advance(float seconds)
    {
        if (!IsActive)
            return false;
        var before = _time;
        _time += seconds;
        if (_emits && before < 0 && _time >= 0)
            EmitBurst();
        Age(seconds);
        if (_emits && _time >= 0)
            Emit((float)(_time - Math.Max(before, 0)));
        Change();
        return _emits || _particles.Count > 0;
    }

    private void Emit(float seconds)
    {
        var left = Loop ? seconds : MathF.Min(seconds, Duration - (float)(_time - seconds));
        for (_owed += Rate * MathF.Max(left, 0); _owed >= 1; _owed--)
        {
            var count = _particles.Count;
            Throw();
            // Particles are placed as if they had started one after another during the frame, so that a fire burns as evenly on a slow
            // machine.
            if (_particles.Count > count && Target is null)
                Advance(ref CollectionsMarshal.AsSpan(_particles)[count], (_owed - 1) / Rate);
        }
        if (_time < Duration)
            return;
        _emits = Loop;
        if (!Loop)
            return;
        _time -= Duration > 0 ? Duration : _time;
        EmitBurst();
    }

    private static void Advance(ref Particle particle, float seconds)
    {
        seconds = MathF.Min(seconds, particle.Life);
        particle.Age += seconds;
        particle.Place += particle.Way * seconds;
    }

    private void EmitBurst()
    {
        for (var i = 0; i < Burst; i++)
            Throw();
    }

    /// <summary>Throws out one particle at a place in the world.</summary>
    public void ThrowAt(Vector3 place)
    {
        if (!IsActive)
            return;
        Throw(OfWorld ? place : Owner.FromWorld(place));
        Emitters.Current.Add(this);
    }

    private void Throw()
    {
        var place = new Vector3(Chance.Between(-Spread.X, Spread.X), Chance.Between(-Spread.Y, Spread.Y), 0);
        Throw(OfWorld ? Owner.ToWorldPoint(place) : place);
    }

    private void Throw(Vector3 place)
    {
        if (_particles.Count >= Most)
            return;
        var (sin, cos) = MathF.SinCos(Of(Direction) * (MathF.PI / 180));
        var way = new Vector3(cos, sin, 0) * Of(Speed);
        if (OfWorld)
            way = Vector3.TransformNormal(way, Owner.ToWorld);
        _particles.Add(
            new Particle
            {
                Place = place,
                Origin = place,
                Way = way,
                Life = MathF.Max(Of(Lifespan), 0.001f),
                Size = Of(Size),
                Angle = Of(Angle),
                Spin = Of(Spin),
                Color = Color,
                Picture = Chance.Below(Pictures.Count),
            }
        );
        Change();

        static float Of(Vector2 range) => Chance.Between(range.X, range.Y);
    }

    private void Age(float seconds)
    {
        var arrived = 0;
        var target = Target?.Invoke() ?? default;
        if (Target is not null && !OfWorld)
            target = Owner.FromWorld(target);
        for (var i = _particles.Count - 1; i >= 0; i--)
        {
            ref var particle = ref CollectionsMarshal.AsSpan(_particles)[i];
            particle.Age += seconds;
            if (particle.Age >= particle.Life)
            {
                if (Target is not null)
                    arrived++;
                _particles.RemoveAt(i);
                continue;
            }
            if (particle.Age > particle.Life * Rest)
                continue;
            particle.Way += Pull * seconds;
            particle.Angle += particle.Spin * seconds;
            if (Target is null)
            {
                particle.Place += particle.Way * seconds;
                continue;
            }
            // The particle starts in its own direction, and is drawn to the target ever more strongly.
            particle.Origin += particle.Way * seconds;
            var part = particle.Age / particle.Life;
            particle.Place = Vector3.Lerp(particle.Origin, target, part * part * part);
        }
        for (; arrived > 0; arrived--)
            Arrived.Raise();
    }

    protected override (Vector3 Min, Vector3 Max) Measure()
    {
        var (min, max) = (Owner.Position, Owner.Position);
        foreach (ref readonly var particle in Particles)
        {
            var place = OfWorld ? particle.Place : Owner.ToWorldPoint(particle.Place);
            var reach = new Vector3(particle.Size + Arc, particle.Size + Arc, 0);
            (min, max) = (Vector3.Min(min, place - reach), Vector3.Max(max, place + reach));
        }
        return (min, max);
    }

    // Returns the direction up the map, in the space of the particles.
    private Vector3 FindUpwards() => OfWorld ? Vector3.UnitY : Vector3.Normalize(Owner.FromWorld(Owner.Position + Vector3.UnitY));

    protected internal override void Draw(DrawList list, in ClipSpace space)
    {
        if (Pictures.Count == 0)
            return;
        var light = IsLit ? Color.Mix(WorldView.Current.Ambient, Color.White, Brightening).WithAlpha(1) : Color.White;
        var upwards = Arc == 0 ? Vector3.Zero : FindUpwards() * Arc;
        foreach (ref readonly var particle in Particles)
        {
            var part = particle.Age / particle.Life;
            var picture = Pictures[
                PicturesOverLife
                    ? Math.Min((int)(part * Pictures.Count), Pictures.Count - 1)
                    : Math.Min(particle.Picture, Pictures.Count - 1)
            ];
            if (picture is null)
                continue;
            var color = ColorOverLife is null ? particle.Color : particle.Color * ColorOverLife.At(part);
            var size = particle.Size * (SizeOverLife?.At(part) ?? 1);
            if (color.A <= 0 || size <= 0)
                continue;

            color *= light;
            var scale = size / MathF.Max(picture.Size.X, picture.Size.Y);
            var angle = particle.Angle * (MathF.PI / 180);
            // A particle that has landed keeps its last angle.
            var flown = MathF.Min(1, part / Rest);
            if (Arc != 0)
            {
                var way = particle.Way + upwards * (4 * (1 - 2 * flown) / (particle.Life * Rest));
                angle += MathF.Atan2(way.Y, way.X);
            }
            var (sin, cos) = MathF.SinCos(angle);
            var (right, up) = (new Vector3(cos, sin, 0) * scale, new Vector3(-sin, cos, 0) * scale);
            var from = picture.Drawn.Min - picture.Pivot * picture.Size;
            var corner = particle.Place + upwards * (4 * flown * (1 - flown)) + right * from.X + up * from.Y;
            if (!OfWorld)
            {
                ref readonly var toWorld = ref Owner.ToWorld;
                (corner, right, up) = (
                    Vector3.Transform(corner, toWorld),
                    Vector3.TransformNormal(right, toWorld),
                    Vector3.TransformNormal(up, toWorld)
                );
            }
            var (a, across, along) = (space.Point(corner), space.Way(right * picture.Drawn.Width), space.Way(up * picture.Drawn.Height));
            // Colours are multiplied by alpha already. With less alpha they hide less of what lies below, and so add light.
            var packed = color.Packed;
            if (Glow > 0)
                packed = packed & 0xFFFFFF | (uint)((packed >> 24) * (1 - Math.Clamp(Glow, 0, 1))) << 24;
            Upright.Draw(list, picture.Texture, a, across, along, picture.Uv, packed);
        }
    }
}

/// <summary>Updates the emitters that throw out particles or still have some, once a frame.</summary>
internal sealed class Emitters : RuntimePart
{
    private readonly List<Emitter> _busy = [];

    public static Emitters Current => Runtime.Part<Emitters>();

    protected internal override void Begin(Runtime runtime) =>
        runtime.At(
            FrameStep.Motion,
            () =>
            {
                var seconds = (float)GameClock.Delta;
                // Emitters that start meanwhile are added at the end, and wait for the next frame.
                for (var i = _busy.Count - 1; i >= 0; i--)
                {
                    var isBusy = false;
                    try
                    {
                        isBusy = _busy[i].Advance(seconds);
                    }
                    catch (Exception e)
                    {
                        Log.Failure(_busy[i], e);
                    }
                    if (isBusy)
                        continue;
                    _busy[i].IsListed = false;
                    _busy.RemoveAt(i);
                }
            }
        );

    public void Add(Emitter emitter)
    {
        if (emitter.IsListed)
            return;
        emitter.IsListed = true;
        _busy.Add(emitter);
    }
}
