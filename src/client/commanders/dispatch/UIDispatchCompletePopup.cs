/*
 * Fills the window in a single SetData call: the mission row goes to the info panel, the flag
 * switches the bonus label, and both lists get one item per entry of their source list.
 */
namespace Verdanth;

/// <summary>Window that shows a finished mission's commanders and rewards.</summary>
public sealed class UIDispatchCompletePopup : UIPopupBase
{
    [Required]
    private UIBaseItemList _commanderList,
        _rewardList;
    private DispatchInfo? _dispatchInfo;
    private SceneObject? _bonusLabelGO;

    public void SetData(DataCenter.Dispatch.DataNode row, IReadOnlyList<int> commanderTIds, IReadOnlyList<StuffData> rewards, bool isBonus)
    {
        _dispatchInfo?.SetData(row);
        _bonusLabelGO.SetActiveSafe(isBonus);
        // The ids are only keys, so each portrait gets its commander from CommanderManager at the
        // index that the list passes in.
        _commanderList.AddOrUpdateItems<UIStuffIconCommanderPortrait>(
            commanderTIds.Count,
            (index, portrait) => portrait.ShowCommander(CommanderManager.Instance.GetCommander(commanderTIds[index]))
        );
        _rewardList.AddOrUpdateItems<UIStuffIcon>(
            rewards.Count,
            (index, icon) => icon.SetData(rewards[index], UIStuffIconContextParams.ShowTooltipOnly).Apply()
        );
    }
}
