using System.Numerics;
using System.Runtime.InteropServices;

namespace Verdanth;

/// <summary>
/// Draws a dragon: a few drawings turn and bend on its bones in every frame. The dragon breathes, blinks and looks about by itself, and the
/// movements of an act of `DragonActs` are added to that. Its limbs are heavy, so they follow a little late. Positions are in points of the
/// drawings, for a dragon that looks to the right.
/// </summary>
public sealed class DragonBody : Component, IPooled
{
    // The drawings lie on a mesh, whose corners are this many points apart.
    private const float Cell = 9;

    // Indices of joints in `Spine`.
    private const int Hips = 5;
    private const int Breast = 7;

    // The trunk's joints, from the tip of the tail to the head.
    private static readonly Vector2[] Spine =
    [
        Seen(-6, -112, 15),
        Seen(-4, -101, 9),
        Seen(0, -86, 6.5f),
        Seen(0, -66, 10),
        Seen(0, -46, 27),
        Seen(0, -26, 39),
        Seen(0, -4, 40),
        Seen(0, 18, 43),
        Seen(0, 36, 56),
        Seen(0, 43, 70),
        Seen(0, 51, 82),
        Seen(0, 60, 84),
    ];

    // The point above the hind legs about which the trunk turns when the dragon rears up.
    private static readonly Vector2 RearingPivot = Seen(0, -30, 26);

    private static readonly Vector2 Mouth = Seen(0, 90, 73);
    private static readonly Vector2 Cheek = Seen(0, 62.4f, 77.5f);
    private static readonly Vector2 Nostrils = Seen(2, 96, 79);

    // Limbs follow the dragon's movements like weights on springs. This is how many times a second a limb would swing to and fro; the
    // wings' tips swing more slowly.
    private const float SwingsPerSecond = 5.2f;
    private const float TipSwingsPerSecond = 2.6f;

    // How soon a limb's swinging ends. With 1, a limb does not swing at all.
    private const float Damping = 0.72f;
    private const float TipDamping = 0.5f;

    // A longer frame is divided into steps of at most this many seconds.
    private const float MaxStepSeconds = 1 / 60f;

    // Seconds that each movement takes while the dragon rests.
    private const float BreathSeconds = 3.4f;
    private const float TailSwingSeconds = 4.7f;
    private const float LookAboutSeconds = 9.1f;

    private const float SecondsBetweenBlinks = 4.3f;
    private const float BlinkSeconds = 0.16f;
    private const float SecondsBetweenSnorts = 8.6f;
    private const int PuffsInSnort = 7;

    // Seconds that each movement takes while enemies stand before the dragon: a look up and down at them, a snap of its jaws, two steps,
    // and a lash of its tail.
    private const float WatchSeconds = 1.9f;
    private const float SnapSeconds = 0.76f;
    private const float TwoStepsSeconds = 0.92f;
    private const float TailLashSeconds = 1.2f;

    // The speed at which a blow throws back the neck, the head and the wings, in radians a second.
    private const float Jolt = 18;

    // The speed at which a blow throws back the trunk, in points a second.
    private const float TrunkJolt = 300;

    // Seconds in which the dragon turns round.
    private const float TurnSeconds = 0.24f;

    // Seconds from the dragon's defeat until it is gone. In the last `FadeSeconds` of them it fades.
    private const float DefeatSeconds = 4.4f;
    private const float FadeSeconds = 1.2f;

    private static readonly int Limbs = Enum.GetValues<DragonLimb>().Length;

    private readonly record struct Piece(Bones Bones, int First, int Count);

    [Required]
    private WorldMesh _mesh = null!;

    // The light of the fire within the dragon, which shines through its hide.
    [Required]
    private WorldSprite _fire = null!;

    // Smoke from the dragon's nostrils.
    [Required]
    private Emitter _snort = null!;

    private readonly Bones _trunk = new(Spine),
        _head = new(Spine[^1], Mouth),
        _jaw = new(Cheek, Mouth),
        _shade = new(default, Vector2.UnitX);
    private readonly Leg _fore,
        _farFore,
        _hind,
        _farHind;
    private readonly Wing _wing,
        _farWing;
    private readonly List<Piece> _pieces = [];
    private readonly List<Bones.Spot> _spots = [];

