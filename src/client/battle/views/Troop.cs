using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// The view of anything that marches. Near the camera a troop has figures (`TroopAppearance`), which this view tells where to look and what
/// to do. From far away a marker stands for the troop.
/// </summary>
public abstract partial class Troop : FieldObjectBase, ITroopDataProvider
{
    // From the lowest figure's feet down to the troop's tag, in formation units.
    private const float TagDistance = 1.4f;

    // No tree stands nearer than this to a figure's feet, in formation units.
    private const float GladeAroundFeet = 0.45f;

    // How far ahead on a figure's way trees disappear, in formation units.
    private const float GladeAhead = 2;

    // Troops shrink to this part of their size when the camera comes down to the player's city, so that they match the people there.
    private const float SizeInCity = 0.55f;

    // Distances from the camera, in map units. Up to `CityDistance` troops are as small as in the city, and from `MapDistance` on they have
    // their full size.
    private const float CityDistance = 130;
    private const float MapDistance = 250;

    // On the map, troops grow on the screen as the camera comes near: from `SizeFromHigh` at the distance `FarDistance` to `SizeFromNear`
    // at `NearDistance`, in map units.
    private const float FarDistance = 600;
    private const float NearDistance = 330;
    private const float SizeFromHigh = 0.78f;
    private const float SizeFromNear = 1.4f;

    // Ends when the troop's figures are removed.
    private readonly Lifetime _disposableOnHide = new();

    // After a fight, a stranger's troop keeps the colour that it had there until it is this far from the battlefield, in formation units.
    // Its fallen soldiers still lie there in that colour.
    private const float FightColorDistance = 45;

    // The colour that a stranger's troop had in its last fight; null when the troop wears its usual colour.
    private Color? _fightColor;

    // Where the figures stand on the map, and where they will soon stand. The list is reused by each call of `FindGlade`.
    private readonly List<Vector2> _feet = [];

    // Where the troop last fought, on the map.
    private Vector2 _foughtAt;

    // The direction in which the figures look, in degrees clockwise from up.
    private int _lastDegree;

    // The figures turn only if the way has turned by more than a small angle. This is the cosine of that angle.
    private const float SmallestTurn = 0.996f;

    // The direction in which the troop is drawn marching. Zero when the troop stands, or follows the server's path exactly.
    private Vector2 _heading;

    // Milliseconds in which the figures of a new troop appear. Null for a troop that only comes into view.
    private int? _fadeIn;

    /// <summary>Whether the troop has just been sent out, and has not only come into view.</summary>
    protected bool IsNew => _fadeIn is not null;

    /// <summary>Seconds in which the figures of a new troop appear; 0 for a troop that only comes into view.</summary>
    protected float SecondsToCome => (_fadeIn ?? 0) / 1000f;

    public FieldObjectTroop? TroopObjectData => FieldObjectData as FieldObjectTroop;

    /// <summary>The troop's figures; null while a marker stands for the troop.</summary>
    public TroopAppearance? TroopAppearance { get; private set; }

    /// <summary>True when a city may be placed where the troop is.</summary>
    public bool IsCollidingIgnore { get; private set; }

    public virtual bool IsShowRageGuage => true;

    /// <summary>The factor by which troops and their effects are enlarged for the camera's present distance.</summary>
    public static float ZoomFactor
    {
        get
        {
            // On a stage troops keep one size on the ground, so they grow on the screen when the camera comes near.
            if (AdventureFieldStateMachine.Current is { } stage)
                return FactorFrom(stage.Stage.LayoutDistance);
            var distance = CameraManager.Instance.DistanceFromViewPoint;
            var (least, nearness) =
                distance > NearDistance
                    ? (SizeFromHigh, (FarDistance - distance) / (FarDistance - NearDistance))
                    : (1, (distance - CityDistance) / (NearDistance - CityDistance));
            return ScreenFactor * float.Lerp(least, SizeFromNear, Math.Clamp(nearness, 0, 1));
        }
    }

    /// <summary>The factor by which something keeps its size on the screen while the camera moves away, up to a certain distance.</summary>
    public static float ScreenFactor => FactorFrom(CameraManager.Instance.DistanceFromViewPoint);

