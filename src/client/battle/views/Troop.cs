using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// The view of anything that marches. While the map shows it in full it has an appearance, whose figures it tells where the troop looks and
/// what it does; far out a marker stands for it.
/// </summary>
public abstract partial class Troop : FieldObjectBase, ITroopDataProvider
{
    private const float FootRoom = 1.4f;

    // In units of the formation: around a figure's feet no tree grows, and trees go before whoever comes so much nearer.
    private const float Footing = 0.45f;
    private const float NextSteps = 2;

    // In the view of the city troops are as small as its people; on the way out to the map they grow to their own size.
    private const float SizeInCity = 0.55f;
    private const float CityDistance = 130;
    private const float MapDistance = 250;

    // On the map armies grow on the screen as the camera comes near. From high they are smaller than cities.
    private const float FarAway = 600;
    private const float CloseBy = 330;
    private const float SizeFromHigh = 0.78f;
    private const float SizeFromNear = 1.4f;

    // Ends with the appearance.
    private readonly Lifetime _disposableOnHide = new();

    // In units of the formation: a stranger keeps the colour of his fight until he is so far from where he fought. The fallen lie there in it.
    private const float LeavesField = 45;
    private Color? _fightColor;

    // On the map, as last looked for.
    private readonly List<Vector2> _feet = [];
    private Vector2 _foughtAt;
    private int _lastDegree;

    // Where its way leads, in steps whose cosine is this.
    private const float SmallestTurn = 0.996f;
    private Vector2 _heading;
    private int? _fadeIn;

    /// <summary>It has just set out, and does not only come into view.</summary>
    protected bool IsNew => _fadeIn is not null;

    /// <summary>In which its figures come; 0 when it only comes into view.</summary>
    protected float SecondsToCome => (_fadeIn ?? 0) / 1000f;

    public FieldObjectTroop? TroopObjectData => FieldObjectData as FieldObjectTroop;

    /// <summary>Null while a marker stands for it.</summary>
    public TroopAppearance? TroopAppearance { get; private set; }

    /// <summary>It keeps no city from being placed beside it.</summary>
    public bool IsCollidingIgnore { get; private set; }

    public virtual bool IsShowRageGuage => true;

    /// <summary>How much larger than drawn troops and their effects are.</summary>
    public static float ZoomFactor
    {
        get
        {
            // On a stage's ground they keep their size, and the camera comes near.
            if (AdventureFieldStateMachine.Current is { } stage)
                return FactorFrom(stage.Stage.LayoutDistance);
            var distance = CameraManager.Instance.DistanceFromViewPoint;
            var (least, nearness) =
                distance > CloseBy
                    ? (SizeFromHigh, (FarAway - distance) / (FarAway - CloseBy))
                    : (1, (distance - CityDistance) / (CloseBy - CityDistance));
            return ScreenFactor * float.Lerp(least, SizeFromNear, Math.Clamp(nearness, 0, 1));
        }
    }

    /// <summary>By which something keeps its size on the screen, up to a level.</summary>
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

    // The tag hangs close below the figures.
    protected override Vector2 Reach => new(GetRadius(), TroopAppearance is { } shown ? (FootRoom - shown.Foot) * Size : GetRadius());

    public override Vector2 BattleTop => TroopAppearance is { } shown ? new Vector2(0, shown.FindTop() * Size) : base.BattleTop;

    public override float GetRadius() =>
        TroopAppearance is { } appearance ? appearance.CurrentSize / 2 * Size : TroopResource.Instance.MinTouchDiameterForTroop;

    public override void Initialize(FieldObjectCommon data, FieldObjectCommon.EObjectSpawnReason reason)
    {
        base.Initialize(data, reason);
        _fightColor = null;
        _heading = Vector2.Zero;
        _fadeIn = FieldObjectResource.Instance.GetFadeIn(data.FieldObjectType, reason);
        TroopObjectData?.OnPositionChanged.Listen(Use, place => UpdatePosition(new Vector3(place, 0)));
        // Its icon has a colour, too.
        TroopObjectData?.OnTargetRelationChanged.Listen(Use, Recolor);
    }

    public override void PostInitialize(FieldObjectCommon.EObjectSpawnReason reason)
    {
        base.PostInitialize(reason);
        // Figures that come later, with a zoom, are there at once.
        _fadeIn = null;
    }

