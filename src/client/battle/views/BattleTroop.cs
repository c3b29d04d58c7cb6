using System.Numerics;
using DataCenter;
using DataCenter.GlobalVisualEffects;

namespace Verdanth;

/// <summary>The view of a troop that can fight: a formation, the dust of its fights, and the effects of the buffs on it.</summary>
public partial class BattleTroop : Troop
{
    // Figures grow by this factor in a fight, so that the fight stands out from afar.
    private const float FightersSize = 1.15f;
    private const float GrowSeconds = 0.5f;

    // After a fight figures go back to their usual size this slowly, so that nobody notices.
    private const float CalmGrowSeconds = 5;

    private static readonly BattleThrottler<BattleTroop> ShowBattleEffectThrottler = new(
        static troop => troop.StartBattleEffect(),
        ECancelTolerance.TroopShowBattleEffect
    );

    // Armies wear off the grass where they fight. The bare ground reaches this far beyond the figures, in formation units.
    private const float WornGroundMargin = 1.2f;

    // The opacity of the bare ground.
    private const float WornGroundAlpha = 0.55f;
    private const float WearSeconds = 2.2f;

    // The opacity of the bare ground changes in steps too small to be seen, since each step repaints that ground.
    private const float WearStep = WornGroundAlpha / 50;

    private static readonly Color Earth = Color.Parse("#c8ac74");
    private static readonly Color Sand = Color.Parse("#d4a468");
    private static readonly Color Snow = Color.Parse("#b2c4de");

    // A warm tint for bare earth by night, which would look grey in the moon's blue light.
    private static readonly Color EarthByNight = new(1.25f, 0.88f, 0.54f);

    private readonly TweenSlot _wear = new(),
        _growth = new();
    private float _grown = 1;

    // The ground below a fight, bare of grass.
    [Required]
    private WorldSprite _worn;

    private readonly Dictionary<EBuffEffectType, (int Priority, EffectPlay Play)> _buffEffects = [];
    private ETroopFormationType _formation;
    private ConditionNode? _battleEffect;
    private float _untilEffect;
    private int _effectsPlayed;

    public override void Initialize(FieldObjectCommon data, FieldObjectCommon.EObjectSpawnReason reason)
    {
        base.Initialize(data, reason);
        TroopObjectData?.OnMoveRequested.Listen(Use, _ => SoundManager.Instance.OnMarchStartTroop(TroopObjectData));
    }

    /// <summary>
    /// Leaves the bare ground of a fight on the map if the army is gone for good. This happens to a rally that ends while it still
    /// celebrates.
    /// </summary>
    public override void Deinitialize(FieldObjectCommon.EObjectDespawnReason reason)
    {
        if (reason != FieldObjectCommon.EObjectDespawnReason.OutOfViewSync && FieldObjectContextManager.Instance.IsGoneForGood)
            FadeGround();
        base.Deinitialize(reason);
    }

    /// <summary>
    /// Whether a buff's effect may be shown. It is shown only in a fight. If an effect of the same type is already shown, the new one needs
    /// a smaller `priority` to replace it.
    /// </summary>
    public bool CanShowEffect(EBuffEffectType type, int priority) =>
        TroopAppearance is not null
        && TroopObjectData is { CurrentBattleState: EBattleState.Battle }
        && (!_buffEffects.TryGetValue(type, out var shown) || !shown.Play.IsPlaying || priority < shown.Priority);

    public void AddBuffEffect(EffectPlay play, EBuffEffectType type, int priority)
    {
        RemoveBuffEffect(type);
        _buffEffects[type] = (priority, play);
    }

    public void RemoveBuffEffect(EBuffEffectType type)
    {
        if (_buffEffects.Remove(type, out var shown))
            shown.Play.Stop();
    }

    // Fades out the effects of buffs, which end with the fight.
    private void FadeBuffEffects()
    {
        foreach (var (_, play) in _buffEffects.Values)
            play.Fade();
        _buffEffects.Clear();
    }

    // An army that comes out of a rally takes over the rally's formation, so that it has room for as many figures.
    protected override TroopAppearance MakeAppearance() =>
        new TroopAppearanceBattle(this, IsNew && FindRally(TroopObjectData!) is { } rally ? rally._formation : _formation);

    protected override void CreateAppearance(FieldObjectTroop troop, Lifetime until)
    {
        base.CreateAppearance(troop, until);
        var appearance = TroopAppearance!;
        troop.OnSoldiersChanged.Listen(until, SoldiersChanged);
        troop.OnBattleStateChanged.Listen(until, change => BattleStateChanged(change.New));
        troop.OnBattleStarted.Listen(until, _ => _isFightNew = true);
        troop.OnTroopUpdate.Listen(until, UpdateTroop);
        troop.OnBattleEnded.Listen(until, end => EndBattle(end.Result));
        troop.OnLevelup.Listen(until, commander => appearance.CommanderLevelup(commander.TemplateId == troop.SecondaryCommanderId));
        troop.OnMoveRequested.Listen(until, _ => EndLinger());
        until.OnEnd(ClearEffects);
        _wear.Kill();
        ShowWorn(0);
        _growth.Kill();
        Grow(GetWantedSize(troop.CurrentBattleState));
        BattleStateChanged(troop.CurrentBattleState);
        StartCamp();
        StartMarch();
        if (IsNew)
            ComeOut(troop);
        else
            MoveModel(_wantedOffset);
    }

