using System.Numerics;
using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>The figures that draw one troop. It passes the view's orders on to all of them; the kinds say who stands where.</summary>
public abstract class TroopAppearance(ITroopDataProvider provider)
{
    public const int DirectionCount = 8;
    public const int DirectionHalf = 4;
    public const float DegreePerDirection = 45;

    private const float Elbowroom = 1.8f;
    private const float GroundRim = 1.1f;

    // In which the middle of its ground is found.
    private const int GroundSteps = 60;
    private const float SmallerStep = 0.92f;

    /// <summary>Of the formation: how large a crowd in a gate or in a rally's midst is.</summary>
    public const float Throng = 0.2f;

    // Milliseconds in which it is seen.
    private const int GateFade = 250;

    // Seconds from one who goes in at a gate to the next: there they go in file.
    private const float BetweenEntries = 0.13f;

    private static readonly Vector2 FigureSize = new(2, 3.6f);

    // From the feet of who carries a banner to its top.
    private const float BannerHeight = 6.6f;

    /// <summary>Of what lies on the ground, its height on the map by its width: as cities are drawn.</summary>
    public const float Flatness = 0.6f;

    /// <summary>The same for marching ranks. Up and down the screen they have more room, so that one sees faces behind backs.</summary>
    public const float RanksFlatness = 0.74f;

    // Seconds in which a skill throws one after another back, and how far.
    private const float SkillSpreads = 0.12f;
    private const float LeastForce = 1.2f;
    private const float MostForce = 3.6f;

    // In which all of the beaten have stumbled.
    private const float StumbleSeconds = 0.7f;

    // From who leads joy runs through his army: units of the formation a second.
    private const float JoysSpeed = 24;

    // From a blow to whom it throws back. A mighty one reaches all around there, and throws them farther.
    private const float BladesReach = 3.2f;
    private const float MightyReach = 4;
    private const float MightyForce = 2.6f;

    // Seconds after which arrows fall, and how many of those among whom they do flinch.
    private const float ShotFlies = 0.85f;
    private const float ShotsHit = 0.35f;
    private const float ShotsForce = 0.9f;

    // Sines below it are none: who looks straight up, down or aside.
    private const float Straight = 0.01f;

    private readonly List<Trooper> _troopers = [];

    /// <summary>Of its side.</summary>
    protected Color CampColor { get; private set; } = Color.White;

    public IReadOnlyList<Trooper> AllTroopers => _troopers;

    /// <summary>Half of them are still in the gate.</summary>
    public bool ComesOut => _troopers.Count > 0 && _troopers[_troopers.Count / 2] is { FallsBehind: true, IsSeen: false };

    public AnimationType CurrentAnimation { get; private set; } = AnimationType.Idle;

    /// <summary>The diameter that fingers meet, in units of the formation.</summary>
    public float CurrentSize { get; private set; } = TroopResource.Instance.MinTouchDiameterForTroop;

    /// <summary>How far before the troop's middle its foremost figure stands.</summary>
    public float Front { get; protected set; }

    /// <summary>From its middle to its sides and to its front, with a little room around the figures, in units of the formation.</summary>
    public Vector2 HalfSize { get; private set; }

    /// <summary>A round ground on which all of them stand: its middle, from the troop's, and half its width and height on the map.</summary>
    public (Vector2 Middle, Vector2 Half) Ground { get; private set; }

    /// <summary>How far up the map the lowest of it is: figures or ground.</summary>
    public virtual float Foot => Cover.Min.Y;

    /// <summary>What the figures cover on the screen once all have reached their slots, around its middle and in units of the formation.</summary>
    public Area Cover { get; private set; }

    public Signal OnSizeChanged { get; } = new();

    protected ITroopDataProvider Provider => provider;

    /// <summary>Makes the figures; they fade in over that many milliseconds, if any are given.</summary>
    public abstract void Initialize(FieldObjectTroop troop, int? fadeIn);

    /// <summary>The zoom level or the player's wish for simple troops has changed.</summary>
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

    /// <summary>The troop has turned: everybody runs to where the slot is now.</summary>
    public virtual void DirectionChanged()
    {
        foreach (var trooper in _troopers)
            trooper.SetLocalPosition(trooper.LocalPosition, immediate: false);
        Measure();
    }

    /// <summary>Two of its soldiers who march and fight far from each other; none where there are none.</summary>
    public virtual (Trooper? First, Trooper? Last) FindTorchbearers() => default;

    /// <summary>Asks for the pictures that its figures show now. True while some are still on their way.</summary>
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
    /// All come out of a crowd around a gate, so far from the troop's middle, and fall in as it marches on. They are not there at once: for each
    /// unit that one is behind who leads, he is seen so many seconds later. On a short way they keep close together.
    /// </summary>
    public void ComeOut(Vector2 gate, float secondsBehind, bool keepsClose = false)
    {
        foreach (var trooper in _troopers)
        {
            var after = (Front - trooper.LocalPosition.Y) * secondsBehind / 2;
            trooper.StartFrom(gate + trooper.Goal * Throng);
            trooper.FallBehind(after, keepsClose);
            trooper.FadeIn(GateFade, after);
        }
    }

