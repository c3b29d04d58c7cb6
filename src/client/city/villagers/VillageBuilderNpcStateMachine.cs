namespace Verdanth;

/// <summary>
/// The figure of one of the city's builders: walks to the building that the builder works on and hammers there, and strolls while the
/// builder is idle.
/// </summary>
public sealed class VillageBuilderNpcStateMachine : VillageNpcStateMachine
{
    private const string Build = "Build";

    private readonly int _queueIndex;

    // Whether the builder has appeared at his site, so that he need not walk there.
    private bool _beginsAtSite;

    public VillageBuilderNpcStateMachine(DataCenter.CommanderBasic.DataNode commander, int queueIndex)
        : base(commander)
    {
        _queueIndex = queueIndex;
        AddState(Build, () => Context.FaceTarget("strike"));
        AddTransition(Spawn, Build, () => _beginsAtSite);
        AddTransition(Spawn, Idle, () => HasAppeared);
        AddTransition(Idle, Move, () => HasRested && ChooseTarget() is not null);
        AddTransition(Idle, RandomMove, () => HasRested);
        AddTransition(RandomMove, Idle, () => Context.IsArrivedTarget || Context.IsAtWaypoint && ChooseTarget() is not null);
        AddTransition(Move, Idle, () => !Context.HasWay || Context.IsAtWaypoint && HasLostSite);
        AddTransition(Move, Build, () => Context.IsArrivedTarget);
        AddTransition(Build, Idle, () => HasLostSite);
    }

    private bool HasLostSite => Context.IsTargetLost || ChooseTarget() != Context.TargetBuilding;

    // Wall and guard post are parts of the castle: a builder cannot walk to them.
    protected override Building? ChooseTarget() =>
        BuildManager.Instance.GetUnderConstructionBuildingByIndex(_queueIndex)
            is { BuildingType: not (EBuildingType.Wall or EBuildingType.GuardPost) } site
            ? site
            : null;

    protected override void OnSpawn()
    {
        var site = ChooseTarget();
        _beginsAtSite = site is not null && SpawnBeside(site, fadesIn: false);
        if (_beginsAtSite)
            Context.Aim(site!);
        else
            base.OnSpawn();
    }
}
