using DataCenter;

namespace Realm;

/// <summary>A kind of event with quests. They count from the beginning of the run, and the client is told of each change.</summary>
internal abstract class QuestEventFeature<TRecord>(EScheduleContentsType kind) : EventFeature(kind)
    where TRecord : EventAttainData
{
    protected sealed record Quest(int Id, string AttainmentId, long Goal, IEnumerable<IStuff> Rewards);

    private AttainmentFeature Attainments => Realm.Feature<AttainmentFeature>();

    /// <summary>Returns the quests that the player can work on now.</summary>
    protected abstract IEnumerable<Quest> QuestsOf(ScheduleData schedule, EventRun run);

    protected abstract TRecord RecordOf(int questId, EventRun run);

    protected abstract void Tell(Player player, List<TRecord> records, bool isAll);

    protected override void Begin() =>
        Attainments.Changed += player =>
        {
            if (Records(player, onlyNews: true) is { Count: > 0 } news)
                Tell(player, news, isAll: false);
        };

    protected override void Report(Player player) => Tell(player, Records(player, onlyNews: false), isAll: true);

    protected override void Advance(Player player, ScheduleData schedule, EventRun run) => Start(player, run, QuestsOf(schedule, run));

    protected override void End(Player player, ScheduleData schedule, EventRun run) => MailUnclaimed(player, schedule, run);

    /// <summary>
    /// Sends the unclaimed rewards of finished quests by mail, and marks these quests as claimed. Called when the time of the quests is
    /// over.
    /// </summary>
    protected void MailUnclaimed(Player player, ScheduleData schedule, EventRun run)
    {
        var done = QuestsOf(schedule, run)
            .Where(quest =>
                run.Quests.TryGetValue(quest.Id, out var state) && Attainments.IsUnclaimed(player, state, quest.AttainmentId, quest.Goal)
            )
            .ToList();
        done.ForEach(quest => run.Quests[quest.Id].IsClaimed = true);
        Realm.Wallet.MailUnclaimed(player, done.SelectMany(static quest => quest.Rewards));
    }

    /// <summary>
    /// Starts quests. Those that have already begun stay as they are, unless the tables now count something else for them.
    /// </summary>
    protected void Start(Player player, EventRun run, IEnumerable<Quest> quests)
    {
        foreach (var quest in quests)
            if (!run.Quests.TryGetValue(quest.Id, out var begun) || Attainments.HasChanged(player, begun, quest.AttainmentId))
                run.Quests[quest.Id] = Attainments.Start(player, quest.Id, quest.AttainmentId);
    }

    protected EResultCS Claim(Player player, int scheduleTId, int questId)
    {
        if (Find(player, scheduleTId) is not var (schedule, run))
            return EResultCS.FailedNotRunningEvent;
        if (QuestsOf(schedule, run).FirstOrDefault(one => one.Id == questId) is not { } quest)
            return EResultCS.FailedQuestNotExist;
        return Attainments.Claim(player, run.Quests[questId], quest.AttainmentId, quest.Goal, quest.Rewards);
    }

    private List<TRecord> Records(Player player, bool onlyNews)
    {
        List<TRecord> records = [];
        foreach (var (schedule, run) in RunsOf(player))
        foreach (var quest in QuestsOf(schedule, run))
        {
            var record = RecordOf(quest.Id, run);
            record.scheduleTemplateId = schedule.templateId;
            record.attainValue = Attainments.NoteProgress(player, run.Quests[quest.Id], quest.AttainmentId, quest.Goal);
            record.rewarded = run.Quests[quest.Id].IsClaimed;
            var isNews = player.Part<ToldQuests>().News([record], _ => HashCode.Combine(schedule.templateId, quest.Id)).Count > 0;
            if (isNews || !onlyNews)
                records.Add(record);
        }
        return records;
    }
}
