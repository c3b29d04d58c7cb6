using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// The figures that draw one troop. The troop's view uses it to move, turn and animate all of them, and derived classes say where each one
/// stands. Lengths are in formation units, and positions are measured from the troop's middle.
/// </summary>
public abstract class TroopAppearance(ITroopDataProvider provider)
{
    public const int DirectionCount = 8;
    public const int DirectionHalf = 4;
    public const float DegreePerDirection = 45;

    // The room around the outermost figures that `HalfSize` includes, in formation units.
    private const float HalfSizeMargin = 1.8f;

    // The room around the outermost figures that `Ground` includes, in formation units.
    private const float GroundMargin = 1.1f;

    // `FindGround` moves the middle of the ground below the figures in this many steps, each `StepShrink` times as long as the last.
    private const int GroundSteps = 60;
    private const float StepShrink = 0.92f;

    /// <summary>
    /// Figures that come out of a gate or a rally first stand in a crowd of this size, as a fraction of the formation's size.
    /// </summary>
    public const float Throng = 0.2f;

    private const int GateFadeMilliseconds = 250;

    // A troop is small if it has at most this many figures: half of them can be seen as soon as the leader.
    private const int MostFiguresOfSmallTroop = 8;

    // Figures enter a gate one after another.
    private const float SecondsBetweenEntries = 0.13f;

    private static readonly Vector2 FigureSize = new(2, 3.6f);

    // From the bearer's feet to the top of the banner.
    private const float BannerHeight = 6.6f;

    /// <summary>The map is seen at a slant, so a circle on the ground is drawn flat: its height is this part of its width.</summary>
    public const float Flatness = 0.6f;

    /// <summary>
    /// Ranks on the march are drawn less flat than circles on the ground (see `Flatness`). So they stand farther apart up and down the map,
    /// and no figure hides the face of the one behind it.
    /// </summary>
    public const float RanksFlatness = 0.74f;

    // A skill throws the figures back one after another, all within this many seconds.
    private const float SkillSpreadSeconds = 0.12f;

    // How far a skill throws a figure back.
    private const float MinSkillThrow = 1.2f;
    private const float MaxSkillThrow = 3.6f;

    // The figures of a beaten troop stumble one after another, all within this many seconds.
    private const float StumbleSeconds = 0.7f;

    // Joy spreads through an army from its leader, at this speed in formation units a second.
    private const float JoySpeed = 24;

    // A blow throws back the nearest figure within this distance.
    private const float BlowReach = 3.2f;

    // A mighty blow throws back all figures within `MightyBlowReach`, by the distance `MightyBlowThrow`.
    private const float MightyBlowReach = 4;
    private const float MightyBlowThrow = 2.6f;

    private const float ShotFlightSeconds = 0.85f;
    private const float ShotHitChance = 0.35f;
    private const float ShotThrow = 0.9f;

    // A troop counts as looking straight up or down if the sine of the angle between its direction and the vertical is below this.
    private const float StraightSine = 0.01f;

    private readonly List<Trooper> _troopers = [];

    /// <summary>The colour of the troop's side.</summary>
    protected Color CampColor { get; private set; } = Color.White;

    public IReadOnlyList<Trooper> AllTroopers => _troopers;

    /// <summary>
    /// Whether the troop still comes out of a gate: half of its figures are not seen yet. In a small troop, the leader has not reached his
    /// slot yet.
    /// </summary>
    public bool ComesOut =>
        _troopers.Count > MostFiguresOfSmallTroop
            ? _troopers[_troopers.Count / 2] is { FallsBehind: true, IsSeen: false }
            : Leader is { FallsBehind: true };

    public AnimationType CurrentAnimation { get; private set; } = AnimationType.Idle;

    /// <summary>The diameter of the area that can be touched.</summary>
    public float CurrentSize { get; private set; } = TroopResource.Instance.MinTouchDiameterForTroop;

    /// <summary>
    /// From the troop's middle to its front, where the leader is on the march. In a fight, the first rank stands farther ahead.
    /// </summary>
    public float Front { get; protected set; }

    /// <summary>Half the troop's width and length, with a little room around the figures.</summary>
    public Vector2 HalfSize { get; private set; }

    /// <summary>
    /// The round ground on which the figures stand, without those that have left the ranks to fight: its middle, and half its width and
    /// height on the map.
    /// </summary>
    public (Vector2 Middle, Vector2 Half) Ground { get; private set; }

