namespace Verdanth;

/// <summary>
/// What all of the city's people can do: appear, stand, stroll, walk to a building and fade away. Each derived class says when they do so.
/// </summary>
public abstract class VillageNpcStateMachine : StateMachineInstance<VillageNpcContext>
{
    protected const string Spawn = "Spawn";
    protected const string Despawn = "Despawn";
    protected const string Idle = "Idle";
    protected const string RandomMove = "RandomMove";
    protected const string Move = "Move";

    private sealed class State(StateMachineBase machine, Action enter, Action? update, Action? exit) : StateBase(machine)
    {
        protected override void OnStateEnter() => enter();

        protected override void OnStateUpdate(float deltaTime) => update?.Invoke();

        protected override void OnStateExit() => exit?.Invoke();
    }

    protected VillageNpcStateMachine(DataCenter.CommanderBasic.DataNode commander)
        : base(new VillageNpcContext(commander))
    {
        AddState(Spawn, OnSpawn);
        AddState(Idle, () => Context.NpcTrooper!.Stand("idle"));
        AddState(RandomMove, () => Context.Walk(Ways.PathFindingRandomly(Context.CurGridPosition)), Context.WalkOn);
        AddState(Move, OnMove, Context.WalkOn, OnMoveEnded);
        AddState(Despawn, OnDespawn);
        SetEntryName(Spawn);
    }

    public bool IsLeaving => GetCurrTransitionableName() == Despawn;

    /// <summary>Whether the person has faded away, or found no cell to appear on.</summary>
    public bool IsGone => Context.NpcTrooper is null || IsLeaving && Context.NpcTrooper.IsFadeDone;

    protected static VillageNpcPathFinder Ways => VillageNpcManager.Instance.PathFinder;

    protected bool HasAppeared => Context.NpcTrooper!.IsFadeDone;

    /// <summary>Whether the person has stood still for one play of its animation.</summary>
    protected bool HasRested => GetCurrTransitionableActiveTime() >= Context.NpcTrooper!.PlaySeconds;

    public void Leave()
    {
        if (!IsLeaving)
            ManuallyMoveState(Despawn);
    }

    public override void OnUpdate(float deltaTime)
    {
        if (IsGone)
            return;
        base.OnUpdate(deltaTime);
        Context.NpcTrooper!.Advance(deltaTime);
    }

    public override void OnExit()
    {
        base.OnExit();
        Context.Reset();
    }

    protected void AddState(string name, Action enter, Action? update = null, Action? exit = null) =>
        AddTransitionable(name, new State(this, enter, update, exit));

    protected virtual void OnSpawn()
    {
        if (Ways.GetRandomValidPosInMap() is { } cell)
            Context.Spawn(cell, fadesIn: true);
    }

    /// <summary>Lets the person appear in front of a building. Returns false when there is no room beside it.</summary>
    protected bool SpawnBeside(Building building, bool fadesIn)
    {
        var square = VillageNpcContext.SquareOf(building);
        if (Ways.PathFindingBeside(square, square) is not [.., var cell])
            return false;
        Context.Spawn(cell, fadesIn);
        return true;
    }

    /// <summary>Returns the building that the state "Move" leads to now; null for none.</summary>
    protected abstract Building? ChooseTarget();

    protected virtual void OnMoveEnded() { }

    private void OnMove()
    {
        if (ChooseTarget() is not { } building)
        {
            Context.Walk(null);
            return;
        }
        Context.Aim(building);
        Context.Walk(Ways.PathFindingBeside(Context.CurGridPosition, Context.TargetSquare));
    }

    private void OnDespawn()
    {
        Context.NpcTrooper?.Stand("idle");
        Context.NpcTrooper?.FadeOut();
    }
}
