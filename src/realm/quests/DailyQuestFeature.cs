/*
 * Gives each player at most one quest per daily group, reports the progress and pays the rewards.
 * Renew chooses the quests by the temple's level and keeps their states in DailyTasks; Tasks joins
 * those states with their table rows, and claiming, mailing and reporting go through it. Progress
 * isn't stored here but worked out by the attainment feature, whose Changed event makes this
 * feature send the records that differ from what ToldQuests holds. The mailing of chests reads the
 * old day's states, so it has to run before Renew replaces them.
 */
using GroupRow = DataCenter.DailyQuest.GroupNode;
using QuestRow = DataCenter.DailyQuest.QuestNode;

namespace Realm;

/// <summary>The daily quests, and the chests that their points open.</summary>
internal sealed class DailyQuestFeature : Feature
{
    private AttainmentFeature Attainments => Realm.Feature<AttainmentFeature>();

    protected override void Begin()
    {
        On<CS_DAILY_QUEST_RECEIVE_REWARD>(
            (player, message) => player.Send(new SC_DAILY_QUEST_RECEIVE_REWARD { result = Claim(player, message.groupTemplateId) })
        );
        Attainments.Changed += player =>
        {
            if (player.Part<ToldQuests>().News(Records(player), one => one.questTemplateId) is { Count: > 0 } news)
                player.Send(new SC_CHANGE_DAILY_QUEST_DATA { updateQuestData = news });
        };
    }

    public override void Create(Player player) => Renew(player);

    public override void Grow(Player player) => Renew(player);

    /// <summary>Sends the day's unopened chests by mail, before the points start again from 0.</summary>
    public override void NewDay()
    {
        foreach (var player in Realm.Players)
        foreach (var (group, row, state) in Tasks(player))
            if (group.IsPointQuest && Attainments.IsUnclaimed(player, state, row.AttainmentId, row.GoalAmount))
                Realm.Wallet.MailUnclaimed(player, row.RewardList);
    }

    public override void NewDay(Player player)
    {
        // The quests are renewed at once, but an online client hears of them only at its own
        // midnight, through the same messages as at a login.
        Renew(player);
        if (player.IsOnline)
            Realm.After(EventFeature.ClientsMidnight, () => Login(player));
    }

    public override void Login(Player player)
    {
        player.Send(
            new SC_DAILY_QUEST_RESET_INFO
            {
                templeLevel = player.Part<DailyTasks>().TempleLevel,
                lastResetTime = Realm.Now.UtcDateTime.Date,
            }
        );
        player.Send(
            new SC_INIT_DAILY_QUEST_DATA { addQuestData = player.Part<ToldQuests>().All(Records(player), one => one.questTemplateId) }
        );
    }

    // Gives the player the new day's quests. One that has been begun but not claimed stays, as the client expects.
    private void Renew(Player player)
    {
        var tasks = player.Part<DailyTasks>();
        tasks.TempleLevel = Realm.Feature<BuildingFeature>().LevelOf(player, EBuildingType.Temple);
        // Progress is read from the old states before the loop replaces them. A state whose row
        // has left the table yields no record, so its group is free for a new quest.
        var begun = Records(player)
            .Where(one => one is { attainValue: > 0, rewarded: false })
            .Select(one => one.groupTemplateId)
            .ToHashSet();
        // The row with the highest start level that the temple reaches wins: with rows for 1, 5
        // and 10, a temple of level 7 gets the one for 5. If no row fits, the group keeps whatever
        // state it had.
        foreach (var group in Realm.Tables.DailyQuest.GroupList.Where(group => !begun.Contains(group.TemplateId)))
            if (group.QuestList.Where(row => row.StartTempleLevel <= tasks.TempleLevel).MaxBy(row => row.StartTempleLevel) is { } row)
                tasks.ByGroup[group.TemplateId] = Attainments.Start(player, row.TemplateId, row.AttainmentId);
    }

    private EResultCS Claim(Player player, int groupId)
    {
        // Without a match this is a tuple of nulls, so a null row means an unknown group or one
        // without a quest for this player.
        var (_, row, state) = Tasks(player).FirstOrDefault(task => task.Group.TemplateId == groupId);
        return row is null
            ? EResultCS.FailedQuestNotExist
            : Attainments.Claim(player, state, row.AttainmentId, row.GoalAmount, row.RewardList);
    }

    /// <summary>
    /// Yields the stored state objects themselves, so what a claim changes in them is kept.
    /// </summary>
    private IEnumerable<(GroupRow Group, QuestRow Row, QuestState State)> Tasks(Player player)
    {
        foreach (var group in Realm.Tables.DailyQuest.GroupList)
            if (
                player.Part<DailyTasks>().ByGroup.TryGetValue(group.TemplateId, out var state)
                && group.GetQuestNodeByIndex(state.TemplateId) is { } row
            )
                yield return (group, row, state);
    }

    private IEnumerable<DailyQuestData> Records(Player player) =>
        Tasks(player)
            .Select(task => new DailyQuestData
            {
                groupTemplateId = task.Group.TemplateId,
                questTemplateId = task.Row.TemplateId,
                attainValue = Attainments.NoteProgress(player, task.State, task.Row.AttainmentId, task.Row.GoalAmount),
                rewarded = task.State.IsClaimed,
            });
}