    /// <summary>The height on the map below which the troop's name tag hangs: that of its lowest figure.</summary>
    public virtual float Foot => Cover.Min.Y;

    /// <summary>The area that the figures cover on the screen once all have reached their slots.</summary>
    public Area Cover { get; private set; }

    public Signal OnSizeChanged { get; } = new();

    protected ITroopDataProvider Provider => provider;

    /// <summary>Creates the figures. They fade in over `fadeIn` milliseconds, or appear at once when it is null.</summary>
    public abstract void Initialize(FieldObjectTroop troop, int? fadeIn);

    /// <summary>Called when the zoom level or the player's option for simple troops has changed.</summary>
    public virtual void OnLodChanged(ELevelOfDetail level) { }

    public virtual void UpdateFormation(IReadOnlyList<NetworkMessage.SoldierData> soldiers) { }

    public virtual void SetFormation(bool battle, bool immediate) { }

    public virtual void CommanderLevelup(bool isSubCommander) { }

    public virtual void ChangeCampColor(Color color)
    {
        CampColor = color;
        foreach (var trooper in _troopers)
            trooper.ChangeCampColor(color);
    }

    /// <summary>Called when the troop has turned. Each figure runs to where its slot is now.</summary>
    public virtual void DirectionChanged()
    {
        foreach (var trooper in _troopers)
            trooper.SetLocalPosition(trooper.LocalPosition, immediate: false);
        Measure();
    }

    /// <summary>Returns two soldiers who can carry torches and are far from each other; null for each that does not exist.</summary>
    public virtual (Trooper? First, Trooper? Last) FindTorchbearers() => default;

    /// <summary>Asks for the pictures that the figures show now. Returns true while some are still being loaded.</summary>
    public bool ArePicturesComing()
    {
        var isAnyMissing = false;
        foreach (var trooper in _troopers)
        {
            if (trooper.Leads)
                Assets.ExpectLarge(trooper.Picture);
            else
                Assets.Expect(trooper.Picture);
            isAnyMissing |= trooper.Picture is { IsThere: false };
        }
        return isAnyMissing && Assets.HurryExpected();
    }

    /// <summary>
    /// Lets the figures appear as a crowd around `gate`, and take their slots as the troop marches on. The farther a figure's slot is
    /// behind the leader, the later it appears: by half of `secondsBehind` for each formation unit. If `keepsClose` is true, the figures
    /// stay close together, which suits a short way.
    /// </summary>
    public void ComeOut(Vector2 gate, float secondsBehind, bool keepsClose = false)
    {
        foreach (var trooper in _troopers)
        {
            var after = (Front - trooper.LocalPosition.Y) * secondsBehind / 2;
            trooper.StartFrom(gate + trooper.Goal * Throng);
            trooper.FallBehind(after, keepsClose);
            trooper.FadeIn(GateFadeMilliseconds, after);
        }
    }

    /// <summary>
    /// Keeps figures that still come out of a gate or a rally as far from their slots on the map as they are, when the troop is drawn
    /// `part` times as large.
    /// </summary>
    public void KeepWays(float part)
    {
        foreach (var trooper in _troopers)
            trooper.KeepWay(part);
    }

    /// <summary>
    /// Removes the figure that is most like `trooper` from the list, and returns it. Among equally similar figures, it takes the one
    /// nearest to the slot of `trooper`.
    /// </summary>
    protected Trooper TakeNearest(List<Trooper> others, Trooper trooper)
    {
        var nearest = others.MinBy(one =>
            (
                one.Leads != trooper.Leads,
                one.Kind != trooper.Kind,
                one.Who != trooper.Who,
                Vector2.DistanceSquared(PlaceOf(one), trooper.Goal)
            )
        )!;
        others.Remove(nearest);
        return nearest;
    }

    /// <summary>Returns where a figure of another troop stands, from this troop's middle.</summary>
    protected Vector2 PlaceOf(Trooper other)
    {
        var troop = provider.GetTrooperBaseTransform();
        return MathUtil.SwizzleXY(other.Owner.Position - troop.Position) / troop.Scale.Y;
    }

    public void FadeIn()
    {
        foreach (var trooper in _troopers)
            trooper.FadeIn(GateFadeMilliseconds);
    }

