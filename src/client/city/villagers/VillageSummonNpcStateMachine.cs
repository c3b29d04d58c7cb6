/*
 * Four transitions take a recruit from the pub through a rest, one walk and a second rest to
 * fading out; the manager's frame loop drives and removes it.
 */
namespace Verdanth;

/// <summary>A new commander: comes out of the tavern, walks to the temple and fades away.</summary>
public sealed class VillageSummonNpcStateMachine : VillageNpcStateMachine
{
    public VillageSummonNpcStateMachine(DataCenter.CommanderBasic.DataNode commander)
        : base(commander)
    {
        AddTransition(Spawn, Idle, () => HasAppeared);
        // After the walk this condition and the next both hold, so this one has to be considered
        // first.
        AddTransition(Idle, Despawn, () => HasRested && Context.TargetBuilding is not null);
        AddTransition(Idle, Move, () => HasRested);
        AddTransition(Move, Idle, () => Context.IsArrivedTarget);
    }

    protected override Building? ChooseTarget() => VillageManager.Instance.GetMyVillageMainBuilding();

    protected override void OnMoveEnded()
    {
        if (Context.NpcTrooper.IsAlive())
            Context.FaceTarget("idle");
    }

    protected override void OnSpawn()
    {
        // Without a pub, or room beside it, no figure is made, IsGone turns true and the manager
        // drops the recruit.
        if (VillageManager.Instance.GetMyBuilding(EBuildingType.Pub) is { } pub && SpawnBeside(pub, fadesIn: true))
            pub.PlayInteractionEffect();
    }
}
