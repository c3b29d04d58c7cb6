/*
 * Lets a player pay action points to put a monster on the map, one at a time and each a level
 * above the last one beaten. `run.Steps` holds the highest level that counts as beaten. The tie
 * between monster and player is the `CallerId` of the `Wild` record that is hosted with the
 * monster, and `CalledBy` searches the map for it. A won battle removes the monster, raises the
 * steps and reports the new state, which opens the way for the next call.
 */
namespace Realm;

/// <summary>Events in which a player calls a monster to the city, one level after another.</summary>
internal sealed class SpawnEventFeature() : EventFeature(EScheduleContentsType.EventSpawnVozizid)
{
    private MapFeature Map => Realm.Feature<MapFeature>();

    protected override void Begin()
    {
        On<CS_EVENT_SPAWN_VOZIZID_SPAWN>((player, message) => player.Send(Spawn(player, message.scheduleTId)));
        // The schedule in the message is ignored, since a player has at most one called monster,
        // whatever the event.
        On<CS_EVENT_SPAWN_VOZIZID_SEARCH>(
            (player, _) =>
                player.Send(
                    CalledBy(player) is { } monster
                        ? new SC_EVENT_SPAWN_VOZIZID_SEARCH { objectData = monster }
                        : new SC_EVENT_SPAWN_VOZIZID_SEARCH { result = EResultCS.FailedEventSpawnVozizidNpcNotExist }
                )
        );
        Realm.Feature<BattleFeature>().Ended += OnBattleEnded;
    }

    protected override void Report(Player player)
    {
        var monster = CalledBy(player);
        foreach (var (schedule, run) in RunsOf(player))
            player.Send(
                new SC_EVENT_SPAWN_VOZIZID_DATA
                {
                    scheduleTId = schedule.templateId,
                    clearedLevel = run.Steps,
                    isSpawned = monster is not null,
                    objectId = monster?.objectId ?? 0,
                }
            );
    }

    // Counts levels of the event's monster as beaten that are too easy for the city.
    protected override void Advance(Player player, ScheduleData schedule, EventRun run) =>
        run.Steps = Math.Max(run.Steps, run.TempleLevel / 2 - 1);

    /// <summary>
    /// Puts the player's kept monsters back on the map with their old place, start time, lifetime
    /// and `Amount`, so their time does not start anew. A template that yields no monster is
    /// skipped.
    /// </summary>
    public override void Return(Player player)
    {
        foreach (var called in Map.KeptOf(EFieldObjectType.NPC).Where(one => one.CallerId == player.CharacterId))
            if (Map.Monster(called.TemplateId, at: called.Place) is { } monster)
                Give(player, monster, called);
        base.Return(player);
    }

    /// <summary>
    /// Looks through the NPCs on the map and returns null when none was called by this player.
    /// </summary>
    private NPCData? CalledBy(Player player) =>
        Map.Objects.OfType<NPCData>().FirstOrDefault(one => Map.GuestOf(one).CallerId == player.CharacterId);

    private void Give(Player player, NPCData monster, Wild called)
    {
        (monster.ownerName, monster.spawnTime, monster.aliveTimeSec) = (player.Name, called.Since, called.Seconds);
        MapFeature.Weaken(monster, monster.troop, called.Amount);
        Map.Host(monster, called, static _ => { });
        Map.Sight.Follow(monster);
    }

    /// <summary>
    /// Refusals come before anything is placed, and payment comes after the other checks, so a call
    /// refused by one of them costs nothing.
    /// </summary>
    private SC_EVENT_SPAWN_VOZIZID_SPAWN Spawn(Player player, int scheduleTId)
    {
        if (
            Find(player, scheduleTId) is not var (schedule, run)
            || Realm.Tables.EventSpawnVozizid.GetDataNodeByIndex(schedule.contentsTemplateId)?.SpawnInfoNode is not { } info
        )
            return new() { result = EResultCS.FailedNotRunningEvent };
        if (CalledBy(player) is not null)
            return new() { result = EResultCS.FailedEventSpawnVozizidUserLimit };
        if (run.Steps >= info.MaxLevel)
            return new() { result = EResultCS.FailedEventSpawnVozizidAllClear };
        // The next level is one above the steps. With temple level 11 and 2 steps, `Advance` gives
        // max(2, 11 / 2 - 1) = 4, so level 5 is called.
        if (
            Realm.Tables.NpcLevel.DataList.FirstOrDefault(one => one.GroupId == info.NpcGroupId && one.Level == run.Steps + 1)
            is not { } row
        )
            return new() { result = EResultCS.FailedEventSpawnVozizidNpcNotExist };
        var result = Realm.Wallet.Pay(player, [StuffData.Of(EPointType.ActionPoint, info.NeedSpawnActionPoint)]);
        if (result != EResultCS.Success)
            return new() { result = result };
        var monster = Map.Monster(row.TemplateId, player.Part<Character>().Position)!;
        // The monster's lifetime is the rest of the event in whole seconds: with two hours left it
        // is 7200.
        var called = new Wild
        {
            Kind = EFieldObjectType.NPC,
            TemplateId = row.TemplateId,
            Place = monster.position,
            Since = Now,
            Seconds = (long)(schedule.endDate - Now).TotalSeconds,
            CallerId = player.CharacterId,
        };
        Give(player, monster, called);
        // Must follow `Give`, because the report finds the monster on the map to set `isSpawned`
        // and `objectId`.
        Report(player);
        return new() { objectData = monster };
    }

    private void OnBattleEnded(BattleRecord record)
    {
        // The attacker need not be the caller: whoever wins, the caller gets the credit. A monster
        // whose `CallerId` leads to no player is left alone.
        if (
            record is not { Attacker.HasWon: true, Defender.Shown: NPCData monster }
            || Realm.People.PlayerOf(Map.GuestOf(monster).CallerId) is not { } caller
        )
            return;
        // Removed before the report below, which would otherwise still show the monster as
        // spawned.
        Map.Remove(monster.objectId);
        foreach (var (schedule, run) in RunsOf(caller))
        {
            run.Steps = monster.npcLevel;
            caller.Send(new SC_EVENT_SPAWN_VOZIZID_DEATH { scheduleTId = schedule.templateId, npcId = monster.npcTemplateId });
        }
        Report(caller);
    }
}
