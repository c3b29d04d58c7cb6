using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// One of the things that an emitter throws out. Places and ways are in the emitter's own space, or in the world's; see `Emitter.OfWorld`.
/// </summary>
public struct Particle
{
    public Vector3 Place;

    /// <summary>Units a second.</summary>
    public Vector3 Way;

    /// <summary>Seconds.</summary>
    public float Age,
        Life;

    /// <summary>Units; the longer side of the picture.</summary>
    public float Size;

    /// <summary>Degrees, and degrees a second.</summary>
    public float Angle,
        Spin;

    public Color Color;

    internal Vector3 Origin;
    internal int Picture;
}

/// <summary>
/// Throws out short-lived pictures: dust, sparks, coins that fly to their counter. Without pictures it lasts just as long and tells of
/// arrivals all the same. Pairs of numbers are the least and the most.
/// </summary>
public sealed class Emitter : WorldDrawn
{
    // By how much what the hour lights is lighter than the land.
    private const float Haze = 0.15f;

    private readonly List<Particle> _particles = [];
    private double _time;
    private float _owed;
    private bool _emits;

    // `Emitters` has it among those that it moves.
    internal bool IsListed;

    /// <summary>Any one of them for each particle, or all of them one after another over its life.</summary>
    public List<Sprite?> Pictures { get; set; } = [];
    public bool PicturesOverLife { get; set; }

    /// <summary>Begins as soon as the object is shown.</summary>
    public bool PlaysAtOnce { get; set; } = true;

    public bool Loop { get; set; }

    /// <summary>Seconds before the first particle.</summary>
    public float Delay { get; set; }

    /// <summary>Seconds for which it throws out particles.</summary>
    public float Duration { get; set; } = 1;

    /// <summary>Particles a second.</summary>
    public float Rate { get; set; } = 10;

    /// <summary>Particles at once at the start, and at each new turn of a loop.</summary>
    public int Burst { get; set; }

    public int Most { get; set; } = 200;

    /// <summary>Seconds that each particle lives.</summary>
    public Vector2 Lifespan { get; set; } = Vector2.One;
    public Vector2 Speed { get; set; } = Vector2.One;
    public Vector2 Size { get; set; } = Vector2.One;
    public Vector2 Angle { get; set; }
    public Vector2 Spin { get; set; }

    /// <summary>Where to, in degrees from the x axis to the y axis.</summary>
    public Vector2 Direction { get; set; } = new(0, 360);

    /// <summary>Half the width and height of the place where particles begin.</summary>
    public Vector2 Spread { get; set; }

    /// <summary>What pulls them, in units a second for each second.</summary>
    public Vector3 Pull { get; set; }

    public Color Color { get; set; } = Color.White;
    public ColorRamp? ColorOverLife { get; set; }
    public Curve? SizeOverLife { get; set; }

    /// <summary>From 0 to 1: after this part of their lives particles stay where they are.</summary>
    public float Rest { get; set; } = 1;

    /// <summary>Units by which particles rise up the map on their way, to come down again. Their pictures look along the flight.</summary>
    public float Arc { get; set; }

    /// <summary>From 0 to 1: adds light instead of covering.</summary>
    public float Glow { get; set; }

    /// <summary>Dust and water: by night it is dark too, but a little lighter than the land.</summary>
    public bool IsLit { get; set; }

    /// <summary>Particles that are out stay where they are when the emitter moves.</summary>
    public bool OfWorld { get; set; }

    /// <summary>Particles end their life here, a place in the world; on a canvas that is the screen.</summary>
    public Func<Vector3>? Target { get; set; }

    /// <summary>A particle has reached the target.</summary>
    public Signal Arrived { get; } = new();

    /// <summary>Those that are out, to be read and steered.</summary>
    public Span<Particle> Particles => CollectionsMarshal.AsSpan(_particles);

    /// <summary>It or one below it throws out particles, or still has some.</summary>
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

    /// <summary>Seconds until the last particle of one turn is gone, those below included.</summary>
    public float LongestDuration => FindAllBelow<Emitter>().Max(static one => one.Delay + one.Duration + one.Lifespan.Y);

    /// <summary>Begins anew, and so do those below.</summary>
    public void Play()
    {
        foreach (var one in FindAllBelow<Emitter>())
            one.Begin();
    }

    /// <summary>Throws out no more. What is out ends its life, or goes at once.</summary>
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

    // Most emitters that move with somebody have nothing to show.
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

    /// <summary>False when it has nothing more to do.</summary>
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
            // They left one after another, however long the frame took: a fire burns as evenly on a slow machine.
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

    /// <summary>One more particle begins there, a place in the world.</summary>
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
            // It sets out on its own way and is drawn to the target ever more strongly.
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

    // Where up the map is for the particles.
    private Vector3 FindUpwards() => OfWorld ? Vector3.UnitY : Vector3.Normalize(Owner.FromWorld(Owner.Position + Vector3.UnitY));

    protected internal override void Draw(DrawList list, in ClipSpace space)
    {
        if (Pictures.Count == 0)
            return;
        var light = IsLit ? Color.Mix(WorldView.Current.Ambient, Color.White, Haze).WithAlpha(1) : Color.White;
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
            // What has come down stays as it fell.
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
            // Colours are multiplied by alpha already; with less alpha they cover less and shine through.
            var packed = color.Packed;
            if (Glow > 0)
                packed = packed & 0xFFFFFF | (uint)((packed >> 24) * (1 - Math.Clamp(Glow, 0, 1))) << 24;
            Upright.Draw(list, picture.Texture, a, across, along, picture.Uv, packed);
        }
    }
}

/// <summary>Moves the emitters that have something to do.</summary>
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
                // Those that begin meanwhile stand behind and wait for the next frame.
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