    private static float FactorFrom(float distance)
    {
        if (CameraSettingResource.Instance is not { TroopFixedSizeBaseDistance: > 0 } settings)
            return 1;
        var farthest = settings.LODSettingData.Get(settings.TroopFixedSizeMaxLOD)?.MaxDistanceFromViewPoint ?? 0;
        distance = MathF.Min(distance, farthest);
        var outside = Math.Clamp((distance - CityDistance) / (MapDistance - CityDistance), 0, 1);
        return distance / settings.TroopFixedSizeBaseDistance * float.Lerp(SizeInCity, 1, outside);
    }

    public override SceneObject Centre => Model;

    protected override float Size => ZoomFactor;

    // The tag hangs close below the figures, so the height here is the distance from the troop's position down to the tag.
    protected override Vector2 Reach =>
        new(GetRadius(), TroopAppearance is { } shown ? (TagDistance - FindFoot(shown)) * Size : GetRadius());

    /// <summary>Returns the lowest point of the figures, below which the tag hangs, in formation units.</summary>
    protected virtual float FindFoot(TroopAppearance shown) => shown.Foot;

    public override Vector2 BattleTop => TroopAppearance is { } shown ? new Vector2(0, shown.FindTop() * Size) : base.BattleTop;

    public override float GetRadius() =>
        TroopAppearance is { } appearance ? appearance.CurrentSize / 2 * Size : TroopResource.Instance.MinTouchDiameterForTroop;

    public override void Initialize(FieldObjectCommon data, FieldObjectCommon.EObjectSpawnReason reason)
    {
        base.Initialize(data, reason);
        _fightColor = null;
        _heading = Vector2.Zero;
        _isOutOfSight = GoesIn = false;
        _fadeIn = FieldObjectResource.Instance.GetFadeIn(data.FieldObjectType, reason);
        TroopObjectData?.OnPositionChanged.Listen(Use, place => UpdatePosition(new Vector3(place, 0)));
        // Listens even while the troop has no figures, since its marker shows the colour, too.
        TroopObjectData?.OnTargetRelationChanged.Listen(Use, Recolor);
    }

    public override void PostInitialize(FieldObjectCommon.EObjectSpawnReason reason)
    {
        base.PostInitialize(reason);
        // Figures that are made later, when the camera comes near, appear at once.
        _fadeIn = null;
    }

    public override void Deinitialize(FieldObjectCommon.EObjectDespawnReason reason)
    {
        var fadeOut = GameStarter.GameWillExit || _isOutOfSight ? null : FieldObjectResource.Instance.GetFadeOut(GetObjectType(), reason);
        var gate = fadeOut is null || reason == FieldObjectCommon.EObjectDespawnReason.Defeat ? null : FindEntrance();
        base.Deinitialize(reason);
        if (gate is { } place && TroopAppearance is { } men)
        {
            var seconds = men.GoIn(place);
            FieldObjectManager.Instance.GetFieldObject<FieldObjectGather>(TroopObjectData!.StayingInfo.StayAt)?.LetIn(seconds);
        }
        ClearAppearance(fadeOut);
    }

    public override void OnLodChanged(ELevelOfDetail level)
    {
        base.OnLodChanged(level);
        TroopAppearance?.OnLodChanged(level);
    }

    /// <summary>Half the width and length of the ground that the figures take, in map units.</summary>
    public Vector2 HalfSize => (TroopAppearance?.HalfSize ?? Vector2.Zero) * Size;

