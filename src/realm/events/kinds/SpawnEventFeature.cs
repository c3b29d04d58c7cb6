using NetworkMessage;

namespace Realm;

/// <summary>Events in which a player calls a monster to the city, one level after another. It does not outlive the realm's run.</summary>
internal sealed class SpawnEventFeature() : EventFeature(EScheduleContentsType.EventSpawnVozizid)
{
    private sealed record Call(Player Caller, int ScheduleTId, NPCData Monster);

    private readonly List<Call> _calls = [];

    private MapFeature Map => Realm.Feature<MapFeature>();

    protected override void Begin()
    {
        On<CS_EVENT_SPAWN_VOZIZID_SPAWN>((player, message) => player.Send(Spawn(player, message.scheduleTId)));
        On<CS_EVENT_SPAWN_VOZIZID_SEARCH>(
            (player, message) =>
                player.Send(
                    CallOf(player, message.scheduleTId) is { } call
                        ? new SC_EVENT_SPAWN_VOZIZID_SEARCH { objectData = call.Monster }
                        : new SC_EVENT_SPAWN_VOZIZID_SEARCH { result = EResultCS.FailedEventSpawnVozizidNpcNotExist }
                )
        );
        Realm.Feature<BattleFeature>().Ended += OnBattleEnded;
    }

    protected override void Report(Player player)
    {
        foreach (var (schedule, run) in RunsOf(player))
        {
            var call = CallOf(player, schedule.templateId);
            player.Send(
                new SC_EVENT_SPAWN_VOZIZID_DATA
                {
                    scheduleTId = schedule.templateId,
                    clearedLevel = run.Steps,
                    isSpawned = call is not null,
                    objectId = call?.Monster.objectId ?? 0,
                }
            );
        }
    }

    // Levels that the city has outgrown count as beaten.
    protected override void Advance(Player player, ScheduleData schedule, EventRun run) =>
        run.Steps = Math.Max(run.Steps, run.TempleLevel / 2 - 1);

    // A monster that is in a fight stays for whoever beats it.
    protected override void End(Player player, ScheduleData schedule, EventRun run)
    {
        if (CallOf(player, schedule.templateId) is not { } call)
            return;
        _calls.Remove(call);
        if (!Realm.Feature<BattleFeature>().IsFighting(call.Monster))
            Map.Remove(call.Monster.objectId);
    }

    private Call? CallOf(Player player, int scheduleTId) => _calls.Find(call => call.Caller == player && call.ScheduleTId == scheduleTId);

    private SC_EVENT_SPAWN_VOZIZID_SPAWN Spawn(Player player, int scheduleTId)
    {
        if (
            Find(player, scheduleTId) is not var (schedule, run)
            || Realm.Tables.EventSpawnVozizid.GetDataNodeByIndex(schedule.contentsTemplateId)?.SpawnInfoNode is not { } info
        )
            return new() { result = EResultCS.FailedNotRunningEvent };
        if (CallOf(player, scheduleTId) is not null)
            return new() { result = EResultCS.FailedEventSpawnVozizidUserLimit };
        if (run.Steps >= info.MaxLevel)
            return new() { result = EResultCS.FailedEventSpawnVozizidAllClear };
        if (
            Realm.Tables.NpcLevel.DataList.FirstOrDefault(one => one.GroupId == info.NpcGroupId && one.Level == run.Steps + 1)
            is not { } row
        )
            return new() { result = EResultCS.FailedEventSpawnVozizidNpcNotExist };
        var result = Realm.Wallet.Pay(
            player,
            [Realm.ToStuff(EStuffType.Point, nameof(EPointType.ActionPoint), info.NeedSpawnActionPoint)!]
        );
        if (result != EResultCS.Success)
            return new() { result = result };
        var monster = Map.Monster(row.TemplateId, player.Part<Character>().Position)!;
        monster.ownerName = player.Name;
        monster.aliveTimeSec = (long)(schedule.endDate - monster.spawnTime).TotalSeconds;
        Map.Sight.Follow(monster);
        _calls.Add(new Call(player, scheduleTId, monster));
        Report(player);
        return new() { objectData = monster };
    }

    private void OnBattleEnded(BattleRecord record)
    {
        if (!record.Attacker.HasWon || _calls.Find(one => one.Monster.objectId == record.Defender.Shown.objectId) is not { } call)
            return;
        _calls.Remove(call);
        if (Find(call.Caller, call.ScheduleTId) is var (_, run))
            run.Steps = call.Monster.npcLevel;
        call.Caller.Send(new SC_EVENT_SPAWN_VOZIZID_DEATH { scheduleTId = call.ScheduleTId, npcId = call.Monster.npcTemplateId });
        Report(call.Caller);
    }
}
