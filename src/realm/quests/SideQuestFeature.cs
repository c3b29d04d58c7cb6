using NetworkMessage;

namespace Realm;

/// <summary>Quests that follow one another: the side quests, one of each attainment at a time, and the shop's sequences.</summary>
internal sealed class SideQuestFeature : Feature
{
    // A lord of the hills is named to those who have beaten the one so many levels below.
    private const string Lords = "HillfolkLevel";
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

    // A grown city's temple, and the lords that it has beaten, have long been paid for.
    public override void Grow(Player player)
    {
        foreach (var row in Realm.Tables.SideQuest.QuestList.Where(static row => row.AttainmentId is "TempleLevel" or Lords))
        {
            var quest = Attainments.Start(player, row.TemplateId, row.AttainmentId);
            quest.IsClaimed = Attainments.Progress(player, quest, row.AttainmentId, row.GoalAmount) == row.GoalAmount;
            if (quest.IsClaimed)
                player.Part<QuestChains>().Side[row.TemplateId] = quest;
        }
    }

    public override void Login(Player player)
    {
        HandOut(player);
        var told = player.Part<ToldQuests>();
        var side = told.All(SideRecords(player), one => one.questTemplateId);
        player.Send(new SC_INIT_SIDEQUEST_DATA { addQuestData = side.FindAll(one => !one.rewarded) });
        player.Send(new SC_INIT_SEQUENCE_QUEST_DATA { addQuestData = told.All(SequenceRecords(player), one => one.questTemplateId) });
    }

    private void Tell(Player player)
    {
        HandOut(player);
        var told = player.Part<ToldQuests>();
        if (told.News(SideRecords(player), one => one.questTemplateId) is { Count: > 0 } side)
            player.Send(new SC_CHANGE_SIDEQUEST_DATA { updateQuestData = side });
        if (told.News(SequenceRecords(player), one => one.questTemplateId) is { Count: > 0 } sequences)
            player.Send(new SC_CHANGE_SEQUENCE_QUEST_DATA { updateQuestData = sequences });
    }

    // Gives the first quest of each chain that has not been claimed. A sequence stays at its last.
    private void HandOut(Player player)
    {
        var chains = player.Part<QuestChains>();
        foreach (var kind in Realm.Tables.SideQuest.QuestList.GroupBy(row => row.AttainmentId))
            if (
                kind.FirstOrDefault(row => chains.Side.GetValueOrDefault(row.TemplateId) is not { IsClaimed: true }) is { } row
                && IsTime(row)
            )
                chains.Side.TryAdd(row.TemplateId, Attainments.Start(player, row.TemplateId, row.AttainmentId));
        foreach (var sequence in Realm.Tables.SequenceQuest.SequenceList)
        {
            var current = chains.Sequences.GetValueOrDefault(sequence.TemplateId);
            var place = Array.FindIndex(sequence.QuestList, row => row.TemplateId == current?.TemplateId);
            if (current is not { IsClaimed: false } && sequence.QuestList.ElementAtOrDefault(place + 1) is { } next)
                chains.Sequences[sequence.TemplateId] = Attainments.Start(player, next.TemplateId, next.AttainmentId);
        }

        bool IsTime(DataCenter.SideQuest.QuestNode row) =>
            row.AttainmentId != Lords
            || player.Part<Trophies>().Levels.GetValueOrDefault(ENPCType.Barbarian) >= row.GoalAmount - LevelsAhead;
    }

    private EResultCS ClaimSide(Player player, int templateId)
    {
        if (Realm.Tables.SideQuest.GetQuestNodeByIndex(templateId) is not { } row)
            return EResultCS.FailedQuestNotExist;
        if (!player.Part<QuestChains>().Side.TryGetValue(templateId, out var state))
            return EResultCS.FailedQuestNotStarted;
        var result = Attainments.Claim(player, state, row.AttainmentId, row.GoalAmount, row.RewardList);
        HandOut(player);
        return result;
    }

    private EResultCS ClaimSequence(Player player, CS_SEQUENCE_QUEST_RECEIVE_REWARD message)
    {
        if (Realm.Tables.SequenceQuest.GetSequenceNodeByIndex(message.sequenceTId)?.GetQuestNodeByIndex(message.questTId) is not { } row)
            return EResultCS.FailedQuestNotExist;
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
                    attainValue = Attainments.Progress(player, state, row.AttainmentId, row.GoalAmount),
                    rewarded = state.IsClaimed,
                };
    }

    private IEnumerable<SequenceQuestData> SequenceRecords(Player player)
    {
        foreach (var (sequence, state) in player.Part<QuestChains>().Sequences)
            if (Realm.Tables.SequenceQuest.GetSequenceNodeByIndex(sequence)?.GetQuestNodeByIndex(state.TemplateId) is { } row)
                yield return new SequenceQuestData
                {
                    sequenceTemplateId = sequence,
                    questTemplateId = row.TemplateId,
                    attainValue = Attainments.Progress(player, state, row.AttainmentId, row.GoalAmount),
                    rewarded = state.IsClaimed,
                };
    }
}
