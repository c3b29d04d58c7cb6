using System.Numerics;

namespace Verdanth;

/// <summary>
/// A dragon's fiery breath, from its mouth to a point on the ground. The emitters throw no particles by themselves; `Blow` throws them. An
/// emitter's `Rate` is the number of particles in a second. For emitters of the stream, `Direction` is how many degrees the particles may
/// stray from the straight line to the ground. The fires on the ground stay where they are.
/// </summary>
public sealed class DragonFlame : Component
{
    // The light at the flame's end fades in this time.
    private const float FadeSeconds = 0.35f;

    // The shortest and the longest life of a particle, as a multiple of the time that it needs to reach the ground. So some particles fly a
    // little farther than others.
    private static readonly Vector2 LifespanParts = new(0.9f, 1.06f);

    [Required]
    private SceneObject _stream;

    [Required]
    private SceneObject _ground;

    [Required]
    private WorldSprite _light;

    private Emitter[] _jets = [],
        _fires = [];
    private Vector2[] _spreads = [];
    private float[] _owed = [];
    private float _blown;

    protected override void OnCreated()
    {
        _jets = [.. _stream.FindAllBelow<Emitter>()];
        _fires = [.. _ground.FindAllBelow<Emitter>()];
        _spreads = Array.ConvertAll(_jets, static jet => jet.Direction);
        _owed = new float[_jets.Length + _fires.Length];
    }

    protected override void OnActivated() => _light.Alpha = _blown = 0;

    protected override void OnFrame() => _light.Alpha = MathF.Max(0, _light.Alpha - (float)GameClock.Delta / FadeSeconds);

    /// <summary>
    /// Throws the flame's particles. Call it in each frame while the dragon breathes fire. `mouth` and `ground` are positions on the map.
    /// Returns false until the first particles have come to the ground.
    /// </summary>
    public bool Blow(Vector3 mouth, Vector3 ground, float seconds)
    {
        _blown += seconds;
        var arrival = float.MaxValue;
        var way = MathUtil.SwizzleXY(Owner.FromWorld(ground) - Owner.FromWorld(mouth));
        var (length, angle) = (way.Length(), float.RadiansToDegrees(MathF.Atan2(way.Y, way.X)));
        for (var i = 0; i < _jets.Length; i++)
        {
            var jet = _jets[i];
            jet.Direction = new Vector2(angle) + _spreads[i];
            jet.Lifespan = LifespanParts * (length / ((jet.Speed.X + jet.Speed.Y) / 2));
            arrival = MathF.Min(arrival, jet.Lifespan.X);
            for (_owed[i] += jet.Rate * seconds; _owed[i] >= 1; _owed[i]--)
                jet.ThrowAt(mouth);
        }
        if (_blown < arrival)
            return false;
        for (var i = 0; i < _fires.Length; i++)
        {
            var fire = _fires[i];
            var owed = _jets.Length + i;
            for (_owed[owed] += fire.Rate * seconds; _owed[owed] >= 1; _owed[owed]--)
            {
                var beside = new Vector3(Chance.Between(-fire.Spread.X, fire.Spread.X), Chance.Between(-fire.Spread.Y, fire.Spread.Y), 0);
                fire.ThrowAt(ground + Vector3.TransformNormal(beside, Owner.ToWorld));
            }
        }
        _light.Owner.Position = ground;
        _light.Alpha = 1;
        return true;
    }
}