    // For each `DragonLimb`, and at the end for the wings' tips: the value that it should have, the one that it has, and how fast this
    // changes.
    private readonly float[] _wanted = new float[Limbs + 1],
        _limbs = new float[Limbs + 1],
        _speeds = new float[Limbs + 1];
    private AnimationType _act = AnimationType.Idle;
    private double _actFrom,
        _snortsAt,
        _shutsUntil;
    private float _side = 1;

    /// <summary>The name of a dragon's drawings.</summary>
    public const string Who = "dragon";

    /// <summary>The drawing of the trunk. The drawings of all other pieces are on the same page, so they are loaded with it.</summary>
    public static Sprite? Trunk => Find("trunk");

    /// <summary>Whether the dragon looks to the left. When this changes, it turns round.</summary>
    public bool LooksLeft { get; set; }

    /// <summary>Whether enemies stand before the dragon. It then never stands still.</summary>
    public bool IsRoused { get; set; }

    /// <summary>How high the dragon flies above its shadow, in points.</summary>
    public float Height { get; set; }

    /// <summary>Whether the dragon is in view. It does not move while it is not.</summary>
    public bool IsSeen { get; set; } = true;

    public DragonBody()
    {
        _fore = MakeLeg(1, isFore: true);
        _farFore = MakeLeg(-1, isFore: true);
        _hind = MakeLeg(1, isFore: false);
        _farHind = MakeLeg(-1, isFore: false);
        _wing = new Wing(_trunk, Seen(9, 18, 59), isFar: false);
        _farWing = new Wing(_trunk, Seen(-9, 18, 59), isFar: true);
    }

    /// <summary>The position on the map from which the dragon breathes fire.</summary>
    public Vector3 MouthPlace => PlaceOf(Vector2.Lerp((_head.Now[1] + _jaw.Now[1]) / 2, _jaw.Now[0], 0.2f));

    /// <summary>The position on the map between the dragon's forepaws.</summary>
    public Vector3 PawsPlace => PlaceOf((_fore.Now[3] + _farFore.Now[3]) / 2);

    /// <summary>Seconds since the dragon has begun its act.</summary>
    public float ActsFor => (float)(GameClock.Time - _actFrom);

    public void Begin(AnimationType act)
    {
        (_act, _actFrom) = (act, GameClock.Time);
        // After a victory, the dragon snorts once it has settled down.
        if (act == AnimationType.Salute)
            _snortsAt = _actFrom + DragonActs.StrikesAfter(act);
    }

    /// <summary>Lets the dragon start back, since a blow has hit it.</summary>
    public void Wince()
    {
        _speeds[(int)DragonLimb.Neck] += Jolt;
        _speeds[(int)DragonLimb.Head] += Jolt;
        _speeds[(int)DragonLimb.Wings] -= Jolt;
        _speeds[(int)DragonLimb.Ahead] -= TrunkJolt;
        _shutsUntil = GameClock.Time + BlinkSeconds * 2;
    }

    /// <summary>Lets the dragon fall where it is, lie for a while and return to its pool. `ground` becomes its parent.</summary>
    public void Fall(SceneObject? ground)
    {
        var (place, scale) = (Owner.Position, Owner.Scale);
        Owner.SetParent(ground);
        (Owner.Position, Owner.Scale) = (place, scale);
        Begin(AnimationType.Defeat);
        // `RaidBoss` sets these two only while the dragon lives. So they are set here once more: the fallen dragon is drawn, and lies on
        // the ground.
        (IsSeen, Height) = (true, 0);
    }

    private static Sprite? Find(string piece) => FieldSprites.Get($"troops/{Who}-{piece}");

