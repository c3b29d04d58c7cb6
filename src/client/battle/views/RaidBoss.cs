using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// The view of the raid boss. It spits fire in attacks drawn by their weights, takes breath between them, and flinches when it is hurt then. Its
/// health is shown while the player looks at it.
/// </summary>
public sealed class RaidBoss : MonsterTroop
{
    // From one flinch to the next.
    private const double FlinchSeconds = 2.6;

    // From its breath to when that is upon the enemy.
    private const float FireLandsAfter = 0.95f;

    // In units of the formation: its paws reach so far below its place, and losses rise from its shoulder.
    private const float BelowPlace = 1.4f,
        Shoulder = 6;

    // What it does in its fight, until the figure has ended that.
    private AnimationType? _act;
    private double _mayFlinchAt;

    // Its last breath.
    private EffectPlay _flame;
    private double _flameLandsAt;

    private FieldObjectRaidBoss? Boss => FieldObjectData as FieldObjectRaidBoss;

    // None is left once its last man has fallen.
    private bool HasEnemy => Enemy is { IsBroken: false };

    private BattleTroop? Enemy => FieldObjectManager.Instance.GetFieldObject(Boss?.BattleTargetObjectId ?? 0) as BattleTroop;

    public override Vector2 BattleTop => new(0, Shoulder * Size);

    protected override Vector2 Reach => base.Reach + new Vector2(0, BelowPlace * Size);

    public override void Initialize(FieldObjectCommon data, FieldObjectCommon.EObjectSpawnReason reason)
    {
        base.Initialize(data, reason);
        data.OnBattleChanged.Listen(Use, _ => Flinch());
    }

    public override void Deinitialize(FieldObjectCommon.EObjectDespawnReason reason)
    {
        IndicatorManager.Instance.HideTroopRaidBossHP(Boss);
        base.Deinitialize(reason);
        _act = null;
        _flame = default;
        _flameLandsAt = _mayFlinchAt = 0;
    }

    /// <summary>`draw` runs from 1 to the sum of the weights. Without any the attack is the plain one.</summary>
    public static AnimationType ChooseAttack(IReadOnlyList<int> weights, int draw)
    {
        for (var place = 0; place < weights.Count; place++)
        {
            draw -= weights[place];
            if (draw <= 0 && weights[place] > 0)
                return SpecialAttack.At(place);
        }
        return AnimationType.Attack;
    }

    /// <summary>After an attack it takes breath, and then comes the next one.</summary>
    public override void OnAnimationEnd()
    {
        if (_act is not null || Boss is { IsInBattle: true })
            Begin(_act is null or AnimationType.Idle ? null : AnimationType.Idle);
    }

    protected override AnimationType? GetTroopAnimationType(EMoveState move, EBattleState battle)
    {
        var animation = base.GetTroopAnimationType(move, battle);
        if (animation == AnimationType.Attack && !HasEnemy)
            animation = AnimationType.Idle;
        if (animation != AnimationType.Attack)
        {
            _act = null;
            return animation;
        }
        if (_act is null)
        {
            _act = Draw();
            SpitFire();
        }
        return _act;
    }

    // No beast plants a flag.
    protected override void Cheer() { }

    // Null is an attack.
    private void Begin(AnimationType? act)
    {
        _act = act;
        if (Boss is { } boss && GetTroopAnimationType(boss.CurrentMoveState, boss.CurrentBattleState) is { } next)
            TroopAppearance?.SetAnimImmediate(next);
    }

    private void Flinch()
    {
        if (_act != AnimationType.Idle || GameClock.Time < _mayFlinchAt)
            return;
        _mayFlinchAt = GameClock.Time + FlinchSeconds;
        Begin(AnimationType.Flinch);
    }

    private AnimationType Draw()
    {
        int[] weights = [.. Boss?.RaidBossNode?.AttackAnimationList.Select(static attack => attack.Prob) ?? []];
        return ChooseAttack(weights, 1 + Chance.Below(Math.Max(1, weights.Sum())));
    }

    // From its mouth down to those who stand before it; the effect knows when its mouth is open.
    private void SpitFire()
    {
        if (TroopAppearance is null || !BattleManager.IsNearEnough)
            return;
        var flame = SkillManager.Instance.PlayEffect("DragonFire", Model.Position, scale: Model.Scale.X / ZoomFactor);
        if (flame.IsPlaying && TroopAppearance.Turned(Vector2.UnitY, GetDirectionDegree()).X < 0)
            flame.Instance.LocalRotation = SkillManager.FromTheRight;
        (_flame, _flameLandsAt) = (flame, GameClock.Time + FireLandsAfter);
        Enemy?.TroopAppearance?.TakeSkill(FireLandsAfter);
    }

    // It shuts its mouth, and what has not landed yet never does.
    private void HoldFire()
    {
        if (GameClock.Time < _flameLandsAt)
            _flame.Stop();
        else
            foreach (var fire in _flame.Instance.FindAllBelow<Emitter>())
                fire.Stop();
        _flame = default;
        Begin(AnimationType.Idle);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (_flame.IsPlaying && !HasEnemy)
            HoldFire();
        if (IsDeinitializing || GameStarter.GameWillExit || Boss is not { RaidBossNode: { } row } boss)
            return;
        var isNear = boss.IsLookedAt && CameraManager.Instance.CurrentLod < FieldObjectResource.Instance.RaidBossHpHideLOD;
        if (isNear && UISceneManager.Instance.CurrentUIScene is UIHUD)
            IndicatorManager.Instance.ShowTroopRaidBossHP(boss);
        else
            IndicatorManager.Instance.HideTroopRaidBossHP(boss);
    }
}
