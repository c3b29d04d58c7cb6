using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The view of the raid boss. It draws each of its attacks by their weights, and shows its health while the player looks at it.</summary>
public sealed class RaidBoss : MonsterTroop
{
    // Until the figure has ended it.
    private AnimationType? _currentAttack;

    private FieldObjectRaidBoss? Boss => FieldObjectData as FieldObjectRaidBoss;

    public override void Deinitialize(FieldObjectCommon.EObjectDespawnReason reason)
    {
        IndicatorManager.Instance.HideTroopRaidBossHP(Boss);
        base.Deinitialize(reason);
        _currentAttack = null;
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

    /// <summary>After each attack comes another one.</summary>
    public override void OnAnimationEnd()
    {
        if (_currentAttack is null || Boss is not { } boss)
            return;
        _currentAttack = null;
        if (GetTroopAnimationType(boss.CurrentMoveState, boss.CurrentBattleState) is { } next)
            TroopAppearance?.SetAnimImmediate(next);
    }

    protected override AnimationType? GetTroopAnimationType(EMoveState move, EBattleState battle)
    {
        var animation = base.GetTroopAnimationType(move, battle);
        if (animation != AnimationType.Attack)
        {
            _currentAttack = null;
            return animation;
        }
        return _currentAttack ??= Draw();
    }

    private AnimationType Draw()
    {
        int[] weights = [.. Boss?.RaidBossNode?.AttackAnimationList.Select(static attack => attack.Prob) ?? []];
        return ChooseAttack(weights, 1 + Chance.Below(Math.Max(1, weights.Sum())));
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
    }
}