    /// <summary>Takes out of the list who is most like him, and of those the nearest to his slot.</summary>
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

    /// <summary>Where somebody else's man stands, from the troop's middle.</summary>
    protected Vector2 PlaceOf(Trooper other)
    {
        var troop = provider.GetTrooperBaseTransform();
        return MathUtil.SwizzleXY(other.Owner.Position - troop.Position) / troop.Scale.Y;
    }

    public void FadeIn()
    {
        foreach (var trooper in _troopers)
            trooper.FadeIn(GateFade);
    }

    /// <summary>Its middle has moved that way. Its men stand where they did, and go to their slots from there.</summary>
    public void MoveMiddle(Vector2 way)
    {
        foreach (var trooper in _troopers)
            trooper.StartFrom(MathUtil.SwizzleXY(trooper.Owner.LocalPosition) - way);
    }

    /// <summary>
    /// All go in at a city's gate, the foremost first. Nobody is left here then. Answers in how many seconds the last is in.
    /// </summary>
    public float GoIn(Gateway gate)
    {
        var seconds = 0f;
        foreach (var trooper in _troopers.OrderBy(one => Vector2.DistanceSquared(MathUtil.SwizzleXY(one.Owner.Position), gate.Lane)))
            seconds = trooper.Exit.GoIn(gate, seconds + BetweenEntries);
        _troopers.Clear();
        return seconds;
    }

    public void SetAnimImmediate(AnimationType animation)
    {
        CurrentAnimation = animation;
        foreach (var trooper in _troopers)
            trooper.SetAnimationForce(animation);
    }

    /// <summary>Each figure takes the animation up when it has reached its slot.</summary>
    public void SetAnimInterpolated(AnimationType animation)
    {
        CurrentAnimation = animation;
        foreach (var trooper in _troopers)
            trooper.SetAnimationInterpolation(animation);
    }

    /// <summary>All stand as they are, in the midst of a blow, until they are let go.</summary>
    public void Freeze(bool isFrozen)
    {
        foreach (var trooper in _troopers)
            trooper.SetPauseAnim(isFrozen);
    }

    /// <summary>Its fight is lost: with its last man counted, none is left standing.</summary>
    public virtual void Rout()
    {
        foreach (var trooper in _troopers)
            trooper.Dead();
        _troopers.Clear();
    }

    /// <summary>One after another stumbles, and strikes no more.</summary>
    protected void Stumble()
    {
        foreach (var trooper in _troopers)
            trooper.Stumble(Chance.Between(0, StumbleSeconds));
        SetAnimImmediate(AnimationType.Idle);
    }

    /// <summary>Its fight is won: all raise their weapons, and leap one after another.</summary>
    public void Cheer()
    {
        if (Leader is not { } leader)
            return;
        var middle = leader.Owner.LocalPosition;
        foreach (var trooper in _troopers)
            if (MayLeap(trooper))
                trooper.Cheer(Vector3.Distance(trooper.Owner.LocalPosition, middle) / JoysSpeed, JoyOf(trooper));
        SetAnimImmediate(AnimationType.Salute);
    }

    /// <summary>The first of them.</summary>
    public Trooper? Leader => _troopers.Count > 0 ? _troopers[0] : null;

    /// <summary>No engine leaps for joy.</summary>
    protected virtual bool MayLeap(Trooper trooper) => true;

    protected virtual Joy JoyOf(Trooper trooper) => Joy.Leap;

    public void EndCheer()
    {
        foreach (var trooper in _troopers)
            trooper.EndCheer();
    }

