/*
 * Moves a commander's figure between resting, strolling and blessing. From Idle he can set out for
 * a building once he has rested, a slot is free and `Candidates` finds one; after a blessing he
 * strolls before he rests again. `Candidates` serves both that check and the choice of the target.
 */
namespace Verdanth;

/// <summary>
/// A commander in charge of a kind of building: strolls, and blesses such a building whenever one of the slots for blessings is free.
/// </summary>
public sealed class VillageNormalNpcStateMachine : VillageNpcStateMachine
{
    private const string Bless = "Bless";

    public VillageNormalNpcStateMachine(DataCenter.CommanderBasic.DataNode commander)
        : base(commander)
    {
        AddState(Bless, OnBless);
        AddTransition(Spawn, Idle, () => HasAppeared);
        AddTransition(Idle, Move, () => HasRested && Npcs.HasEmptyBlessingCoolTimeSlot && Candidates().Count > 0);
        AddTransition(Idle, RandomMove, () => HasRested);
        AddTransition(RandomMove, Idle, () => Context.IsArrivedTarget);
        // When no path is found, the empty path makes `IsArrivedTarget` true as well, so only
        // `HasWay` tells this from an arrival. `IsTargetLost` comes first, so that a null target
        // is not read.
        AddTransition(
            Move,
            Idle,
            () => !Context.HasWay || Context.IsAtWaypoint && (Context.IsTargetLost || Context.TargetBuilding!.IsUpgrading)
        );
        AddTransition(Move, Bless, () => Context.IsArrivedTarget);
        AddTransition(Bless, RandomMove, () => HasRested);
    }

    private static VillageNpcManager Npcs => VillageNpcManager.Instance;

    /// <summary>
    /// Asks for a slot only if there is a building to bless.
    /// </summary>
    protected override Building? ChooseTarget() =>
        Candidates() is { Count: > 0 } buildings && Npcs.TryGetBlessingCoolTimeSlot(Context.Commander.TemplateId)
            ? Chance.Of(buildings)
            : null;

    protected override void OnMoveEnded() => Npcs?.KeepBlessingCoolTimeSlot(Context.Commander.TemplateId);

    /// <summary>
    /// Empty for a commander without a blessing, who therefore only strolls.
    /// </summary>
    private List<Building> Candidates() =>
        Context.Commander.RefNodeBy_BlessingId() is { } blessing
            ?
            [
                .. VillageManager
                    .Instance.Tiler!.GetBuildings(blessing.DeployBuildingId)
                    .Where(static one => !one.IsUpgrading && !one.IsTemporaryBuilding),
            ]
            : [];

    private void OnBless()
    {
        Context.FaceTarget("idle");
        Context.TargetBuilding!.PlayInteractionEffect();
    }
}
