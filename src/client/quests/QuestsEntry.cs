/*
 * Routes quest messages from the server to the one `QuestManager`, which holds the state; nothing
 * is kept here. `Bind` ties each message type to one manager call, and that call stores the
 * records and, for most kinds, refreshes the badges. `Start` registers the shortcut that opens the
 * story's popup, and `Arrived` starts the mission indicator.
 */
namespace Verdanth.Entries;

/// <summary>Sets up side quests, the tasks of the day, the story, and the quests of events and of the battle pass.</summary>
internal sealed class QuestsEntry : GameFeature
{
    /// <summary>
    /// Read anew at each use, so a handler fetches the manager when its message arrives, not when
    /// `Bind` runs.
    /// </summary>
    private static QuestManager Quests => QuestManager.Instance;

    protected override void Bind()
    {
        On<SC_INIT_SIDEQUEST_DATA>(message => Quests.InitailizeSideQuests(message.addQuestData));
        On<SC_CHANGE_SIDEQUEST_DATA>(message => Quests.UpdateSideQuests(message.updateQuestData));
        On<SC_DAILY_QUEST_RESET_INFO>(message => Quests.InitializeDailyQuestGroup(message.templeLevel));
        On<SC_INIT_DAILY_QUEST_DATA>(message => Quests.InitailizeDailyQuests(message.addQuestData));
        On<SC_CHANGE_DAILY_QUEST_DATA>(message => Quests.UpdateDailyQuests(message.updateQuestData));
        On<SC_INIT_SEQUENCE_QUEST_DATA>(message => Quests.GetSequenceQuests().Initialize(message.addQuestData));
        On<SC_CHANGE_SEQUENCE_QUEST_DATA>(message => Quests.GetSequenceQuests().Update(message.updateQuestData));
        On<SC_INIT_GUIDE_MISSION_ATTAIN>(message => Quests.GetGuideMissions().Initialize(message));
        On<SC_CHANGE_GUIDE_MISSION_ATTAIN>(message => Quests.GetGuideMissions().UpdateData(message.updateAttainData));
        On<SC_GUIDE_MISSION_CHAPTER_RECEIVE_REWARD>(message =>
            Quests.GetGuideMissions().OnSC_GUIDE_MISSION_CHAPTER_RECEIVE_REWARD(message)
        );
        // Both battle pass messages share one method, so the first does not clear the list: it
        // adds unclaimed missions that are missing and updates the rest. An empty list changes
        // nothing, nor do records that come while no pass has a mission group.
        On<SC_INIT_BATTLE_PASS_ATTAIN>(message => Quests.UpdateBattlePassQuests(message.initAttainData));
        On<SC_CHANGE_BATTLE_PASS_ATTAIN>(message => Quests.UpdateBattlePassQuests(message.updateAttainData));
        On<SC_INIT_EVENT_STAGE_RANKING_ATTAIN>(message => Quests.UpdateStageRankingQuests(message.initAttainData));
        On<SC_CHANGE_EVENT_STAGE_RANKING_ATTAIN>(message => Quests.UpdateStageRankingQuests(message.updateAttainData));
        On<SC_INIT_EVENT_SWITCH_POINT_ATTAIN>(message => Quests.UpdateSwitchPointQuests(message.initAttainData));
        On<SC_CHANGE_EVENT_SWITCH_POINT_ATTAIN>(message => Quests.UpdateSwitchPointQuests(message.updateAttainData));
        // Simple and daily reset events share one container in the manager, but their record types
        // differ, hence the separate calls.
        On<SC_INIT_EVENT_SIMPLE_QUEST_ATTAIN>(message => Quests.UpdateEventSimpleQuests(message.initAttainData));
        On<SC_CHANGE_EVENT_SIMPLE_QUEST_ATTAIN>(message => Quests.UpdateEventSimpleQuests(message.updateAttainData));
        On<SC_INIT_EVENT_DAILY_RESET_QUEST_ATTAIN>(message => Quests.UpdateEventDailyResetQuests(message.initAttainData));
        On<SC_CHANGE_EVENT_DAILY_RESET_QUEST_ATTAIN>(message => Quests.UpdateEventDailyResetQuests(message.updateAttainData));
        On<SC_INIT_EVENT_DAILY_OPEN_QUEST_ATTAIN>(message => Quests.UpdateEventDailyOpenQuests(message.initAttainData));
        On<SC_CHANGE_EVENT_DAILY_OPEN_QUEST_ATTAIN>(message => Quests.UpdateEventDailyOpenQuests(message.updateAttainData));
        // Needs the event's chests to be in place, since only existing ones are marked. A last
        // index of 1 marks the first two as claimed, and -1 marks none.
        On<SC_INIT_EVENT_DAILY_QUEST_INFO>(message => Quests.InitializeEventDailyOpenSectionQuest(message.rewardInfoList));
    }

    public override void Start() =>
        ShortcutManager.Instance.On(
            ShortcutManager.EShortcutCommand.OpenGuideMissionPopup,
            static item =>
                UIManager.Instance.OpenPopupAsync<UIGuideMissionPopup>(
                    "UIGuideMissionPopup",
                    popup =>
                    {
                        // If the first parameter is not a number, the popup still opens, but
                        // without `SetData`.
                        if (Util.TryParse(item.Param(0), out int templateId))
                            popup.SetData(templateId, item.Param(1));
                    }
                )
        );

    public override void Arrived() => Quests.InitializeGuideMissionIndicator();
}
