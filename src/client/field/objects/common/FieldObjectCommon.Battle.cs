using DataCenter;
using R3;

namespace Verdanth;

/// <summary>
/// The object's fights: its opponents, its remaining soldiers, and the signals that are raised when these change. The server decides how a
/// fight goes.
/// </summary>
public abstract partial class FieldObjectCommon
{
    public enum BattleEndResult
    {
        Win,
        Lose,
        Draw,
    }

    private const int DefaultMaxRage = 1000;

    private readonly ReactiveProperty<int> _ragePoint = new();
    private readonly List<long> _attackers = [];
    private double _battleEndsAt;

    public bool IsInBattle { get; private set; }

    /// <summary>The id of the object that this one attacks; 0 for none.</summary>
    public long BattleTargetObjectId { get; private set; }

    public EBattleState BattleState { get; private set; }
    public EBattleServerState ServerBattleState { get; private set; }
    public int PrimaryCommanderId { get; protected set; }
    public int SecondaryCommanderId { get; protected set; }
    public int RagePoint
    {
        get => _ragePoint.Value;
        private set => _ragePoint.Value = value;
    }
    public ReadOnlyReactiveProperty<int> OnRagePointChanged => _ragePoint;
    public long MaxSoldierAmount { get; private set; }
    public long CurSoldierAmount { get; private set; }
    public IReadOnlyList<long> Attackers => _attackers;

    /// <summary>Whether the object is a band of monsters that moves by itself, such as raiders on their way to a city.</summary>
    public bool IsWandering { get; private set; }

    /// <summary>Whether the object has lost a fight since it was added to the map.</summary>
    public bool IsDefeated { get; private set; }

    /// <summary>Raised when the number of soldiers or the battle's state has changed.</summary>
    public Signal<FieldObjectCommon> OnBattleChanged { get; } = new();

    /// <summary>Raised when a fight begins, sometimes twice for the same fight.</summary>
    public Signal<FieldObjectCommon> OnBattleStarted { get; } = new();

    public Signal<(FieldObjectCommon Object, BattleEndResult Result)> OnBattleEnded { get; } = new();
    public Signal<(EBattleState Old, EBattleState New)> OnBattleStateChanged { get; } = new();
    public Signal<(long Old, long New)> OnBattleTargetChanged { get; } = new();
    public Signal<int> OnRagePointMax { get; } = new();
    public Signal<DamageData> OnDamaged { get; } = new();
    public Signal<SkillDamageData> OnSkillDamaged { get; } = new();
    public Signal<ShieldData> OnShield { get; } = new();
    public Signal<HealData> OnHealed { get; } = new();
    public Signal<SkillStartData> OnStartSkill { get; } = new();
    public Signal<SkillEffectData> OnAddSkillEffect { get; } = new();

    /// <summary>Whether the object is a troop of monsters, which belongs to no player.</summary>
    public bool IsMonster => FieldObjectType is EFieldObjectType.NPC or EFieldObjectType.RallyNPC or EFieldObjectType.RaidBoss;

    public bool HasCommander => PrimaryCommanderId != 0;

    public float GetHpRatio() => MathUtil.SafeDivide((float)CurSoldierAmount, MaxSoldierAmount, 0);

    public int GetMaxRagePoint() =>
        PrimaryCommanderId == 0
            ? DefaultMaxRage
            : DataContext.Tables.CommanderBasic.GetDataNodeByIndex(PrimaryCommanderId)?.RagePoint ?? DefaultMaxRage;

    public float GetRagePointRatio() => MathUtil.SafeDivide((float)RagePoint, GetMaxRagePoint(), 0);

    public bool IsInServerBattleState => ServerBattleState is >= EBattleServerState.BattleStand and < EBattleServerState.BattleStateEnumEnd;

    public void RemoveAttacker(long id) => _attackers.Remove(id);

