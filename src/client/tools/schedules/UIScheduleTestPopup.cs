/*
 * One server is chosen at a time, and the list is built again when the button switches it or when
 * the schedule data changes. Rows of the two claimable types get an action that sends the matching
 * request and, on success, shows a toast. The listeners hang on the popup's disposables, while a
 * claim is started without being awaited.
 */
namespace Verdanth;

/// <summary>
/// Lists the schedules of the player's own server or of the one on which the season's kingdoms fight, and claims their rewards.
/// </summary>
public sealed class UIScheduleTestPopup : UIPopupBase
{
    [Required]
    private UIScrollListView _list;

    [Required]
    private UIORVEKButton _changeServerButton;

    [Required]
    private Label _serverIdText;

    [Required]
    private SceneObject _noData;

    private int _serverId;

    /// <summary>
    /// 0 when there is no season data.
    /// </summary>
    private static int SeasonServerId => SVSInfoManager.Instance.SeasonData?.svsServerId ?? 0;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        // Starting from 0 lets the switch below pick the first server: the season's if it has an
        // id other than 0, otherwise the player's own, because 0 then equals the season's id.
        _serverId = 0;
        OnChangeServer();
        _changeServerButton.OnClick.Listen(_disposables, OnChangeServer);
        ScheduleManager.Instance.OnChangedScheduleData.Listen(_disposables, ShowList);
    }

    private void OnChangeServer()
    {
        _serverId = _serverId == SeasonServerId ? MyCharacterContextManager.Instance.ServerOriginId : SeasonServerId;
        _serverIdText.Text = WorldUtil.WorldIdToString(_serverId, withChar: false);
        ShowList();
    }

    private void ShowList()
    {
        // Held in a local so that a claim names the server its row was listed for, even if the
        // player has switched since.
        var serverId = _serverId;
        List<ScheduleData> schedules = [.. ScheduleManager.Instance.GetScheduleDatas(serverId)];
        _noData.Active = schedules.Count == 0;
        _list.Show<UIScheduleTestRow, ScheduleData>(
            schedules,
            (row, schedule) => row.SetData(schedule, Receivable(schedule) ? () => OnReceive(schedule, serverId).Forget() : null)
        );
    }

    /// <summary>
    /// Other types get no action, and so no button. A type added here also needs its request in
    /// OnReceive, which treats everything but the daily quest as a section.
    /// </summary>
    private static bool Receivable(ScheduleData schedule) =>
        schedule.contentsType is EScheduleContentsType.EventSimpleQuest or EScheduleContentsType.EventDailyOpenQuest;

    private static async Task OnReceive(ScheduleData schedule, int serverId)
    {
        var isReceived = await (
            schedule.contentsType == EScheduleContentsType.EventDailyOpenQuest ? ReceiveQuest(schedule) : ReceiveSection(schedule)
        );
        // A refused claim ends without a message here.
        if (!isReceived)
            return;
        UIToastManager.Instance.ShowToast(
            "TostTest_1",
            $"받았습니다. contentsType : {schedule.contentsType}, templateId : {schedule.templateId}, "
                + $"contentsTemplateId : {schedule.contentsTemplateId}, serverId : {serverId}"
        );
    }

    private static async Task<bool> ReceiveQuest(ScheduleData schedule)
    {
        // The server id is looked up by the schedule's template, not taken from the server chosen
        // in the popup.
        var request = new CS_EVENT_DAILY_OPEN_QUEST_RECEIVE_REWARD
        {
            scheduleTId = schedule.templateId,
            questTId = schedule.contentsTemplateId,
            serverId = ScheduleManager.Instance.GetServerId(schedule.templateId),
        };
        // A null reply fails the pattern too and counts as not received.
        return await NetworkManager.Instance.Send<SC_EVENT_DAILY_OPEN_QUEST_RECEIVE_REWARD>(request) is { result: EResultCS.Success };
    }

    private static async Task<bool> ReceiveSection(ScheduleData schedule)
    {
        var request = new CS_EVENT_DAILY_OPEN_QUEST_RECEIVE_SECTION_REWARD
        {
            scheduleTId = schedule.templateId,
            serverId = ScheduleManager.Instance.GetServerId(schedule.templateId),
        };
        var reply = await NetworkManager.Instance.Send<SC_EVENT_DAILY_OPEN_QUEST_RECEIVE_SECTION_REWARD>(request);
        if (reply is not { result: EResultCS.Success })
            return false;
        // Only the reply tells which section was rewarded last, so the quest manager is told after
        // success and not before.
        QuestManager.Instance.ClaimEventDailyOpenSectionQuest(schedule.templateId, reply.lastRewardedSectionIndex);
        return true;
    }
}