    /// <summary>
    /// Returns the ground where no trees may stand: below the figures' feet and their next steps, or the whole camp of a troop that rests.
    /// Null for a troop without visible figures, and for one with a clearing of its own.
    /// </summary>
    public virtual Glade? FindGlade()
    {
        if (_isOutOfSight || TroopAppearance is not { AllTroopers.Count: > 0 } appearance)
            return null;
        var middle = MathUtil.SwizzleXY(Model.Position);
        if (appearance.CampGround is { } camp)
            return Glade.OfCamp(middle + camp.Middle * Size, camp.Radius * Size);
        var step = FindNextStep();
        _feet.Clear();
        // A `for` loop, since `foreach` over this list would allocate memory.
        for (var i = 0; i < appearance.AllTroopers.Count; i++)
        {
            var man = appearance.AllTroopers[i];
            if (!man.IsSeen)
                continue;
            var place = MathUtil.SwizzleXY(man.Owner.LocalPosition);
            _feet.Add(middle + place * Size);
            _feet.Add(middle + (place + ShortenStep(man.Goal - place)) * Size + step);
        }
        return _feet.Count > 0 ? Glade.Below(_feet, GladeAroundFeet * Size) : null;
    }

    /// <summary>Returns how far the whole troop will move in the next moment, in map units.</summary>
    protected virtual Vector2 FindNextStep() => Vector2.Zero;

    /// <summary>Returns the part of `way` that a figure runs in the next moment, in formation units.</summary>
    protected static Vector2 ShortenStep(Vector2 way) => Geometry.Direction(way) * MathF.Min(way.Length(), GladeAhead);

    /// <summary>Returns the part of the screen that the figures cover, in pixels; null without figures.</summary>
    public virtual Area? FindCover(Lens lens)
    {
        if (TroopAppearance is not { } appearance)
            return null;
        var (cover, middle) = (appearance.Cover, MathUtil.SwizzleXY(Model.Position));
        return Area.Between(
            lens.ToScreen(new Vector3(middle + cover.Min * Size, 0)),
            lens.ToScreen(new Vector3(middle + cover.Max * Size, 0))
        );
    }

    /// <summary>Returns the distance from `place`, a position on the map, to the nearest figure, in formation units.</summary>
    public float MeasureToFigures(Vector2 place)
    {
        var (point, least) = ((place - MathUtil.SwizzleXY(Model.Position)) / Size, float.MaxValue);
        foreach (var figure in TroopAppearance?.AllTroopers ?? [])
        {
            var body = figure.Body;
            least = MathF.Min(least, Vector2.Distance(point, Vector2.Clamp(point, body.Min, body.Max)));
        }
        return least;
    }

    public string GetUserName(bool bWithAllianceInitial) => TroopObjectData?.GetUserName(bWithAllianceInitial) ?? "";

    public SceneObject GetTrooperBaseTransform() => Model;

    public int GetDirectionDegree() => _lastDegree;

    public float GetSpeed() => TroopObjectData?.GetSpeed() ?? 0;

    public virtual bool IsMarching() => IsTroopMove();

    public bool IsTroopMove() => TroopObjectData is { CurrentMoveState: not (EMoveState.StopNormal or EMoveState.StopBattle) };

    public virtual EAppearanceType GetAppearanceType() => EAppearanceType.Default;

    public virtual string? GetBannerManAnimationKey() => DataContext.Tables.TroopFormation.CommonNode.BannermanAnimationKey;

    public virtual bool FixedDirection() => false;

    public virtual bool IsStagesBoss => false;

    public virtual bool IsAtCamp() => false;

    public virtual bool Besieges => false;

    public virtual void OnBlow(Trooper striker) { }

    public virtual void OnShot() { }

    public virtual float LinesShift => 0;

    public virtual double FightsFrom => 0;

    protected abstract TroopAppearance MakeAppearance();

    protected override void OnVisualStateChanged(EVisualState state)
    {
        if (state == EVisualState.Minimalize)
            ClearAppearance(null);
        base.OnVisualStateChanged(state);
        if (state == EVisualState.ZoomInOut && TroopAppearance is null && TroopObjectData is { IsStay: false } troop)
            CreateAppearance(troop, _disposableOnHide);
    }