    protected override void OnCreated()
    {
        List<Vector2> uvs = [];
        List<int> indices = [];
        Add("shade", _shade);
        Add("far-wing", _farWing);
        Add("far-hind", _farHind);
        Add("far-fore", _farFore);
        Add("trunk", _trunk);
        Add("hind", _hind);
        Add("fore", _fore);
        Add("wing", _wing);
        Add("jaw", _jaw);
        Add("head", _head);
        Add("lid", _head);
        _mesh.Set(new Vector3[_spots.Count], CollectionsMarshal.AsSpan(indices), CollectionsMarshal.AsSpan(uvs));

        void Add(string name, Bones bones)
        {
            if (Find(name) is not { } drawing)
                return;
            _mesh.Texture = drawing.Texture;
            var (from, size) = (drawing.Drawn.Min - drawing.Pivot * drawing.Size, drawing.Drawn.Size);
            var page = new Vector2(drawing.Texture.Width, drawing.Texture.Height);
            var (wide, high) = ((int)MathF.Ceiling(size.X / Cell), (int)MathF.Ceiling(size.Y / Cell));
            var first = _spots.Count;
            for (var row = 0; row <= high; row++)
            for (var column = 0; column <= wide; column++)
            {
                var part = new Vector2(column / (float)wide, row / (float)high);
                _spots.Add(bones.Find(from + size * part));
                uvs.Add((drawing.Pixels.Min + drawing.Pixels.Size * new Vector2(part.X, 1 - part.Y)) / page);
                if (row == high || column == wide)
                    continue;
                var (corner, above) = (first + row * (wide + 1) + column, first + (row + 1) * (wide + 1) + column);
                indices.AddRange([corner, above, above + 1, corner, above + 1, corner + 1]);
            }
            _pieces.Add(new Piece(bones, first, _spots.Count - first));
        }
    }

    public void OnReused() { }

    public void OnReturn()
    {
        Array.Clear(_limbs);
        Array.Clear(_speeds);
        (_act, _actFrom, _snortsAt, _shutsUntil) = (AnimationType.Idle, 0, 0, 0);
        (LooksLeft, IsRoused, IsSeen, Height) = (false, false, true, 0);
        _mesh.Color = Color.White;
    }

    protected override void OnActivated()
    {
        _side = LooksLeft ? -1 : 1;
        Move(0);
    }

    protected override void OnFrame()
    {
        if (IsSeen)
            Move((float)GameClock.Delta);
    }

    private void Move(float seconds)
    {
        var now = GameClock.Time;
        FindWanted(now);
        for (var left = seconds; left > 0; left -= MaxStepSeconds)
            Follow(MathF.Min(left, MaxStepSeconds));
        var step = seconds / TurnSeconds * 2;
        _side = Math.Clamp(_side + (LooksLeft ? -step : step), -1, 1);
        // While the dragon turns round it gets narrow, but never as thin as a line.
        var seen = MathF.Abs(_side) < 0.3f ? MathF.CopySign(0.3f, _side) : _side;
        Owner.LocalScale = Owner.LocalScale with { X = Owner.LocalScale.Y * seen };
        Bend();
        Glow();
        Snort(now);
        if (_act == AnimationType.Defeat)
            Lie();
    }

    private void FindWanted(double now)
    {
        var limbs = _wanted.AsSpan();
        limbs.Clear();
        DragonActs.Add(_act, ActsFor, limbs);
        if (_act != AnimationType.Defeat)
            Rest(now, limbs);
        if (IsRoused && _act != AnimationType.Defeat)
            Threaten(now, limbs);
        limbs[Limbs] = limbs[(int)DragonLimb.Wings];
    }

    private void Rest(double now, Span<float> limbs)
    {
        var (breath, look) = (Wave(now, BreathSeconds), Wave(now, LookAboutSeconds));
        limbs[(int)DragonLimb.Breath] += breath;
        limbs[(int)DragonLimb.Up] += 1.1f * breath;
        limbs[(int)DragonLimb.Neck] += 0.05f * breath + 0.05f * look;
        limbs[(int)DragonLimb.Head] += 0.04f * Wave(now - 0.4, BreathSeconds) - 0.07f * look;
        limbs[(int)DragonLimb.Jaw] += 0.06f + 0.03f * breath;
        limbs[(int)DragonLimb.Wings] -= 0.07f * breath;
        limbs[(int)DragonLimb.Tail] += 0.22f * Wave(now, TailSwingSeconds);
        if (now < _shutsUntil || now % SecondsBetweenBlinks < BlinkSeconds)
            limbs[(int)DragonLimb.Lid] = 1;
    }