    /// <summary>Lets all figures fade at a gate, or appear again there. They stay in the troop.</summary>
    public void FadeAtGate(bool fadesOut)
    {
        foreach (var trooper in _troopers)
            trooper.FadeTo(fadesOut ? 0 : 1, GateFadeMilliseconds);
    }

    /// <summary>Keeps the figures where they are when the troop's middle has moved by `way`. They go to their slots from there.</summary>
    public void MoveMiddle(Vector2 way)
    {
        foreach (var trooper in _troopers)
            trooper.StartFrom(MathUtil.SwizzleXY(trooper.Owner.LocalPosition) - way);
    }

    /// <summary>
    /// Sends all figures into a city through its gate, the foremost first. They no longer belong to the troop. Returns the seconds until
    /// the last one is inside.
    /// </summary>
    public float GoIn(Gateway gate)
    {
        var seconds = 0f;
        foreach (var trooper in _troopers.OrderBy(one => Vector2.DistanceSquared(MathUtil.SwizzleXY(one.Owner.Position), gate.Lane)))
            seconds = trooper.Exit.GoIn(gate, seconds + SecondsBetweenEntries);
        _troopers.Clear();
        return seconds;
    }

    public void SetAnimImmediate(AnimationType animation)
    {
        CurrentAnimation = animation;
        foreach (var trooper in _troopers)
            trooper.SetAnimationForce(animation);
    }

    /// <summary>Sets the animation that each figure begins when it has reached its slot.</summary>
    public void SetAnimInterpolated(AnimationType animation)
    {
        CurrentAnimation = animation;
        foreach (var trooper in _troopers)
            trooper.SetAnimationInterpolation(animation);
    }

    /// <summary>Stops all figures in the middle of their movements, or lets them go on.</summary>
    public void Freeze(bool isFrozen)
    {
        foreach (var trooper in _troopers)
            trooper.SetPauseAnim(isFrozen);
    }

    /// <summary>Lets all figures fall or flee, since the troop has lost its last soldier.</summary>
    public virtual void Rout()
    {
        foreach (var trooper in _troopers)
            trooper.Dead();
        _troopers.Clear();
    }

    /// <summary>Lets the figures stumble one after another. They strike no more.</summary>
    protected void Stumble()
    {
        foreach (var trooper in _troopers)
            trooper.Stumble(Chance.Between(0, StumbleSeconds));
        SetAnimImmediate(AnimationType.Idle);
    }

    /// <summary>Lets the figures celebrate a victory: all raise their weapons, and leap one after another.</summary>
    public void Cheer()
    {
        if (Leader is not { } leader)
            return;
        var middle = leader.Owner.LocalPosition;
        foreach (var trooper in _troopers)
            if (MayLeap(trooper))
                trooper.Cheer(Vector3.Distance(trooper.Owner.LocalPosition, middle) / JoySpeed, JoyOf(trooper));
        SetAnimImmediate(AnimationType.Salute);
    }

    /// <summary>The first figure; null without figures.</summary>
    public Trooper? Leader => _troopers.Count > 0 ? _troopers[0] : null;

    /// <summary>Whether the figure leaps for joy. Siege engines do not.</summary>
    protected virtual bool MayLeap(Trooper trooper) => true;

    protected virtual Joy JoyOf(Trooper trooper) => Joy.Leap;

    public void EndCheer()
    {
        foreach (var trooper in _troopers)
            trooper.EndCheer();
    }

    /// <summary>
    /// Throws back the figure nearest to a blow, or with `isMighty` all figures near it. Returns false when none is near. A monster that
    /// fights alone is always hit, and never thrown back.
    /// </summary>
    public bool TakeBlow(Vector2 place, bool isMighty)
    {
        if (provider.GetAppearanceType() == EAppearanceType.SingleMonster)
            return true;
        if (isMighty)
            return TakeMightyBlow(place);
        Trooper? nearest = null;
        var least = BlowReach * BlowReach;
        foreach (var trooper in _troopers)
        {
            var distance = Vector2.DistanceSquared(MathUtil.SwizzleXY(trooper.Owner.LocalPosition), place);
            if (distance >= least)
                continue;
            (nearest, least) = (trooper, distance);
        }
        nearest?.ThrowBack();
        return nearest is not null;
    }

    /// <summary>Returns the leader or, with `isSecond`, the second commander; null when the troop has none.</summary>
    public virtual Trooper? FindLeader(bool isSecond) => null;

