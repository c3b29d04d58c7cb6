/*
 * Passes messages about timed jobs, builders and material production to the three managers that
 * keep them. Replies to the player's requests are filtered here by their result, so a failed one
 * changes nothing through this class.
 */
using NetworkMessage;
using Verdanth;

namespace ClientNetwork;

/// <summary>What goes on in the player's city: work that takes time, builders, and what fields and mines have given.</summary>
internal sealed class WorkPacketHandler : PacketHandler
{
    private static TimeJobManager Jobs => TimeJobManager.Instance;
    private static BuildManager Builders => BuildManager.Instance;
    private static BuildingBalloonManager Balloons => BuildingBalloonManager.Instance;

    protected override void Bind()
    {
        On<SC_INIT_TIME_JOB_DATA>(message => Jobs.InitJobs(message.timeJobs));
        On<SC_CHANGE_TIME_JOB_DATA>(message =>
        {
            // Deletions come last, so a job that is both added and deleted in one message ends up
            // flushed.
            message.added.ForEach(Jobs.NewJob);
            message.updated.ForEach(Jobs.UpdateJob);
            message.deleted.ForEach(Jobs.FlushJob);
        });
        On<SC_TIME_JOB_FINISH>(message =>
        {
            if (message.result == EResultCS.Success)
                Jobs.FlushFinishWaitingJobs(message.data);
        });
        On<SC_TIME_JOB_REDUCE>(message =>
        {
            // A successful reduction that is not instant does nothing here; only an instant one
            // completes the job at once.
            if (message.result == EResultCS.Success && message.byInstant)
                Jobs.ImmediateJob(message.jobObjectId);
        });
        On<SC_BUILDING_UPGRADE>(message =>
        {
            // The same two conditions hold for upgrades: without byInstant, a success is not acted
            // on here.
            if (message.result == EResultCS.Success && message.byInstant)
                Builders.ImmediateUpgrade(message.objectId);
        });
        On<SC_CONSTRUCTION_WORKER_INFO>(message => Builders.OnWorkerInfo(message));
        On<SC_CONSTRUCTION_WORKER_HIRE>(message => Builders.OnWorkerAdd(message));
        On<SC_INIT_MATERIAL_PRODUCTION_DATA>(message => Balloons.InitLatestMaterialProductionData(message));
        On<SC_CHANGE_MATERIAL_PRODUCTION_DATA>(message => Balloons.UpdateLatestMaterialProductionData(message));
    }
}