    // Adds the movements of a dragon before enemies: crouched and with raised wings, it looks from one to the next, snaps at them and
    // stamps its feet.
    private static void Threaten(double now, Span<float> limbs)
    {
        var (watch, snap, step) = (Wave(now, WatchSeconds), Wave(now, SnapSeconds), Wave(now, TwoStepsSeconds));
        limbs[(int)DragonLimb.Ahead] += 3 + 3 * snap;
        limbs[(int)DragonLimb.Up] -= 2 - 1.5f * MathF.Abs(step);
        limbs[(int)DragonLimb.Neck] += 0.24f * watch - 0.14f;
        limbs[(int)DragonLimb.Nape] -= 0.08f * snap;
        limbs[(int)DragonLimb.Head] -= 0.2f * watch;
        limbs[(int)DragonLimb.Jaw] += 0.26f - 0.3f * snap;
        limbs[(int)DragonLimb.Wings] -= 0.26f + 0.14f * watch;
        limbs[(int)DragonLimb.Spread] += 0.1f;
        limbs[(int)DragonLimb.Tail] += 0.4f * Wave(now, TailLashSeconds);
        limbs[(int)DragonLimb.PawUp] += 11 * MathF.Max(0, step);
        limbs[(int)DragonLimb.FarPawUp] += 11 * MathF.Max(0, -step);
    }

    private static float Wave(double now, float seconds) => MathF.Sin((float)(now / seconds % 1) * MathF.Tau);

    // Moves the limbs to where they should be, like weights on springs: they set out late, and go a little too far.
    private void Follow(float seconds)
    {
        for (var i = 0; i <= Limbs; i++)
        {
            var (turns, damping) = i == Limbs ? (TipSwingsPerSecond, TipDamping) : (SwingsPerSecond, Damping);
            var pace = turns * MathF.Tau;
            _speeds[i] += ((_wanted[i] - _limbs[i]) * pace * pace - 2 * damping * pace * _speeds[i]) * seconds;
            _limbs[i] += _speeds[i] * seconds;
        }
    }

    private float At(DragonLimb limb) => _limbs[(int)limb];

    private void Bend()
    {
        BendTrunk();
        var hang = Math.Clamp(At(DragonLimb.Hang), 0, 1);
        Step(_fore, At(DragonLimb.Paw), At(DragonLimb.PawUp), hang);
        Step(_farFore, At(DragonLimb.FarPaw), At(DragonLimb.FarPawUp), hang);
        _hind.Stand(Vector2.Zero, 0, 0);
        _farHind.Stand(Vector2.Zero, 0, 0);
        _shade.Carry(new Vector2(0, -Height), 0);
        foreach (var wing in (ReadOnlySpan<Wing>)[_wing, _farWing])
        {
            (wing.Fall, wing.TipsFall, wing.Spread) = (At(DragonLimb.Wings), _limbs[Limbs], At(DragonLimb.Spread));
            wing.Follow();
        }
        var turn = At(DragonLimb.Head);
        _head.Carry(_trunk.Now[^1], turn);
        _jaw.Carry(_trunk.Now[^1] + Bones.Turned(Cheek - Spine[^1], turn), turn - MathF.Max(0, At(DragonLimb.Jaw)));

        var corners = _mesh.Corners;
        foreach (var (bones, first, count) in _pieces)
            for (var i = first; i < first + count; i++)
                corners[i] = new Vector3(bones.Show(_spots[i]) / WorldSprite.PointsToUnit, 0);
        if (At(DragonLimb.Lid) < 0.5f)
            corners[_pieces[^1].First..].Clear();
        _mesh.Move();
    }

    // Puts a forepaw in its place. Its toes droop while it is in the air.
    private static void Step(Leg leg, float ahead, float up, float hang) =>
        leg.Stand(new Vector2(ahead, MathF.Max(0, up)), -0.018f * MathF.Max(0, up) - 0.3f * hang, hang);