    private bool TakeMightyBlow(Vector2 place)
    {
        var hits = false;
        foreach (var trooper in _troopers)
        {
            if (Vector2.Distance(MathUtil.SwizzleXY(trooper.Owner.LocalPosition), place) > MightyBlowReach)
                continue;
            trooper.ThrowBack(
                Chance.Between(0, SkillSpreadSeconds),
                trooper.Role.IsMighty ? MinSkillThrow : MightyBlowThrow * Chance.Between(0.7f, 1.2f)
            );
            hits = true;
        }
        return hits;
    }

    /// <summary>Lets an arrow or a stone come down on the troop. It throws a random figure back, or misses.</summary>
    public void TakeShot()
    {
        if (provider.GetAppearanceType() != EAppearanceType.SingleMonster && _troopers.Count > 0 && Chance.Unit() < ShotHitChance)
            _troopers[Chance.Below(_troopers.Count)].ThrowBack(ShotFlightSeconds, ShotThrow);
    }

    /// <summary>Returns how far up the map the highest figure reaches once all have reached their slots.</summary>
    public float FindTop()
    {
        var top = 0f;
        foreach (var trooper in _troopers)
            top = MathF.Max(top, trooper.Goal.Y + trooper.Height);
        return top;
    }

    /// <summary>Throws all figures back when a leader's skill hits them, after this many seconds.</summary>
    public void TakeSkill(float delay)
    {
        if (provider.GetAppearanceType() == EAppearanceType.SingleMonster)
            return;
        foreach (var trooper in _troopers)
            trooper.ThrowBack(delay + Chance.Between(0, SkillSpreadSeconds), Chance.Between(MinSkillThrow, MaxSkillThrow));
    }

    /// <summary>
    /// Removes all figures. With `fadeOut`, they fade over that many milliseconds first. With `after`, they stay until that task is over,
    /// when other figures have taken their places.
    /// </summary>
    public void Clear(int? fadeOut, Task? after = null)
    {
        foreach (var trooper in _troopers)
        {
            if (after is not null)
                trooper.FadeOut(0, after);
            else if (fadeOut is { } time)
                trooper.FadeOut(time);
            else
                ObjectPool.Keep(trooper.Owner);
        }
        _troopers.Clear();
    }

    protected internal Trooper SpawnTrooper(string animationKey, int? fadeIn, string soldierId = "", bool leads = false)
    {
        var trooper = TakeTrooper();
        trooper.Initialize(provider, animationKey, CurrentAnimation, soldierId, leads);
        if (fadeIn is { } time)
            trooper.FadeIn(time);
        return trooper;
    }

    /// <summary>Removes a figure from the troop. It falls, fades over `fadeOut` milliseconds, or disappears at once.</summary>
    protected internal void DespawnTrooper(Trooper trooper, bool falls = false, int? fadeOut = null)
    {
        _troopers.Remove(trooper);
        if (falls)
            trooper.Dead();
        else if (fadeOut is { } time)
            trooper.FadeOut(time);
        else
            ObjectPool.Keep(trooper.Owner);
    }

    /// <summary>Removes a figure from the troop and lets it flee.</summary>
    protected internal void LetRun(Trooper trooper)
    {
        _troopers.Remove(trooper);
        trooper.Exit.Flee();
    }

    /// <summary>Measures the troop again. `depth` is the length from its front to its last line.</summary>
    protected void UpdateTroopSize(float depth)
    {
        var settings = TroopResource.Instance;
        Measure();
        CurrentSize = MathF.Max(settings.MinTouchDiameterForTroop, settings.SelectionEffectMargin + depth);
        OnSizeChanged.Raise();
    }

    private void Measure()
    {
        var (half, low, high) = (Vector2.Zero, Vector2.Zero, Vector2.Zero);
        var banner = provider.GetBannerManAnimationKey();
        foreach (var trooper in _troopers)
        {
            var height = trooper.Who == banner ? BannerHeight : FigureSize.Y;
            (low, high) = (Vector2.Min(low, trooper.Goal), Vector2.Max(high, trooper.Goal + new Vector2(0, height)));
            if (trooper.Role.IsAcross)
                continue;
            var place = Vector2.Abs(Turned(trooper.Goal, -provider.GetDirectionDegree()));
            // A figure that fights face to face has left the army's own ground, so only its distance to the side counts.
            half = Vector2.Max(half, trooper.Role.IsLocked ? place with { Y = 0 } : place);
        }
        HalfSize = half + new Vector2(HalfSizeMargin);
        Ground = FindGround();
        var side = new Vector2(FigureSize.X / 2, 0);
        Cover = Area.Between(low - side, high + side);
    }

