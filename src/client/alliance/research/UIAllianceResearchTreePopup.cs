/*
 * Opens on a fresh reply from the server and then draws everything from Alliance.Research.
 * HandleInitialize subscribes to its two events and makes the first choice of category; tab
 * clicks, Focus and that first choice all go through Select, which sets _category and calls
 * Refresh. Refresh redraws the visible tree, the tab marks, the running research and the day's
 * donations. The upgrade window calls Focus to lead the player to a research that is still
 * missing.
 */
namespace Verdanth;

/// <summary>The window with the alliance's three research trees, the running research, and what the player has donated today.</summary>
public sealed class UIAllianceResearchTreePopup : UIAlliancePopupBase
{
    [Required]
    private UITab _tab;

    [Required]
    private UIAllianceResearchProgress _allianceResearchProgress;

    // The trees, and the marks on their tabs, in the order of `EAllianceResearchCategory`.
    private List<UIAllianceResearchTreeGroup> _treeGroups = [];
    private List<SceneObject> _recommendMarks = [];
    private Label? _todayFundingPointText;
    private UIORVEKText? _remainResetTimeText;
    private UIORVEKButton? _fundingHelpIconButton;
    private SceneObject? _idleObject;
    private EAllianceResearchCategory _category;

    private static AllianceResearch Research => Alliance.Research;

    public static async Task Open()
    {
        var reply = await UIManager.Instance.AskBeforeOpening(
            "UIAllianceResearchTreePopup",
            static () => NetworkManager.Instance.Send<SC_ALLIANCE_RESEARCH_INFO>(new CS_ALLIANCE_RESEARCH_INFO_REQUEST())
        );
        // A missing reply compares as null and opens nothing. Membership is tested after the wait,
        // since it may have ended meanwhile.
        if (reply?.result == EResultCS.Success && Alliance.IsJoined)
            _ = UIManager.Instance.OpenPopupAsync("UIAllianceResearchTreePopup");
    }

    /// <summary>Switches to the tree of a research, scrolls to the research and highlights it.</summary>
    public void Focus(AllianceResearchInfo info)
    {
        // The tree must be shown before the scroll, because its items are created by the first
        // Show inside Select.
        Select(info.Category);
        _treeGroups[(int)info.Category].ScrollTo(info.Id)?.PlayFocusEffect();
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _tab.OnTabItemClick.Listen(_disposables, tab => Select((EAllianceResearchCategory)tab));
        Research.OnUpdate.Listen(_disposables, Refresh);
        Research.OnChangedRecommendTemplateId.Listen(_disposables, _ => Refresh());
        OnClick(_fundingHelpIconButton, ExplainFunding);
        if (Research.Get(Research.RecommendTemplateId) is { } recommended)
            Focus(recommended);
        else
            Select(EAllianceResearchCategory.Development);
    }

    private void Select(EAllianceResearchCategory category)
    {
        _category = category;
        // Select is itself the handler of tab clicks, so the toggle is set without a notification.
        _tab.SetToggleOn((int)category, notify: false);
        foreach (var (index, tree) in _treeGroups.Index())
            tree.SetActiveSafe(index == (int)category);
        Refresh();
    }

    private void Refresh()
    {
        _treeGroups[(int)_category].Show(_category);
        // Stays null when no recommended research is found, and since no index equals null, every
        // mark is then off.
        var marked = Research.Get(Research.RecommendTemplateId)?.Category;
        foreach (var (index, mark) in _recommendMarks.Index())
            mark.Active = index == (int?)marked;
        var running = Research.Get(Research.Progress?.templateId ?? 0);
        _allianceResearchProgress.Set(running);
        _idleObject.SetActiveSafe(running is null);
        _todayFundingPointText.SetTextSafe(StringUtil.FormatUI("Today_FundingPoint", Research.TodayFundingPoint.ToThousandSeperated()));
        // The countdown runs to the next midnight of TimeUtil.Now: at 15:30 it has 8.5 hours left.
        _remainResetTimeText.SetTimeTextSafe(TimeUtil.Now.Date.AddDays(1));
    }

    private void ExplainFunding()
    {
        var common = AllianceResearch.Common;
        var text = StringUtil.FormatUI(
            "FundingPoint_ToolTip_Info_Text",
            common.DailyFundingRankingNode.MinimumFundingValue,
            common.WeeklyFundingRankingNode.MinimumFundingValue
        );
        UITooltip.ShowTooltip<UITooltipTitleText>(
            "ToolTip_FundingPoint_Info",
            _fundingHelpIconButton!.Owner,
            tooltip => tooltip.SetTitleText(StringUtil.FormatUI("FundingPoint_ToolTip_Info_Title"), text)
        );
    }
}
