/*
 * Collects the commanders for one mission and starts it. SetData must supply the mission before
 * HandleInitialize, which otherwise sets up neither the list nor the button. Each tap on a
 * commander goes to OnSelectedCommander, which updates _selected and has Refresh redraw the window
 * from it. The start button leads to OnClickedDispatchStart, which closes the window only after
 * the server has accepted the mission.
 */
using MissionRow = DataCenter.Dispatch.DataNode;

namespace Verdanth;

/// <summary>
/// Window in which the player picks the commanders for a mission, exactly as many as it requires. Those away on a mission are listed last.
/// </summary>
public sealed class UIDispatchCommanderSelectPopup : UIPopupBase
{
    /// <summary>
    /// Template ids in the order of selection, without duplicates and never more than the mission's
    /// CommanderCount, because only OnSelectedCommander adds to it.
    /// </summary>
    private readonly List<int> _selected = [];

    [Required]
    private DispatchInfo _dispatchInfo;

    [Required]
    private UIBaseItemList _commanderList;

    [Required]
    private UICostButtonWidget _dispatchStartWidget;
    private SceneObject? _noticeGO;
    private Label? _selectedCount;
    private MissionRow? _dataNode;

    private static DispatchControl Missions => DispatchControl.Instance;

    public void SetData(MissionRow row) => _dataNode = row;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _selected.Clear();
        if (_dataNode is not { } row)
            return;
        _dispatchInfo.SetData(row);
        _dispatchStartWidget.Button.OnClick.Listen(_disposables, () => OnClickedDispatchStart(row).Forget());
        MyCharacterContextManager.Instance.BindResourceChanged((_, _) => Refresh(row)).EndWith(_disposables);
        Refresh(row);
    }

    private void Refresh(MissionRow row)
    {
        var cost = row.DispatchCostNode;
        // True sorts above false, so free commanders come first. The sort is stable, so the order
        // by rarity from GetCommanderDataList survives within both groups.
        var commanders = DispatchControl
            .GetCommanderDataList(row.MinCommanderRarity, row.MinCommanderGrade)
            .OrderByDescending(static one => Missions.IsDispatchableCommander(one.TemplateId))
            .ToArray();
        _commanderList.AddOrUpdateItems<UIDispatchCommanderListItem>(
            commanders.Length,
            (index, item) =>
                item.SetData(commanders[index], _selected.Contains(commanders[index].TemplateId), one => OnSelectedCommander(row, one))
        );
        _noticeGO.SetActiveSafe(commanders.Length == 0);
        _selectedCount.SetTextSafe(StringUtil.FormatUI("Dispatch_Chosen", _selected.Count, row.CommanderCount));
        _dispatchStartWidget.SetCost(new(cost, UIStuffIconContextParams.UseColorOnly));
        _dispatchStartWidget.Button.State = _selected.Count == row.CommanderCount ? EUIButtonState.Normal : EUIButtonState.Dimmed;
    }

    private void OnSelectedCommander(MissionRow row, CommanderData commander)
    {
        // Checked before the selection, so a commander who is away is never added. A tap on a
        // selected one removes it even when the count is full; with a CommanderCount of 3, a
        // fourth is refused until one is removed.
        if (!Missions.IsDispatchableCommander(commander.TemplateId))
            UIToastManager.Instance.ShowToast("Failed_DispatchCommanderSelect_DispatchProgress");
        else if (_selected.Contains(commander.TemplateId))
            _selected.Remove(commander.TemplateId);
        else if (_selected.Count < row.CommanderCount)
            _selected.Add(commander.TemplateId);
        else
            UIToastManager.Instance.ShowToast("Failed_DispatchCommanderSelect_CommanderCountOver");
        Refresh(row);
    }

    private async Task OnClickedDispatchStart(MissionRow row)
    {
        if (IsClosingOrClosed)
            return;
        if (_selected.Count < row.CommanderCount)
        {
            UIToastManager.Instance.ShowToast("Failed_DispatchStart_CommanderCount");
            return;
        }
        // A true result ends the attempt before anything is sent, and the selection stays as it
        // is.
        if (UIItemUsePopupHelper.OpenCurrencyChargePopup(nameof(EPointType.ActionPoint), row.DispatchCostNode.StuffAmount))
            return;
        // RequestDispatchStart copies the ids before it waits, so later taps don't alter the
        // request. The second test keeps the window open if it has been given another mission
        // meanwhile.
        if (await Missions.RequestDispatchStart(row, _selected) && row == _dataNode)
            Close();
    }
}
