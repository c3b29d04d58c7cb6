/*
 * Sends scouts to memorials and carries out their work there. Restoring and activating differ only
 * in their states and their last step, so both share SendTo, which checks and sends, and
 * WorkOnMemorial, which builds the action for the arrival. That action marks the memorial as being
 * worked on, and a timer completes the work. PutDown and LeaveMemorial take the mark back when a
 * restart or a recall breaks the work off.
 */
namespace Realm;

/// <summary>Scouts at memorials: they restore them, and wake those that sleep.</summary>
internal sealed partial class ScoutFeature
{
    private static readonly MemorialWork Restoration = new(
        EScoutState.MoveToMemorialRestore,
        EScoutState.MemorialRestoring,
        EMemorialState.Restorable,
        EMemorialState.Restoring
    );

    private static readonly MemorialWork Activation = new(
        EScoutState.MoveToMemorialActivate,
        EScoutState.MemorialActivating,
        EMemorialState.Deactive,
        EMemorialState.Activating
    );

    /// <summary>The states of a scout on its way and at work, and those of the memorial before and during the work.</summary>
    private sealed record MemorialWork(EScoutState Walking, EScoutState Working, EMemorialState Before, EMemorialState During);

    // Gives all memorials that a scout was working on their former state back.
    private static void PutDown(Memorials memorials)
    {
        // A scout starts work only on a memorial in its former state, so one left in the During
        // state would send a resumed scout home with nothing done. The ids are copied to a list
        // because the loop writes to the same collection.
        var states = memorials.States;
        foreach (var work in (MemorialWork[])[Restoration, Activation])
        foreach (var spotId in states.Keys.Where(id => states[id] == work.During).ToList())
            states[spotId] = work.Before;
    }

    // Gives the memorial its former state back when a scout is called back from work on it.
    private void LeaveMemorial(Player player, Scout scout)
    {
        // A scout still on its way has not changed the memorial, so only the working states count.
        // This has to run before Finish, which clears the scout's state and target.
        foreach (var work in (MemorialWork[])[Restoration, Activation])
            if (scout.Record.state == work.Working)
                Realm.Feature<MemorialFeature>().SetState(player, (int)scout.Record.targetObjectId, work.Before);
    }

    private void Restore(Player player, CS_MEMORIAL_RESTORE message) =>
        player.Send(
            new SC_MEMORIAL_RESTORE
            {
                result = SendTo(player, message.scoutIndex, message.spawnTemplateId, Restoration, message.waitingFlag),
            }
        );

    private void Activate(Player player, CS_MEMORIAL_ACTIVATE message) =>
        player.Send(
            new SC_MEMORIAL_ACTIVATE
            {
                result = SendTo(player, message.scoutIndex, message.spawnTemplateId, Activation, message.waitingFlag),
            }
        );

    private EResultCS SendTo(Player player, int index, int spotId, MemorialWork work, bool waits)
    {
        var spot = Realm.Ground.Spots(EFieldObjectType.Memorial).FirstOrDefault(one => one.TemplateId == spotId);
        // The memorial must be Restorable for a restoration and Deactive for an activation, as
        // this player sees it.
        if (spot is null || player.Part<Memorials>().StateOf(spotId) != work.Before)
            return EResultCS.FailedInvalidFieldObjectId;
        // Two scouts of one player can't be sent to the same memorial. The scout with the
        // requested index is left out here, since Check decides whether it is free.
        if (_scouts.Exists(scout => scout.Owner == player && scout.Record.index != index && IsBoundFor(scout, spotId)))
            return EResultCS.FailedScoutFogAlreadyStart;
        var result = Check(player, index);
        if (result == EResultCS.Success)
        {
            var order = new ScoutOrder
            {
                Way = work.Walking,
                Place = Ground.PlaceOf(spot),
                TargetType = EFieldObjectType.Memorial,
                TargetId = spotId,
                Waits = waits,
            };
            Send(player, index, order);
        }
        return result;
    }

    /// <summary>
    /// This covers the walk and the work alike, since the order stays on the scout until Finish
    /// clears it.
    /// </summary>
    private static bool IsBoundFor(Scout scout, int spotId) =>
        scout.Order is { TargetType: EFieldObjectType.Memorial } order && order.TargetId == spotId;

    private Action WorkOnMemorial(Player player, Scout scout, ScoutOrder order)
    {
        var spotId = (int)order.TargetId;
        // SetOut passes on every order that is neither exploring nor spying, so whatever is not a
        // restoration is treated as an activation.
        var work = order.Way == Restoration.Walking ? Restoration : Activation;
        return Arrive;

        // When another scout has done this work already, this one has nothing to do.
        void Arrive()
        {
            if (player.Part<Memorials>().StateOf(spotId) != work.Before)
            {
                Finish(scout, order.Waits);
                return;
            }
            var spot = Realm.Ground.Spots(EFieldObjectType.Memorial).First(one => one.TemplateId == spotId);
            // Without a table row the work takes 0 seconds. The row is found by SpawnId, whereas
            // orders and states go by TemplateId.
            var seconds = Realm.Tables.FieldObjectMemorial.GetDataNodeByIndex(spot.SpawnId)?.ScoutMemorialRestoreActiveSec ?? 0;
            Realm.Feature<MemorialFeature>().SetState(player, spotId, work.During);
            Work(scout, work.Working, TimeSpan.FromSeconds(seconds), End);
        }

        // Runs when the work's timer ends. A recall replaces that timer, so this is then skipped
        // and LeaveMemorial resets the memorial instead.
        void End()
        {
            if (work == Restoration)
                Realm.Feature<MemorialFeature>().Restore(player, spotId);
            else
                Realm.Feature<MemorialFeature>().Wake(player, spotId);
            Finish(scout, order.Waits);
        }
    }
}
