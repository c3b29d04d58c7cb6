using System.Numerics;
using DataCenter;
using DataCenter.GlobalVisualEffects;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The view of a troop that can fight: a formation, the dust of its fights, and the effects of the buffs on it.</summary>
public partial class BattleTroop : Troop
{
    // Fighters are larger than those who march, so that a fight stands out from afar.
    private const float FightersSize = 1.15f;
    private const float GrowSeconds = 0.5f;

    // After a fight nobody is seen to change his size.
    private const float CalmGrowSeconds = 5;

    private static readonly BattleThrottler<BattleTroop> ShowBattleEffectThrottler = new(
        static troop => troop.StartBattleEffect(),
        ECancelTolerance.TroopShowBattleEffect
    );

    // Where armies fight the grass is soon gone: in units of the formation beyond its figures, and how strongly it shows.
    private const float WornRim = 1.2f;
    private const float WornStrength = 0.55f;
    private const float WearSeconds = 2.2f;

    // In steps too small to be seen, since with each of them all of that ground is drawn anew.
    private const float WearStep = WornStrength / 50;

    private static readonly Color Earth = Color.Parse("#c8ac74");
    private static readonly Color Sand = Color.Parse("#d4a468");
    private static readonly Color Snow = Color.Parse("#b2c4de");

    // The moon's blue would turn bare earth to grey.
    private static readonly Color EarthByNight = new(1.25f, 0.88f, 0.54f);

    private readonly TweenSlot _wear = new(),
        _growth = new();
    private float _grown = 1;

    /// <summary>The ground below a fight.</summary>
    [Required]
    private WorldSprite _worn = null!;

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

    /// <summary>Also who is gone while he still celebrates leaves the earth trodden: the rally's army.</summary>
    public override void Deinitialize(FieldObjectCommon.EObjectDespawnReason reason)
    {
        if (reason != FieldObjectCommon.EObjectDespawnReason.OutOfViewSync && FieldObjectContextManager.Instance.IsGoneForGood)
            FadeGround();
        base.Deinitialize(reason);
    }

    /// <summary>An effect gives way only to one of its type with a smaller number, and there are none after a fight.</summary>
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

    // What helped or weakened it in a fight ends with that.
    private void FadeBuffEffects()
    {
        foreach (var (_, play) in _buffEffects.Values)
            play.Fade();
        _buffEffects.Clear();
    }

    // Who goes on with a rally's men is as large as that was.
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
            MoveModel(_detour);
    }

    protected override float Size => base.Size * _grown;

    protected virtual void BattleStateChanged(EBattleState state)
    {
        Lines.ForgetGround(GetObjectId(), isAhead: false);
        _growth.Kill();
        if (state == EBattleState.Battle)
            GrowTo(GetWantedSize(state), GrowSeconds);
        // Who has besieged a city grows when he is clear of it.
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
                Util.DelayedCall(ShowFight, ShowAfter).EndWith(Use);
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

    // The earth stays trodden for a while, wherever the army goes.
    private void FadeGround()
    {
        if (!_worn.Owner.Active)
            return;
        LeaveBehind(_worn);
        _wear.Kill();
        _worn.Owner.Active = false;
    }

    // What lies on the ground is seen there for a while yet.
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

    // The adventure's fields have no room for it.
    private float GetWantedSize(EBattleState state) =>
        state != EBattleState.Battle || IsInStage ? 1
        : FieldObjectManager.Instance.GetFieldObject(TroopObjectData!.BattleTargetObjectId) is City city ? city.BesiegersSize
        : FightersSize;

    private void GrowTo(float size, float seconds)
    {
        if (size != _grown)
            _growth.Start(() => Tween.Float(Use, () => _grown, Grow, size, seconds));
    }

    // In a fight its enemy may change, from a troop to a city or back. Afterwards men would be as tall as the towers beside a city's walls.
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
        _wear.Start(() => Tween.Float(Use, () => _worn.Alpha, ShowWorn, WornStrength, WearSeconds));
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
        // As far as the line where it meets the enemy.
        half += new Vector2(WornRim, Melee.ArmsLength / 2 + WornRim);
        _worn.Owner.LocalPosition = new Vector3(ahead * (Melee.ArmsLength / 2), 0);
        _worn.Size = 2 * (Vector2.Abs(ahead) * half.Y + new Vector2(MathF.Abs(ahead.Y), MathF.Abs(ahead.X)) * half.X);
    }

    private void ShowWorn(float alpha)
    {
        _worn.Alpha = MathF.Round(alpha / WearStep) * WearStep;
        _worn.Owner.Active = alpha > 0 && _river is null;
    }

    /// <summary>Of bare ground, by the land that a place lies in.</summary>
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
        // Before a wall dust rises where the ram strikes, and around a large beast where it stamps.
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
        // The beaten stay where they fell.
        if (FieldObjectData is { IsDefeated: true } && !IsTroopMove())
            return;
        KeepBattleLine();
        March(seconds);
        if (UsesGate(seconds))
            return;
        var here = MathUtil.SwizzleXY(Model.LocalPosition);
        var way = _detour - here;
        if (IsFighting && FieldObjectManager.Instance.GetFieldObject(EnemyId) is City city)
            way = MarchUpTo(city, way);
        else if (_marchUp != Vector2.Zero)
            StopMarchingUp();
        if (way == Vector2.Zero)
            return;
        // A stage's fights last but a few seconds.
        var speed =
            EnemyId == 0 ? StepAsideSpeed
            : IsInStage ? StageSpeed
            : MarchesUp ? MarchUpSpeed
            : AdvanceSpeed;
        // Whoever is among roofs or tents hurries out, and nobody is late for his fight.
        var hurry =
            MarchesUp ? 0
            : IsFighting ? ChargeHurry
            : Hurry;
        var step = MathF.Max(speed * Size, way.Length() * hurry) * seconds;
        MoveModel(here + (way.Length() <= step ? way : Geometry.Direction(way) * step));
    }
}