    /// <summary>Makes the troop's figures as the troop is now, and keeps them up to date until `until` ends.</summary>
    protected virtual void CreateAppearance(FieldObjectTroop troop, Lifetime until)
    {
        DirectionChanged();
        var appearance = MakeAppearance();
        TroopAppearance = appearance;
        appearance.OnSizeChanged.Listen(until, ApplySize);
        appearance.Initialize(troop, _fadeIn);
        _waitsUntil = IsNew ? GameClock.Time + LongestWait : 0;
        appearance.SetFormation(IsAttackFormation(troop.CurrentMoveState, troop.CurrentBattleState) ?? false, immediate: true);
        appearance.SetAnimImmediate(GetTroopAnimationType(troop.CurrentMoveState, troop.CurrentBattleState) ?? AnimationType.Move);
        Recolor();
        ApplySize();

        troop.OnDirectionChanged.Listen(until, DirectionChanged);
        troop.OnMoveRequested.Listen(until, target => TurnTo(target - GetWorldPosition()));
        troop.OnMoveDataChanged.Listen(until, MoveDataChanged);
        troop.OnTroopStateChanged.Listen(until, _ => MoveDataChanged());
        troop.OnBattleStateChanged.Listen(until, _ => MoveDataChanged());
        troop.OnHoldRequested.Listen(until, () => appearance.SetAnimImmediate(AnimationType.Idle));
        troop.OnStageWon.Listen(until, Cheer);
        troop.OnAllianceIdChanged.Listen(until, _ => Recolor());
        troop.OnMoveTargetChanged.Listen(until, _ => Recolor());
        troop.OnBattleTargetChanged.Listen(until, _ => Recolor());
        Options.SubscribeSimplification(_ => SimplificationChanged()).EndWith(until);
        WoodParter.Instance.Add(this);
        until.OnEnd(() => WoodParter.Instance.Remove(this));
        until.OnEnd(() =>
        {
            (_waitsUntil, _comesAt) = (0, 0);
            StayOutOfSight(false);
        });
    }

    /// <summary>Called when the troop has won a fight or a stage: its figures may celebrate.</summary>
    protected virtual void Cheer() { }

    private void SimplificationChanged() => TroopAppearance?.OnLodChanged(CameraManager.Instance.CurrentLod);

    /// <summary>The colour of the figures' clothes and flags, by the side that the troop is on.</summary>
    public Color CampColor => _fightColor ?? FindCampColor();

    /// <summary>
    /// Whether the troop wears the second colour for strangers. When two strangers fight each other, one of them wears it, so that they can
    /// be told apart.
    /// </summary>
    public bool WearsFoesColor => CampColor == TroopResource.Instance.StrangersFoeColor;

    private Color FindCampColor() =>
        WearsOtherColors()
            ? TroopResource.Instance.StrangersFoeColor
            : TroopResource.Instance.GetCampColor(
                RelationshipHelper.GetShownRelationship(FieldObjectData),
                GetObjectType() == EFieldObjectType.NPC
            );

    protected override void Recolor()
    {
        base.Recolor();
        KeepFightColor();
        TroopAppearance?.ChangeCampColor(CampColor);
    }

    private void KeepFightColor()
    {
        if (TroopObjectData is { IsInBattle: true, BattleTargetObjectId: not 0 })
            (_fightColor, _foughtAt) = (FindCampColor(), GetWorldPosition());
        // A troop that has attacked the player or an ally keeps the fight's colour: it is no stranger yet, but becomes one as it leaves.
        else if (!IsStranger(TroopObjectData) && _fightColor != FindCampColor())
            _fightColor = null;
    }

    /// <summary>Gives a stranger's troop its usual colour back once it is far enough from where it fought.</summary>
    protected void LeaveField()
    {
        if (_fightColor is null || IsInBattle() || Vector2.Distance(GetWorldPosition(), _foughtAt) < FightColorDistance * Size)
            return;
        _fightColor = null;
        Recolor();
    }

    protected override void OnDestroyed() => _disposableOnHide.Dispose();

    // Returns the animation of the figures for a troop's state; null when they should keep their present one.
    private static AnimationType? GetTroopAnimationType(EMoveState move, EBattleState battle) =>
        (move, battle) switch
        {
            (EMoveState.StopNormal or EMoveState.StopBattle, EBattleState.Idle) => AnimationType.Idle,
            (EMoveState.StopNormal or EMoveState.StopBattle, EBattleState.Battle) => AnimationType.Attack,
            (EMoveState.Move, _) => AnimationType.Move,
            (EMoveState.MoveFormation, not EBattleState.DeathMove) => AnimationType.Move,
            (EMoveState.DeathMove, not EBattleState.Battle) => AnimationType.Move,
            _ => null,
        };