    protected override float Size => base.Size * _grown;

    protected virtual void BattleStateChanged(EBattleState state)
    {
        Lines.ForgetGround(GetObjectId(), isAhead: false);
        _growth.Kill();
        if (state == EBattleState.Battle)
            GrowTo(GetWantedSize(state), GrowSeconds);
        // Figures that are smaller because they have besieged a city grow later, in `KeepSize`.
        else if (_grown > 1)
            GrowTo(1, CalmGrowSeconds);
        if (state == EBattleState.Battle)
        {
            EndLinger();
            FadeRing(0);
            _fightsFrom = GameClock.Time;
            _cameTo = MathUtil.SwizzleXY(Model.Position);
            IsBroken = false;
            ShowBattleEffectThrottler.Enqueue(this, ConcernsPlayer());
            if (_isFightNew)
                Util.DelayedCall(ShowFight, SecondsToShow).EndWith(Use);
            _isFightNew = false;
            Look();
            WearGround();
            return;
        }
        FadeBuffEffects();
        if (!Lingers)
            FadeGround();
        _battleEffect = null;
    }

    // Leaves the bare ground where the army has fought. It fades there after a while, wherever the army goes.
    private void FadeGround()
    {
        if (!_worn.Owner.Active)
            return;
        LeaveBehind(_worn);
        _wear.Kill();
        _worn.Owner.Active = false;
    }

    // Leaves a copy of something drawn on the ground, which fades there after a while.
    private void LeaveBehind(WorldSprite drawn)
    {
        var left = SkillManager.Instance.PlayEffect(
            "TroddenGround",
            drawn.Owner.Position,
            scale: drawn.Owner.Scale.X,
            measuresGround: true
        );
        if (left.IsPlaying && left.Instance.FindBelow<WorldSprite>() is { } ground)
            (ground.Sprite, ground.Size, ground.Color, ground.ByNight) = (drawn.Sprite, drawn.Size, drawn.Color, drawn.ByNight);
    }

    // Returns by which factor figures should be enlarged. On a stage there is no room for larger ones.
    private float GetWantedSize(EBattleState state) =>
        state != EBattleState.Battle || IsInStage ? 1
        : FieldObjectManager.Instance.GetFieldObject(TroopObjectData!.BattleTargetObjectId) is City city ? city.BesiegersSize
        : FightersSize;

    private void GrowTo(float size, float seconds)
    {
        if (size != _grown)
            _growth.Start(() => Tween.Float(Use, () => _grown, Grow, size, seconds));
    }

    // Adapts the figures' size when their enemy changes from a troop to a city, or back. After a siege they stay small while they are
    // beside the city, or they would be as tall as its towers.
    private void KeepSize()
    {
        if (_growth.IsBusy)
            return;
        if (IsFighting && EnemyId != 0)
            GrowTo(GetWantedSize(EBattleState.Battle), GrowSeconds);
        else if (_grown < 1 && !IsInFight && !FormsUp && !(IsTroopMove() && IsBesideCity))
            GrowTo(1, CalmGrowSeconds);
    }

    private void Grow(float size)
    {
        _grown = size;
        ApplySize();
    }

    private void WearGround()
    {
        LayGround();
        _wear.Start(() => Tween.Float(Use, () => _worn.Alpha, ShowWorn, WornGroundAlpha, WearSeconds));
    }

    private void LayGround()
    {
        if (TroopAppearance is not { } appearance)
            return;
        var ahead = TroopAppearance.Turned(Vector2.UnitY, GetDirectionDegree());
        var half = appearance.HalfSize;
        var ground = GetGroundColor(GetWorldPosition());
        _worn.Color = ground.WithAlpha(_worn.Alpha);
        _worn.ByNight = ground == Snow ? Color.White : EarthByNight;
        // The bare ground reaches up to the line where the army meets its enemy.
        half += new Vector2(WornGroundMargin, Melee.ArmsLength / 2 + WornGroundMargin);
        _worn.Owner.LocalPosition = new Vector3(ahead * (Melee.ArmsLength / 2), 0);
        _worn.Size = 2 * (Vector2.Abs(ahead) * half.Y + new Vector2(MathF.Abs(ahead.Y), MathF.Abs(ahead.X)) * half.X);
    }

    private void ShowWorn(float alpha)
    {
        _worn.Alpha = MathF.Round(alpha / WearStep) * WearStep;
        _worn.Owner.Active = alpha > 0 && _river is null;
    }