    public override void Deinitialize(FieldObjectCommon.EObjectDespawnReason reason)
    {
        var fadeOut = GameStarter.GameWillExit ? null : FieldObjectResource.Instance.GetFadeOut(GetObjectType(), reason);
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

    /// <summary>Half the width and the length of what its figures take, in units of the map.</summary>
    public Vector2 HalfSize => (TroopAppearance?.HalfSize ?? Vector2.Zero) * Size;

    /// <summary>
    /// The ground below the feet of its figures, where they are and where they soon will be; the whole camp of one that rests. Null for one that
    /// has its own clearing, or no figures that are seen at the moment.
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
        // By their numbers: going through the list itself would make garbage.
        for (var i = 0; i < appearance.AllTroopers.Count; i++)
        {
            var man = appearance.AllTroopers[i];
            if (!man.IsSeen)
                continue;
            var place = MathUtil.SwizzleXY(man.Owner.LocalPosition);
            _feet.Add(middle + place * Size);
            _feet.Add(middle + (place + ShortenStep(man.Goal - place)) * Size + step);
        }
        return _feet.Count > 0 ? Glade.Below(_feet, Footing * Size) : null;
    }

    /// <summary>Where all of it goes within the next moment, from where it is drawn, in units of the map.</summary>
    protected virtual Vector2 FindNextStep() => Vector2.Zero;

    /// <summary>Of a way in units of the formation, what is run within the next moment.</summary>
    protected static Vector2 ShortenStep(Vector2 way) => Geometry.Direction(way) * MathF.Min(way.Length(), NextSteps);

    /// <summary>What its figures cover of the screen, in pixels; null without any.</summary>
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

    /// <summary>From a place on the map to whoever of its figures is seen nearest to that, in units of the formation.</summary>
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

    /// <summary>The new figures are at once as the troop is now, and follow it until they go.</summary>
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

    /// <summary>It has won.</summary>
    protected virtual void Cheer() { }

    private void SimplificationChanged() => TroopAppearance?.OnLodChanged(CameraManager.Instance.CurrentLod);

    /// <summary>Of its figures: by whose side it is on.</summary>
    public Color CampColor => _fightColor ?? FindCampColor();

    /// <summary>It is the one of two strangers who wears another colour.</summary>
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
        else if (!IsStranger(TroopObjectData))
            _fightColor = null;
    }

    /// <summary>Far enough from where it fought, a stranger's troop wears the strangers' colour again.</summary>
    protected void LeaveField()
    {
        if (_fightColor is null || IsInBattle() || Vector2.Distance(GetWorldPosition(), _foughtAt) < LeavesField * Size)
            return;
        _fightColor = null;
        Recolor();
    }

    protected override void OnDestroyed() => _disposableOnHide.Dispose();

    /// <summary>Null keeps the animation that there is.</summary>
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

    /// <summary>Its men stand as in a fight before that begins.</summary>
    protected virtual bool IsDrawnUp => false;

    /// <summary>Its fight has begun, and it is on its way there as an army.</summary>
    protected virtual bool MarchesUp => false;

    // Null keeps the formation that there is.
    private static bool? IsAttackFormation(EMoveState move, EBattleState battle) =>
        (move, battle) switch
        {
            (EMoveState.MoveApproach, _) => null,
            (not EMoveState.DeathMove, EBattleState.Battle) => true,
            (not EMoveState.MoveFormation, EBattleState.Idle) => false,
            (EMoveState.Move or EMoveState.DeathMove, EBattleState.DeathMove) => false,
            _ => null,
        };

    // Of two strangers who fight each other one does, so that their troops can be told apart.
    private bool WearsOtherColors() =>
        IsStranger(TroopObjectData)
        && FieldObjectContextManager.Instance.GetFieldObject(TroopObjectData!.BattleTargetObjectId) is { } foe
        && IsStranger(foe)
        && foe.ObjectId < TroopObjectData.ObjectId;

    private static bool IsStranger(FieldObjectCommon? one) =>
        one is not null && RelationshipHelper.GetShownRelationship(one) is ERelationship.Opponent or ERelationship.SvSSameKingdomOpponent;

    /// <summary>Others go on with its men, who stay until this is over; null where nobody does.</summary>
    protected virtual Task? HandOver() => null;

    private void ClearAppearance(int? fadeOut)
    {
        // Its men leave first: they stay where they stand, while the view goes back to its record's place.
        TroopAppearance?.Clear(fadeOut, HandOver());
        _disposableOnHide.Clear();
        TroopAppearance = null;
    }

    /// <summary>Where its figures look; none leaves them as they are.</summary>
    protected virtual Vector2 Facing => _heading != Vector2.Zero ? _heading : TroopObjectData?.GetCurrentDirection() ?? Vector2.Zero;

    /// <summary>It is drawn on its way there; none for one who stands, or whose way is his record's.</summary>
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