    /// <summary>Whether the figures already stand as in a fight before the fight begins.</summary>
    protected virtual bool IsDrawnUp => false;

    /// <summary>Whether the troop's fight has begun, but the troop still marches to its stand.</summary>
    protected virtual bool MarchesUp => false;

    // Returns whether the figures stand as in a fight; null when they should keep their present formation.
    private static bool? IsAttackFormation(EMoveState move, EBattleState battle) =>
        (move, battle) switch
        {
            (EMoveState.MoveApproach, _) => null,
            (not EMoveState.DeathMove, EBattleState.Battle) => true,
            (not EMoveState.MoveFormation, EBattleState.Idle) => false,
            (EMoveState.Move or EMoveState.DeathMove, EBattleState.DeathMove) => false,
            _ => null,
        };

    // Whether the troop wears the second colour for strangers. When two strangers fight each other, the one with the higher id does.
    private bool WearsOtherColors() =>
        IsStranger(TroopObjectData)
        && FieldObjectContextManager.Instance.GetFieldObject(TroopObjectData!.BattleTargetObjectId) is { } foe
        && IsStranger(foe)
        && foe.ObjectId < TroopObjectData.ObjectId;

    private static bool IsStranger(FieldObjectCommon? one) =>
        one is not null && RelationshipHelper.GetShownRelationship(one) is ERelationship.Opponent or ERelationship.SvSSameKingdomOpponent;

    /// <summary>
    /// Hands the figures over to another troop. The task ends when that troop shows figures of its own in their places. Null when no troop
    /// takes over.
    /// </summary>
    protected virtual Task? HandOver() => null;

    private void ClearAppearance(int? fadeOut)
    {
        // The figures are cleared first, to stay where they are drawn. The end of `_disposableOnHide` moves the view back to the server's
        // position.
        TroopAppearance?.Clear(fadeOut, HandOver());
        _disposableOnHide.Clear();
        TroopAppearance = null;
    }

    /// <summary>The direction in which the figures look. Zero leaves them as they are.</summary>
    protected virtual Vector2 Facing => _heading != Vector2.Zero ? _heading : TroopObjectData?.GetCurrentDirection() ?? Vector2.Zero;

    /// <summary>
    /// Turns the figures to the direction in which the troop is drawn marching. Zero is for a troop that stands, or that follows the
    /// server's path exactly.
    /// </summary>
    protected void Head(Vector2 ahead)
    {
        if (ahead == _heading || Vector2.Dot(ahead, _heading) > SmallestTurn)
            return;
        _heading = ahead;
        DirectionChanged();
    }

    protected void DirectionChanged() => TurnTo(Facing);

    private void TurnTo(Vector2 direction)
    {
        if (direction.LengthSquared() < Geometry.SamePoint)
            return;
        var degree = MathUtil.GetDegree(Vector2.Zero, direction);
        if (degree == _lastDegree)
            return;
        _lastDegree = degree;
        if (TroopAppearance is null)
            return;
        TroopAppearance.DirectionChanged();
        ApplySize();
    }

    protected virtual void MoveDataChanged()
    {
        if (TroopObjectData is not { } troop || TroopAppearance is not { } appearance)
            return;
        DirectionChanged();
        if (MarchesUp)
        {
            appearance.SetFormation(battle: false, immediate: false);
            appearance.SetAnimInterpolated(AnimationType.Move);
            return;
        }
        var fights = IsDrawnUp ? true : IsAttackFormation(troop.CurrentMoveState, troop.CurrentBattleState);
        if (fights is { } battle)
            appearance.SetFormation(battle, immediate: false);
        if (GetTroopAnimationType(troop.CurrentMoveState, troop.CurrentBattleState) is { } animation)
            appearance.SetAnimInterpolated(animation);
    }
}
