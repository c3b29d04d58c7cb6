using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The view of the raid boss. It draws each of its attacks by their weights, and shows its health while the player looks at it.</summary>
public sealed class RaidBoss : MonsterTroop
{
    private const double AttackSeconds = 1.4;

    private double _nextAttack;

    private FieldObjectRaidBoss? Boss => FieldObjectData as FieldObjectRaidBoss;

    public override void Deinitialize(FieldObjectCommon.EObjectDespawnReason reason)
    {
        IndicatorManager.Instance?.HideTroopRaidBossHP(Boss);
        base.Deinitialize(reason);
    }

    /// <summary>`draw` runs from 1 to the sum of the weights. Without entries the attack is the plain one.</summary>
    public static AnimationType ChooseAttack(IEnumerable<(string Name, int Weight)> attacks, int draw)
    {
        foreach (var (name, weight) in attacks)
        {
            draw -= weight;
            if (draw <= 0)
                return name == "idle" ? AnimationType.Idle : AnimationType.Attack;
        }
        return AnimationType.Attack;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (IsDeinitializing || GameStarter.GameWillExit || Boss is not { RaidBossNode: { } row } boss)
            return;
        var isNear = boss.IsLookedAt && CameraManager.Instance.CurrentLod < FieldObjectResource.Instance.RaidBossHpHideLOD;
        if (isNear && UISceneManager.Instance.CurrentUIScene is UIHUD)
            IndicatorManager.Instance.ShowTroopRaidBossHP(boss);
        else
            IndicatorManager.Instance.HideTroopRaidBossHP(boss);

        if (GameClock.Time < _nextAttack || GetTroopAnimationType(boss.CurrentMoveState, boss.CurrentBattleState) != AnimationType.Attack)
            return;
        _nextAttack = GameClock.Time + AttackSeconds;
        var draw = 1 + Chance.Below(Math.Max(1, row.AttackAnimationList.Sum(static attack => attack.Prob)));
        TroopAppearance?.SetAnimImmediate(
            ChooseAttack(row.AttackAnimationList.Select(static attack => (attack.AnimationName, attack.Prob)), draw)
        );
    }
}
