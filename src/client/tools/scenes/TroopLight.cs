/*
 * Acts as both the fighter and the data source that its appearance asks for position and facing.
 * Spawn builds the figures and SetTarget names the enemy; until both have been called, a frame
 * does nothing. After that each frame either walks towards the target or, once in reach, attacks
 * and counts down to the next skill.
 */
using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>A troop for tests without a server. Its figures walk to their target, strike, and cast a skill now and then.</summary>
public sealed class TroopLight : Component, ITroopDataProvider
{
    private const float LeastRepeatTime = 0.1f;

    /// <summary>A number of soldiers of one kind.</summary>
    [Inline]
    public sealed class TroopSetForTest
    {
        [RowOf("Soldier")]
        public string Type = "";
        public int Amount;
    }

    [RowOf("CommanderBasic")]
    public string PrimaryCommander = "";

    /// <summary>The second commander's id. With an id that no row has, there is none.</summary>
    public string SecondaryCommander = "";
    public List<TroopSetForTest> Soldiers = [];
    public ERelationship Side;

    /// <summary>Map units a second.</summary>
    public float Speed = 0.5f;

    /// <summary>Seconds between two skills. Up to a second is added by chance.</summary>
    public float RepeatTime = 3;

    private TroopEffector? _skillEffector;
    private TroopAppearanceBattle? _troopAppearance;
    private TroopLight? _target;
    /// <summary>
    /// Runs down only while attacking and keeps its value when the target gets out of reach. The
    /// first skill thus waits three seconds of attack, whatever RepeatTime says.
    /// </summary>
    private float _untilSkill = 3;

    public TroopState CurrentState { get; private set; } = TroopState.Holding;

    public Vector2 Position => MathUtil.SwizzleXY(Owner.Position);

    public void Spawn()
    {
        var tables = DataContext.Tables;
        var soldiers = Soldiers.ConvertAll(set => SoldierData.Of(tables.Soldier.GetDataNode(set.Type)!.TemplateId, set.Amount));
        _troopAppearance = new TroopAppearanceBattle(this, ETroopFormationType.Default);
        _troopAppearance.Initialize(TemplateIdOf(PrimaryCommander), TemplateIdOf(SecondaryCommander), soldiers, null);
        _troopAppearance.ChangeCampColor(TroopResource.Instance.GetCampColor(Side));
        _troopAppearance.SetFormation(battle: false, immediate: true);
        _troopAppearance.SetAnimImmediate(AnimationType.Idle);

        // An id without a row gives -1 instead of failing, for either commander.
        int TemplateIdOf(string commander) => tables.CommanderBasic.GetDataNode(commander)?.TemplateId ?? -1;
    }

    public void SetTarget(TroopLight target)
    {
        _target = target;
        // The facing is worked out from the target, so the appearance must be told. Before Spawn
        // there is none to tell.
        _troopAppearance?.DirectionChanged();
    }

    public EFieldObjectType GetObjectType() => EFieldObjectType.UserTroop;

    public SceneObject GetTrooperBaseTransform() => Owner;

    /// <summary>
    /// Faces 0 degrees as long as there is no target.
    /// </summary>
    public int GetDirectionDegree() => _target is null ? 0 : MathUtil.GetDegree(Position, _target.Position);

    public float GetSpeed() => 1;

    public bool IsMarching() => false;

    public string? GetBannerManAnimationKey() => DataContext.Tables.TroopFormation.CommonNode.BannermanAnimationKey;

    protected override void OnFrame()
    {
        if (_troopAppearance is null || _target is null)
            return;
        UpdatePosition(_troopAppearance, _target);
        if (CurrentState == TroopState.Attacking)
            TrySkill(_target);
    }

    private void UpdatePosition(TroopAppearance appearance, TroopLight target)
    {
        var way = target.Position - Position;
        var step = Speed * TimeUtil.DeltaTime;
        // In reach when this frame's step would close the gap that remains beyond the appearance's
        // size. With a size of 40 and a step of 0.05, the attack starts at a distance of about
        // 40.05. Outside that the step is shorter than the gap, so walking can't overshoot.
        var isInReach = step >= way.Length() - appearance.CurrentSize;
        if (!isInReach)
            Owner.Position += new Vector3(Geometry.Direction(way) * step, 0);
        var state = isInReach ? TroopState.Attacking : TroopState.Moving;
        // Animations are set only when the state changes, not anew in each frame. A target that
        // moves away turns the state back to Moving.
        if (state == CurrentState)
            return;
        CurrentState = state;
        appearance.SetAnimInterpolated(isInReach ? AnimationType.Attack : AnimationType.Move);
    }

    private void TrySkill(TroopLight target)
    {
        _untilSkill -= TimeUtil.DeltaTime;
        if (_untilSkill >= 0)
            return;
        _skillEffector?.ActiavateSkills(target);
        // A RepeatTime of zero or less falls back to the least time, so the wait doesn't shrink to
        // the random part alone.
        _untilSkill = (RepeatTime > 0 ? RepeatTime : LeastRepeatTime) + Chance.Unit();
    }
}