    private void BendTrunk()
    {
        var (joints, turns) = (_trunk.Now, _trunk.Turns);
        var rear = At(DragonLimb.Rear);
        joints[Hips] = RearingPivot + Bones.Turned(Spine[Hips] - RearingPivot, rear) + new Vector2(At(DragonLimb.Ahead), At(DragonLimb.Up));
        turns[Hips] = rear;
        var turn = rear;
        for (var i = Hips; i < Spine.Length - 1; i++)
        {
            var before = turn;
            if (i >= Breast)
                turn += i < Breast + 2 ? At(DragonLimb.Neck) / 2 : At(DragonLimb.Nape) / 2;
            joints[i + 1] = joints[i] + Bones.Turned(Spine[i + 1] - Spine[i], turn);
            turns[i] = (before + turn) / 2;
        }
        turns[^1] = turn;
        // The first bones of the tail undo the trunk's turn, so that the tail stays on the ground. The others bend the more, the nearer to
        // the tip they are.
        turn = rear;
        for (var i = Hips; i > 0; i--)
        {
            var before = turn;
            turn += i >= Hips - 1 ? -rear * 0.42f : -At(DragonLimb.Tail) * (0.1f + 0.09f * (Hips - i));
            joints[i - 1] = joints[i] + Bones.Turned(Spine[i - 1] - Spine[i], turn);
            if (i < Hips)
                turns[i] = (before + turn) / 2;
        }
        turns[0] = turn;
        for (var i = Hips; i <= Breast + 1; i++)
            _trunk.Girths[i] = 1 + 0.028f * At(DragonLimb.Breath) * (i == Breast ? 1.3f : 0.8f);
    }

    // Shows the fire within the dragon, between its breast and its mouth.
    private void Glow()
    {
        var strength = Math.Clamp(At(DragonLimb.Fire), 0, 1);
        _fire.Alpha = strength * (0.85f + 0.15f * Wave(GameClock.Time, 0.13f));
        if (strength <= 0.01f)
            return;
        var way = Breast + Math.Clamp(At(DragonLimb.FireRises), 0, 1) * (Spine.Length - 1 - Breast);
        var bone = Math.Min((int)way, Spine.Length - 2);
        var place = Vector2.Lerp(_trunk.Now[bone], _trunk.Now[bone + 1], way - bone);
        _fire.Owner.LocalPosition = new Vector3(place / WorldSprite.PointsToUnit, 0);
    }

    private void Snort(double now)
    {
        if (now < _snortsAt)
            return;
        _snortsAt = now + SecondsBetweenSnorts;
        if (_act is not (AnimationType.Idle or AnimationType.Salute))
            return;
        _speeds[(int)DragonLimb.Head] -= Jolt / 4;
        var place = PlaceOf(_head.Now[0] + Bones.Turned(Nostrils - Spine[^1], _head.Turns[0]));
        for (var i = 0; i < PuffsInSnort; i++)
            _snort.ThrowAt(place);
    }

    private void Lie()
    {
        var left = DefeatSeconds - ActsFor;
        _mesh.Color = Color.White.WithAlpha(Math.Clamp(left / FadeSeconds, 0, 1));
        if (left <= 0)
            ObjectPool.Keep(Owner);
    }

    private Vector3 PlaceOf(Vector2 place) => Owner.ToWorldPoint(new Vector3(place / WorldSprite.PointsToUnit, 0));

    // Returns where the drawings show a point of the dragon. The point is `right` to the dragon's right, `ahead` towards its head and `up`
    // above the ground.
    private static Vector2 Seen(float right, float ahead, float up) =>
        new(0.9603f * ahead - 0.279f * right, -0.1395f * ahead - 0.4802f * right + 0.866f * up);

    private Leg MakeLeg(int side, bool isFore)
    {
        var (along, apart) = isFore ? (20f, 15f) : (-28f, 16f);
        var (hip, foot) = (
            new Vector3(side * (apart - 4), along, isFore ? 36 : 33),
            new Vector3(side * apart, along + (isFore ? 4 : 2), 4.4f)
        );
        var knee = isFore
            ? Vector3.Lerp(hip, foot, 0.55f) + new Vector3(side * 2, -6, 2)
            : Vector3.Lerp(hip, foot, 0.5f) + new Vector3(side * 3, 9, 1);
        var heel = foot + new Vector3(0, isFore ? -3 : -6, isFore ? 3 : 5);
        return new Leg(_trunk, Of(hip), Of(knee), Of(heel), Of(foot + new Vector3(0, 9, -1)));

        static Vector2 Of(Vector3 place) => Seen(place.X, place.Y, place.Z);
    }
}