    /// <summary>Returns the colour of bare ground in the land in which `place` lies.</summary>
    public static Color GetGroundColor(Vector2 place) =>
        TerrainManager.Instance.GroundAt(place) switch
        {
            GroundKind.Sand => Sand,
            GroundKind.Snow => Snow,
            _ => Earth,
        };

    private void ClearEffects()
    {
        Lines.ForgetGround(GetObjectId(), isAhead: true);
        _battleEffect = null;
        _lastBlow?.Dispose();
        _lastBlow = null;
        _lingersUntil = _wonAt = _nextBlow = 0;
        _push = _turned = 0;
        IsBroken = false;
        _marchUp = Vector2.Zero;
        _isFightNew = false;
        ShowStandard(0);
        _torch.Owner.Active = _otherTorch.Owner.Active = false;
        foreach (var (_, play) in _buffEffects.Values)
            play.Stop();
        _buffEffects.Clear();
        if (!IsDead)
            MoveModel(Vector2.Zero);
    }

    private void StartBattleEffect()
    {
        if (_battleEffect is not null || TroopAppearance is null || TroopObjectData?.CurrentBattleState != EBattleState.Battle)
            return;
        var row = DataContext.Tables.GlobalVisualEffects.GetDataNode(this.IsMine() ? "My_Troop_Attack" : "Enemy_Troop_Attack");
        if (row?.ConditionList.FirstOrDefault() is not { EffectEnd: > 0 } effect)
            return;
        _battleEffect = effect;
        _untilEffect = effect.EffectEnd;
        _effectsPlayed = 0;
    }

    private void UpdateTroop(float seconds)
    {
        StepToBattleLine(seconds);
        TurnViewToFight(seconds);
        PushLine(seconds);
        GoInFile();
        CarryTorches();
        Wade(seconds);
        if (
            _battleEffect is not { } effect
            || IsBroken
            || !HasTakenStand
            || FieldObjectData is not { IsDefeated: false }
            || _effectsPlayed == effect.EffectLoop
            || !HasEnemyAhead()
        )
            return;
        _untilEffect -= seconds;
        if (_untilEffect > 0)
            return;
        _untilEffect = effect.EffectEnd;
        _effectsPlayed++;
        var special =
            IsWet(Geometry.Direction(Facing) * BattleLine) ? "Troop_Attack_InWater"
            : GetGroundColor(GetWorldPosition()) == Snow ? "Troop_Attack_OnSnow"
            : null;
        var look = special is null ? effect : DataContext.Tables.GlobalVisualEffects.GetDataNode(special)?.ConditionList[0];
        // In a siege dust rises at the ram instead, and in a fight with a large beast at the beast's feet.
        if (!Besieges && !HuntsBeast && !IsRooted && look?.GetVisualEffect() is { } drawn)
            SkillManager.Instance.GlobalVisualEffect(
                drawn,
                Model,
                TroopAppearance.ToEffectAngle(GetDirectionDegree()),
                ConcernsPlayer(),
                BattleLine * _grown
            );
        if (FieldObjectManager.Instance.GetFieldObject(EnemyId) is { } place and not Troop)
            SufferFrom(place);
    }

    private void StepToBattleLine(float seconds)
    {
        SetOut();
        if (KeepsLingering())
        {
            StayOffRoofs(_lingersAt);
            return;
        }
        // A beaten army stays where it was beaten until it goes home.
        if (FieldObjectData is { IsDefeated: true } && !IsTroopMove())
            return;
        KeepBattleLine();
        March(seconds);
        if (UsesGate(seconds))
        {
            if (GoesIn)
                FadeRing(0);
            return;
        }
        if (!IsFighting && FieldObjectContextManager.Instance.GetTroop(EnemyId) is { } enemy)
        {
            ComeNear(TroopObjectData!, enemy, seconds);
            return;
        }
        var here = MathUtil.SwizzleXY(Model.LocalPosition);
        var way = _wantedOffset - here;
        if (IsFighting && FieldObjectManager.Instance.GetFieldObject(EnemyId) is City city)
            way = MarchUpTo(city, way);
        else if (_marchUp != Vector2.Zero)
            StopMarchingUp();
        if (way == Vector2.Zero)
            return;
        // On a stage armies are faster, as its fights last only a few seconds.
        var speed =
            EnemyId == 0 ? StepAsideSpeed
            : IsInStage ? StageSpeed
            : MarchesUp ? MarchUpSpeed
            : AdvanceSpeed;
        // The farther an army is from where it should be drawn, the faster it goes. So it never lags behind for long.
        var hurry =
            MarchesUp ? 0
            : IsFighting ? ChargeHurry
            : Hurry;
        var step = MathF.Max(speed * Size, way.Length() * hurry) * seconds;
        MoveModel(here + (way.Length() <= step ? way : Geometry.Direction(way) * step));
    }
}
