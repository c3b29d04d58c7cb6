using System.Numerics;
using DataCenter;
using DataCenter.GlobalVisualEffects;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The view of a troop that can fight: a formation, the dust of its fights, and the effects of the buffs on it.</summary>
public class BattleTroop : Troop
{
    // Units of the formation between its front and the line on which it meets the enemy's.
    private const float ArmsLength = 1.3f;

    // To meet the enemy, figures stand at most this far before the troop's place, and get there at this speed.
    private const float MostAdvance = 4,
        AdvanceSpeed = 9;

    private static readonly BattleThrottler<BattleTroop> ShowBattleEffectThrottler = new(
        static troop => troop.StartBattleEffect(),
        ECancelTolerance.TroopShowBattleEffect
    );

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

    /// <summary>An effect gives way only to one of its type with a smaller number.</summary>
    public bool CanShowEffect(EBuffEffectType type, int priority) =>
        TroopAppearance is not null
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

    protected override TroopAppearance MakeAppearance() => new TroopAppearanceBattle(this, _formation);

    protected override void CreateAppearance(FieldObjectTroop troop, Lifetime until)
    {
        base.CreateAppearance(troop, until);
        var appearance = TroopAppearance!;
        troop.OnSoldiersChanged.Listen(until, appearance.UpdateFormation);
        troop.OnBattleStateChanged.Listen(until, change => BattleStateChanged(change.New));
        troop.OnTroopUpdate.Listen(until, UpdateTroop);
        troop.OnBattleEnded.Listen(until, end => EndBattle(end.Result));
        troop.OnLevelup.Listen(until, commander => appearance.CommanderLevelup(commander.TemplateId == troop.SecondaryCommanderId));
        until.OnEnd(ClearEffects);
        BattleStateChanged(troop.CurrentBattleState);
        Model.LocalPosition = new Vector3(GetBattleShift(), 0);
    }

    /// <summary>Nobody fights in the trees: they give way to it for as long.</summary>
    public override float DecoRadius => MathF.Max(base.DecoRadius, GetRadius());

    protected virtual void BattleStateChanged(EBattleState state)
    {
        if (state == EBattleState.Battle)
        {
            ShowBattleEffectThrottler.Enqueue(this, ConcernsPlayer());
            DecoUpdater.Instance.AddFieldObjectToCullDeco(this);
            return;
        }
        _battleEffect = null;
        GiveTreesBack();
    }

    private void GiveTreesBack()
    {
        if (!DoesOccludeDeco)
            DecoUpdater.Instance?.RemoveFieldObjectToCullDeco(this);
    }

    protected virtual void EndBattle(FieldObjectCommon.BattleEndResult result) { }

    private void ClearEffects()
    {
        _battleEffect = null;
        GiveTreesBack();
        foreach (var (_, play) in _buffEffects.Values)
            play.Stop();
        _buffEffects.Clear();
        if (!IsDead)
            Model.LocalPosition = default;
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
        if (_battleEffect is not { } effect || FieldObjectData is not { IsDefeated: false } || _effectsPlayed == effect.EffectLoop)
            return;
        _untilEffect -= seconds;
        if (_untilEffect > 0)
            return;
        _untilEffect = effect.EffectEnd;
        _effectsPlayed++;
        if (effect.GetVisualEffect() is { } drawn)
            SkillManager.Instance.GlobalVisualEffect(
                drawn,
                Model,
                TroopAppearance.ToEffectAngle(GetDirectionDegree()),
                ConcernsPlayer(),
                BattleLine
            );
    }

    private float BattleLine => (TroopAppearance?.Front ?? 0) + ArmsLength;

    private void StepToBattleLine(float seconds)
    {
        // The beaten stay where they fell.
        if (FieldObjectData is { IsDefeated: true } && !IsTroopMove())
            return;
        var here = MathUtil.SwizzleXY(Model.LocalPosition);
        var way = GetBattleShift() - here;
        if (way == Vector2.Zero)
            return;
        var step = AdvanceSpeed * Size * seconds;
        Model.LocalPosition = new Vector3(here + (way.Length() <= step ? way : Geometry.Direction(way) * step), 0);
    }

    // The server keeps enemies a fixed way apart, while formations grow with the camera's distance. The figures make up for that, so that
    // the two fronts touch at every zoom.
    private Vector2 GetBattleShift()
    {
        if (TroopObjectData is not { CurrentBattleState: EBattleState.Battle } troop || IsTroopMove())
            return Vector2.Zero;
        if (FieldObjectManager.Instance.GetFieldObject(troop.BattleTargetObjectId) is not { } enemy)
            return Vector2.Zero;
        var way = enemy.GetWorldPosition() - GetWorldPosition();
        var room = enemy is Troop ? way.Length() / 2 : way.Length() - enemy.BattleReach;
        return Geometry.Direction(way) * MathF.Min(MostAdvance, room - BattleLine * Size);
    }
}