    /// <summary>The round ground with the camp's tents, horses and fire; null when the troop does not camp.</summary>
    public virtual (Vector2 Middle, float Radius)? CampGround => null;

    /// <summary>The direction in which the troop looks, in degrees clockwise from up.</summary>
    public int Direction => provider.GetDirectionDegree();

    /// <summary>Returns the width of the ground below a figure.</summary>
    public virtual float BreadthOf(Trooper trooper) => FigureSize.X;

    // Returns the smallest round ground below all figures, as flat as the map shows it. Its middle moves towards the farthest figure, in
    // ever smaller steps.
    private (Vector2 Middle, Vector2 Half) FindGround()
    {
        var shape = new Vector2(1, Flatness);
        var (middle, step, farthest) = (Vector2.Zero, 0.5f, 0f);
        for (var i = 0; i < GroundSteps; i++)
        {
            var (way, most) = (Vector2.Zero, 0f);
            foreach (var trooper in _troopers)
            {
                if (trooper.Role.IsLocked || trooper.Role.IsAcross)
                    continue;
                var from = trooper.Goal - middle;
                var distance = (from / shape).LengthSquared();
                if (distance > most)
                    (way, most) = (from, distance);
            }
            farthest = MathF.Sqrt(most);
            if (i < GroundSteps - 1)
                middle += way * step;
            step *= StepShrink;
        }
        return (middle, shape * (farthest + GroundMargin));
    }

    private Trooper TakeTrooper()
    {
        var trooper = ObjectPool.Take(TroopResource.Instance.TrooperTemplate, provider.GetTrooperBaseTransform())!.Find<Trooper>()!;
        trooper.ChangeCampColor(CampColor);
        _troopers.Add(trooper);
        return trooper;
    }

    /// <summary>
    /// Returns where a figure with this slot stands in a troop that looks in this direction, in degrees clockwise from up. On the march,
    /// ranks are at right angles to their way on the ground, which the map shows at a slant. In a fight, a larger x is always farther down
    /// the screen.
    /// </summary>
    public static Vector2 PlaceOf(Vector2 slot, int degrees, bool fights)
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(degrees));
        if (fights)
            return Turned(slot * new Vector2(sin < -StraightSine ? -1 : 1, 1), degrees);
        var ahead = Geometry.Direction(new Vector2(sin, cos / RanksFlatness));
        return (slot.Y * ahead + slot.X * new Vector2(ahead.Y, -ahead.X)) * new Vector2(1, RanksFlatness);
    }

    /// <summary>Returns which slot a figure at this position has in a troop on the march: the reverse of `PlaceOf`.</summary>
    public static Vector2 SlotOf(Vector2 place, int degrees)
    {
        var (right, ahead) = (PlaceOf(Vector2.UnitX, degrees, fights: false), PlaceOf(Vector2.UnitY, degrees, fights: false));
        var onGround = place / new Vector2(1, RanksFlatness * RanksFlatness);
        return new Vector2(Vector2.Dot(onGround, right), Vector2.Dot(onGround, ahead));
    }

    /// <summary>Turns a slot to the direction in which the troop looks, in degrees clockwise from up.</summary>
    public static Vector2 Turned(Vector2 slot, int degrees)
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(degrees));
        return new Vector2(slot.X * cos + slot.Y * sin, slot.Y * cos - slot.X * sin);
    }

    /// <summary>Returns the angle that turns an effect to where a troop looks. Effects are drawn along their x axis.</summary>
    public static float ToEffectAngle(int degrees) => 90 - degrees;

    public static int DegreeToDirectionIndex(float degree) => (int)MathF.Round(degree / DegreePerDirection) % DirectionCount;

    /// <summary>
    /// A troop turns step by step through eight directions. Returns the next one on the shorter way round from `current` to `target`.
    /// </summary>
    public static int GetInterpolatedIndex(int current, int target)
    {
        if (current == target)
            return target;
        if (current < 0 || target < 0)
            return 0;
        var difference = target - current;
        var isClockwise = Math.Abs(difference) <= DirectionHalf ? difference > 0 : difference < 0;
        return (current + (isClockwise ? 1 : DirectionCount - 1)) % DirectionCount;
    }
}
