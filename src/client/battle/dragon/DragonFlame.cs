using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// A dragon's breath, which burns where it is aimed at. Its emitters throw nothing by themselves: each one's `Rate` says how much comes in a second,
/// and its `Direction` how far from the way to the ground. What burns there stays behind.
/// </summary>
public sealed class DragonFlame : Component
{
    // Of its light, in seconds.
    private const float FadeSeconds = 0.35f;

    // The last of it comes a little farther, or not as far.
    private static readonly Vector2 Reach = new(0.9f, 1.06f);

    [Required]
    private SceneObject _stream = null!;

    [Required]
    private SceneObject _ground = null!;

    [Required]
    private WorldSprite _light = null!;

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

    /// <summary>Both are places of the map. To be called in each frame while it breathes. False until the first of it has come to the ground.</summary>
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
            jet.Lifespan = Reach * (length / ((jet.Speed.X + jet.Speed.Y) / 2));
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
