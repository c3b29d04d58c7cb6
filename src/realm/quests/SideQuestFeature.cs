/*
 * Hands out quests in chains and pays for them. Apart from Grow, HandOut is where quests begin; it
 * runs at login, when an attainment changes and after a claim. QuestChains keeps claimed side
 * quests, since their flags tell HandOut which row is next, but only one state for each sequence,
 * which the next quest overwrites. Both claim methods find the row and the state, leave the
 * decision to the attainment feature and then call HandOut. The two record methods turn the states
 * into what the client is sent, and ToldQuests reduces that to the changes.
 */
namespace Realm;

/// <summary>
/// Quests that come one after another: the side quests, one at a time for each thing that they count, and the shop's sequences of quests.
/// </summary>
internal sealed class SideQuestFeature : Feature
{
    // Quests for beating hillfolk of a certain level. They are only given to players who have beaten some at most this many levels below.
    private const string HillfolkAttainment = "HillfolkLevel";
    private const int LevelsAhead = 2;

    private AttainmentFeature Attainments => Realm.Feature<AttainmentFeature>();

    protected override void Begin()
    {
        On<CS_SIDE_QUEST_RECEIVE_REWARD>(
            (player, message) => player.Send(new SC_SIDE_QUEST_RECEIVE_REWARD { result = ClaimSide(player, message.questTId) })
        );
        On<CS_SEQUENCE_QUEST_RECEIVE_REWARD>(
            (player, message) => player.Send(new SC_SEQUENCE_QUEST_RECEIVE_REWARD { result = ClaimSequence(player, message) })
        );
        Attainments.Changed += Tell;
    }

    // In a grown city, the side quests for its temple and for the hillfolk that it has beaten count as claimed.
    public override void Grow(Player player)
    {
        foreach (var row in Realm.Tables.SideQuest.QuestList.Where(static row => row.AttainmentId is "TempleLevel" or HillfolkAttainment))
        {
            // This state is only a trial: it is stored if the goal is already reached, and
            // otherwise dropped, so that HandOut can start the quest later. The comparison relies
            // on Progress returning exactly the goal once it is reached. No reward is paid.
            var quest = Attainments.Start(player, row.TemplateId, row.AttainmentId);
            quest.IsClaimed = Attainments.Progress(player, quest, row.AttainmentId, row.GoalAmount) == row.GoalAmount;
            if (quest.IsClaimed)
                player.Part<QuestChains>().Side[row.TemplateId] = quest;
        }
    }

    public override void Login(Player player)
    {
        // Has to come first, so that the records below include quests that are given only now.
        HandOut(player);
        var told = player.Part<ToldQuests>();
        // Claimed quests are noted as told, too, and left out only afterwards. If they were
        // filtered out earlier, the next Tell would report them as news.
        var side = told.All(SideRecords(player), one => one.questTemplateId);
        player.Send(new SC_INIT_SIDEQUEST_DATA { addQuestData = side.FindAll(one => !one.rewarded) });
        player.Send(new SC_INIT_SEQUENCE_QUEST_DATA { addQuestData = told.All(SequenceRecords(player), one => one.questTemplateId) });
    }

    private void Tell(Player player)
    {
        // A quest handed out here has no entry in ToldQuests yet, so it counts as news and reaches
        // the client as a change.
        HandOut(player);
        var told = player.Part<ToldQuests>();
        if (told.News(SideRecords(player), one => one.questTemplateId) is { Count: > 0 } side)
            player.Send(new SC_CHANGE_SIDEQUEST_DATA { updateQuestData = side });
        if (told.News(SequenceRecords(player), one => one.questTemplateId) is { Count: > 0 } sequences)
            player.Send(new SC_CHANGE_SEQUENCE_QUEST_DATA { updateQuestData = sequences });
    }