    /// <summary>
    /// Applies the server's state of the object's fight. Listeners rely on the order in which the signals below are raised.
    /// </summary>
    public void UpdateBattleData(FieldObjectBattleData battle)
    {
        ServerBattleState = battle.serverState;
        var (oldState, oldTarget, wasInBattle) = (BattleState, BattleTargetObjectId, IsInBattle);
        var isOtherState = oldState != battle.state;
        var hasChanged = isOtherState || CurSoldierAmount != battle.curSoldierAmount;
        IsInBattle = battle.state == EBattleState.Battle || IsInServerBattleState;
        if (IsInBattle && isOtherState)
            RaiseBattleStarted();
        var hasEnded = wasInBattle && !IsInBattle;

        BattleTargetObjectId = battle.targetObjectId;
        BattleState = battle.state;
        (PrimaryCommanderId, SecondaryCommanderId) = (battle.commanderId, battle.subCommanderId);
        RagePoint = battle.ragePoint;
        (MaxSoldierAmount, CurSoldierAmount) = (battle.maxSoldierAmount, battle.curSoldierAmount);
        IsWandering = battle.isWander;
        if (BattleTargetObjectId != 0 && !_attackers.Contains(BattleTargetObjectId))
            _attackers.Insert(0, BattleTargetObjectId);

        if (IsInBattle && !wasInBattle && isOtherState)
            RaiseBattleStarted();
        if (hasEnded)
            RaiseBattleEnded(CurSoldierAmount < 1 ? BattleEndResult.Lose : BattleEndResult.Win);
        if (hasChanged)
        {
            FieldGame.Current.BattleChanged(this);
            OnBattleChanged.Raise(this);
            RaiseRelationShipChanged();
        }
        if (IsInBattle)
            PostponeBattleEnd();
        if (oldTarget != battle.targetObjectId)
            OnBattleTargetChanged.Raise((oldTarget, battle.targetObjectId));
        if (isOtherState)
            BattleStateChanged(oldState, battle.state);
        if (hasEnded)
            ClearBattles();
    }

    public void OnSC_TROOP_DAMAGE(DamageData damage)
    {
        foreach (var attacker in damage.attackerIdList)
            if (!_attackers.Contains(attacker.objectId))
                _attackers.Add(attacker.objectId);
        EnterBattle();
        if (damage.ragePoint >= GetMaxRagePoint())
            OnRagePointMax.Raise(damage.ragePoint);
        OnDamaged.Raise(damage);
    }

    public void OnSC_TROOP_SKILL_DAMAGE(SkillDamageData damage)
    {
        EnterBattle();
        OnSkillDamaged.Raise(damage);
    }

    public void OnSC_FIELD_OBJECT_BATTLE_WIN()
    {
        if (this.IsMine())
            FieldGame.Current.BattleResult(this, isVictory: true);
    }

    public void OnSC_FIELD_OBJECT_BATTLE_LOSE() => Defeat();

    /// <summary>Ends the fight as lost.</summary>
    protected virtual void Defeat()
    {
        IsInBattle = false;
        if (this.IsMine())
            FieldGame.Current.BattleResult(this, isVictory: false);
        RaiseBattleEnded(BattleEndResult.Lose);
        ClearBattles();
        IsDefeated = true;
    }

    /// <summary>Raises `OnBattleStateChanged`. Troops override this method, since they raise the signal at their next update.</summary>
    protected virtual void BattleStateChanged(EBattleState old, EBattleState current) => OnBattleStateChanged.Raise((old, current));

    /// <summary>Called when a fight has begun or ended, since the object may have become an enemy, or may no longer be one.</summary>
    protected virtual void BattleChangedSides() { }

    private void EnterBattle()
    {
        if (BattleState != EBattleState.Battle || !IsInBattle)
        {
            BattleState = EBattleState.Battle;
            IsInBattle = true;
            RaiseBattleStarted();
        }
        PostponeBattleEnd();
    }

    // Sets the time at which the fight ends if the server sends nothing more about it.
    private void PostponeBattleEnd() =>
        _battleEndsAt = GameClock.RealTime + UIFloatingResource.Instance.TroopBattleEndDurationFromLastDamage;

    private void EndSilentBattle()
    {
        if (!IsInBattle || GameClock.RealTime < _battleEndsAt)
            return;
        IsInBattle = false;
        RaiseBattleEnded(BattleEndResult.Draw);
        ClearBattles();
    }

    private void RaiseBattleStarted()
    {
        BattleChangedSides();
        FieldGame.Current.BattleStarted(this);
        OnBattleStarted.Raise(this);
    }

    private void RaiseBattleEnded(BattleEndResult result)
    {
        BattleChangedSides();
        FieldGame.Current.BattleEnded(this, result);
        OnBattleEnded.Raise((this, result));
    }

    private void ClearBattles()
    {
        IsInBattle = false;
        _attackers.Clear();
        BattleTargetObjectId = 0;
    }

    // Resets everything about fights, since the instance is used again for another object.
    private void ResetBattles()
    {
        ClearBattles();
        TroopsComeToMe.Clear();
        BattleState = EBattleState.Idle;
        ServerBattleState = EBattleServerState.NotInBattle;
        _ragePoint.Value = 0;
        PrimaryCommanderId = SecondaryCommanderId = 0;
        MaxSoldierAmount = CurSoldierAmount = 0;
    }
}