    /// <summary>
    /// A blow has hit who is nearest to a place, as seen from the troop's middle; false when nobody is near. Nobody throws a large beast back.
    /// </summary>
    public bool TakeBlow(Vector2 place, bool isMighty)
    {
        if (provider.GetAppearanceType() == EAppearanceType.SingleMonster)
            return true;
        if (isMighty)
            return TakeMightyBlow(place);
        Trooper? nearest = null;
        var least = BladesReach * BladesReach;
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

    /// <summary>Who leads it, or rides beside him; null without one.</summary>
    public virtual Trooper? FindLeader(bool isSecond) => null;

    private bool TakeMightyBlow(Vector2 place)
    {
        var hits = false;
        foreach (var trooper in _troopers)
        {
            if (Vector2.Distance(MathUtil.SwizzleXY(trooper.Owner.LocalPosition), place) > MightyReach)
                continue;
            trooper.ThrowBack(
                Chance.Between(0, SkillSpreads),
                trooper.Role.IsMighty ? LeastForce : MightyForce * Chance.Between(0.7f, 1.2f)
            );
            hits = true;
        }
        return hits;
    }

    /// <summary>An arrow or a stone comes down on one of them, who may feel it.</summary>
    public void TakeShot()
    {
        if (provider.GetAppearanceType() != EAppearanceType.SingleMonster && _troopers.Count > 0 && Chance.Unit() < ShotsHit)
            _troopers[Chance.Below(_troopers.Count)].ThrowBack(ShotFlies, ShotsForce);
    }

    /// <summary>How far up the map the highest of its figures reaches once all have reached their slots.</summary>
    public float FindTop()
    {
        var top = 0f;
        foreach (var trooper in _troopers)
            top = MathF.Max(top, trooper.Goal.Y + trooper.Height);
        return top;
    }

    /// <summary>A leader's skill lands on all of them after so many seconds.</summary>
    public void TakeSkill(float delay)
    {
        if (provider.GetAppearanceType() == EAppearanceType.SingleMonster)
            return;
        foreach (var trooper in _troopers)
            trooper.ThrowBack(delay + Chance.Between(0, SkillSpreads), Chance.Between(LeastForce, MostForce));
    }

    /// <summary>
    /// Gives all figures back; with a time in milliseconds they fade first. With `after` they stand there until others have taken their places.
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

    /// <summary>With a time in milliseconds it fades first.</summary>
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

    protected internal void LetRun(Trooper trooper)
    {
        _troopers.Remove(trooper);
        trooper.Exit.Flee();
    }

    /// <summary>From the front to the last line.</summary>
    protected void UpdateTroopSize(float depth)
    {
        var settings = TroopResource.Instance;
        Measure();
        CurrentSize = MathF.Max(settings.MinTouchDiameterForTroop, settings.SelectionEffectMargin + depth);
        OnSizeChanged.Raise();
    }

    // The slots have changed.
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
            // Who is locked in fight has left the army's own ground.
            half = Vector2.Max(half, trooper.Role.IsLocked ? place with { Y = 0 } : place);
        }
        HalfSize = half + new Vector2(Elbowroom);
        Ground = FindGround();
        var side = new Vector2(FigureSize.X / 2, 0);
        Cover = Area.Between(low - side, high + side);
    }

    /// <summary>Their tents, horses and fire lie on it; null for those who do not camp.</summary>
    public virtual (Vector2 Middle, float Radius)? CampGround => null;

    /// <summary>Clockwise from up.</summary>
    public int Direction => provider.GetDirectionDegree();

    /// <summary>Of the ground below a figure, in units of the formation.</summary>
    public virtual float BreadthOf(Trooper trooper) => FigureSize.X;

    // The smallest round one, as flat as they stand: its middle goes towards whoever is farthest from it, in ever smaller steps.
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
            step *= SmallerStep;
        }
        return (middle, shape * (farthest + GroundRim));
    }

    private Trooper TakeTrooper()
    {
        var trooper = ObjectPool.Take(TroopResource.Instance.TrooperTemplate, provider.GetTrooperBaseTransform())!.Find<Trooper>()!;
        trooper.ChangeCampColor(CampColor);
        _troopers.Add(trooper);
        return trooper;
    }

    /// <summary>
    /// Where a figure with this slot stands in a troop that looks this way, clockwise from up. On the march ranks stand square to their way, as one
    /// sees it on ground that lies at a slant. In a fight x is down the screen.
    /// </summary>
    public static Vector2 PlaceOf(Vector2 slot, int degrees, bool fights)
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(degrees));
        if (fights)
            return Turned(slot * new Vector2(sin < -Straight ? -1 : 1, 1), degrees);
        var ahead = Geometry.Direction(new Vector2(sin, cos / RanksFlatness));
        return (slot.Y * ahead + slot.X * new Vector2(ahead.Y, -ahead.X)) * new Vector2(1, RanksFlatness);
    }

    /// <summary>The slot on the march of who stands there.</summary>
    public static Vector2 SlotOf(Vector2 place, int degrees)
    {
        var (right, ahead) = (PlaceOf(Vector2.UnitX, degrees, fights: false), PlaceOf(Vector2.UnitY, degrees, fights: false));
        var onGround = place / new Vector2(1, RanksFlatness * RanksFlatness);
        return new Vector2(Vector2.Dot(onGround, right), Vector2.Dot(onGround, ahead));
    }

    /// <summary>A slot of a troop that looks this way, clockwise from up.</summary>
    public static Vector2 Turned(Vector2 slot, int degrees)
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(degrees));
        return new Vector2(slot.X * cos + slot.Y * sin, slot.Y * cos - slot.X * sin);
    }

    /// <summary>The angle that turns an effect's x axis to where a troop looks.</summary>
    public static float ToEffectAngle(int degrees) => 90 - degrees;

    public static int DegreeToDirectionIndex(float degree) => (int)MathF.Round(degree / DegreePerDirection) % DirectionCount;

    /// <summary>One facing further towards the target, the shorter way round.</summary>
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