    // Gives the player the first unclaimed quest of each kind of side quests and of each sequence. When all quests of a sequence are
    // claimed, its last one stays.
    private void HandOut(Player player)
    {
        var chains = player.Part<QuestChains>();
        // Grouping keeps the table's order, so the first unclaimed row of a kind is its next
        // quest. If it isn't time for that row, the kind waits; later rows aren't tried. TryAdd
        // leaves a quest that is under way alone, as replacing its state would lose its starting
        // total.
        foreach (var kind in Realm.Tables.SideQuest.QuestList.GroupBy(row => row.AttainmentId))
            if (
                kind.FirstOrDefault(row => chains.Side.GetValueOrDefault(row.TemplateId) is not { IsClaimed: true }) is { } row
                && IsTime(row)
            )
                chains.Side.TryAdd(row.TemplateId, Attainments.Start(player, row.TemplateId, row.AttainmentId));
        foreach (var sequence in Realm.Tables.SequenceQuest.SequenceList)
        {
            var current = chains.Sequences.GetValueOrDefault(sequence.TemplateId);
            // Without a current quest the place is -1, so the next is the first, at 0. After a
            // claimed quest at place 2 comes the one at 3. Past the end there is no next, and the
            // claimed state stays.
            var place = Array.FindIndex(sequence.QuestList, row => row.TemplateId == current?.TemplateId);
            if (current is not { IsClaimed: false } && sequence.QuestList.ElementAtOrDefault(place + 1) is { } next)
                chains.Sequences[sequence.TemplateId] = Attainments.Start(player, next.TemplateId, next.AttainmentId);
        }

        // A quest for level 7 is given once the player has beaten level 5. Without any trophy the
        // level is 0, which allows goals up to 2.
        bool IsTime(DataCenter.SideQuest.QuestNode row) =>
            row.AttainmentId != HillfolkAttainment
            || player.Part<Trophies>().Levels.GetValueOrDefault(ENPCType.Barbarian) >= row.GoalAmount - LevelsAhead;
    }

    private EResultCS ClaimSide(Player player, int templateId)
    {
        if (Realm.Tables.SideQuest.GetQuestNodeByIndex(templateId) is not { } row)
            return EResultCS.FailedQuestNotExist;
        if (!player.Part<QuestChains>().Side.TryGetValue(templateId, out var state))
            return EResultCS.FailedQuestNotStarted;
        // Whether the goal is reached and the reward still open is decided in here, on the stored
        // state. HandOut then goes by its claimed flag, so a refused claim doesn't move the chain
        // on.
        var result = Attainments.Claim(player, state, row.AttainmentId, row.GoalAmount, row.RewardList);
        HandOut(player);
        return result;
    }

    private EResultCS ClaimSequence(Player player, CS_SEQUENCE_QUEST_RECEIVE_REWARD message)
    {
        if (Realm.Tables.SequenceQuest.GetSequenceNodeByIndex(message.sequenceTId)?.GetQuestNodeByIndex(message.questTId) is not { } row)
            return EResultCS.FailedQuestNotExist;
        // The claim must name the sequence's current quest. If quest 12 is current, a late claim
        // for 11 is refused as not started.
        if (
            player.Part<QuestChains>().Sequences.GetValueOrDefault(message.sequenceTId) is not { } state
            || state.TemplateId != row.TemplateId
        )
            return EResultCS.FailedQuestNotStarted;
        var result = Attainments.Claim(player, state, row.AttainmentId, row.GoalAmount, row.RewardList);
        HandOut(player);
        return result;
    }

    private IEnumerable<SideQuestData> SideRecords(Player player)
    {
        foreach (var row in Realm.Tables.SideQuest.QuestList)
            if (player.Part<QuestChains>().Side.TryGetValue(row.TemplateId, out var state))
                yield return new SideQuestData
                {
                    questTemplateId = row.TemplateId,
                    attainValue = Attainments.NoteProgress(player, state, row.AttainmentId, row.GoalAmount),
                    rewarded = state.IsClaimed,
                };
    }

    /// <summary>
    /// Reads the dictionary lazily, and adding a sequence during that would throw. HandOut
    /// therefore has to be finished before these records are read.
    /// </summary>
    private IEnumerable<SequenceQuestData> SequenceRecords(Player player)
    {
        foreach (var (sequence, state) in player.Part<QuestChains>().Sequences)
            if (Realm.Tables.SequenceQuest.GetSequenceNodeByIndex(sequence)?.GetQuestNodeByIndex(state.TemplateId) is { } row)
                yield return new SequenceQuestData
                {
                    sequenceTemplateId = sequence,
                    questTemplateId = row.TemplateId,
                    attainValue = Attainments.NoteProgress(player, state, row.AttainmentId, row.GoalAmount),
                    rewarded = state.IsClaimed,
                };
    }
}
