/*
 * Shows one research and lets the player start its next level. SetData must come before the window
 * opens, because HandleInitialize draws the fixed parts once and then subscribes to research, stat
 * and job events. Those events lead back to UpdateAll, which redraws the rest from the current
 * state and chooses between the unmet conditions, the start offer and the progress of the running
 * job. Starting goes through ResearchManager.StartUpgrade, and a need that is clicked can lead
 * back to the tree window.
 */
using DataCenter;
using R3;
using LevelRow = DataCenter.ResearchLevel.DataNode;

namespace Verdanth;

/// <summary>
/// The window of one research: what its next level gives, costs and needs, the buttons that start it, and its progress while it runs.
/// </summary>
public sealed class UIResearchUpgradePopup : UIPopupBase
{
    private readonly AssetSlot<Sprite> _sprite = new();

    [Required]
    private Picture _icon;

    [Required]
    private Label _nameText;

    [Required]
    private Label _levelText;

    [Required]
    private Label _aboutText;

    [Required]
    private UIBaseItemList _researchStatItemList;

    [Required]
    private UIWorkStartPanel _start;

    // The heading above what the next level gives.
    [Required]
    private SceneObject _nextLevel;

    [Required]
    private SceneObject _conditionPanel;

    // The heading above the conditions. It says that the research is still locked, or that its next level needs them first.
    [Required]
    private Label _conditionPanelStringText;

    [Required]
    private UIBaseItemList _researchUpgradeConditions;

    [Required]
    private UILaterCosts _laterCosts;

    [Required]
    private SceneObject _maxLevelObject;

    [Required]
    private UIPanelSwitch _sides;

    [Required]
    private UIBuildingLevelTable _levels;

    private UIResearchTreePopup? _tree;

    public ResearchData? ResearchData { get; private set; }

    private static ResearchManager Research => ResearchManager.Instance;

    /// <summary>
    /// Sets the research. To be called before the window opens. `tree` is the window in which the needed researches are shown; null for
    /// none.
    /// </summary>
    public void SetData(ResearchData research, UIResearchTreePopup? tree) => (ResearchData, _tree) = (research, tree);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        // Without a research the window stays unfilled and subscribes to nothing.
        if (ResearchData is not { } research)
            return;
        _icon.Sprite = _sprite.Get($"icons/{research.Node.Icon}", Use);
        _nameText.Text = research.Name;
        _aboutText.Text = StringTable.GetResearchDescString(research.Id);
        Research.OnUpdatedObservable.Listen(_disposables, () => UpdateAll(research));
        StatManager.Instance.StatChanged.Subscribe(_disposables, _ => UpdateAll(research));
        Research.OnTimeJobDoneObservable.Listen(_disposables, CloseIfOwn);
        // The table is filled only when the info side opens, so it marks the level that the player
        // has at that moment.
        _sides.OnInfoOpening.Listen(
            _disposables,
            () => _levels.SetData([.. research.Levels.Select(static row => LineOf(row)!)], research.Level)
        );
        UpdateAll(research);
    }

    private void UpdateAll(ResearchData research)
    {
        _levelText.Text = StringUtil.FormatUI("ResearchLevelOf", research.Level, research.MaxLevel);
        UIStatItem.ShowGains(_researchStatItemList, LineOf(research.LevelNode), LineOf(research.NextLevelNode));
        // A running research lists no needs, so an unmet condition cannot hide the start panel,
        // which shows its progress. Otherwise one unmet condition makes `isBarred` true: the
        // condition panel appears and the start panel goes.
        var needs = research.IsResearchRunning ? [] : UnmetConditions(research);
        var isBarred = needs.Count > 0 || !research.IsResearchCondition;
        _maxLevelObject.Active = research.IsMaxLevel;
        _nextLevel.Active = !research.IsMaxLevel;
        // At the last level this panel, the next-level heading and the start panel are all hidden,
        // and `_maxLevelObject` is shown instead.
        _conditionPanel.Active = isBarred && !research.IsMaxLevel;
        _conditionPanelStringText.Text = StringTable.GetUIString(research.IsResearchCondition ? "NeedsFirst" : "ResearchLevelIsLocked");
        UIPrerequisiteItem.ShowAll(_researchUpgradeConditions, needs, () => Close());
        _start.Owner.Active = !isBarred && !research.IsMaxLevel;
        _laterCosts.SetData(research.NextLevelNode?.ResearchCostList ?? [], research.NextLevelSeconds);
        // Follows the job if it belongs to this research. In the other branch this research is not
        // running, so `Research.IsRunning` means that another one occupies the academy, and the
        // offer carries the reason for refusing a timed start.
        if (research.IsResearchRunning)
            _start.Follow(Research.RunningTimeJob!, canceled: () => Close());
        else if (research.NextLevelNode is { } next)
            _start.Offer(
                new WorkOffer("Research", next.ResearchCostList, research.NextLevelSeconds, Start)
                {
                    TimedRefusal = Research.IsRunning ? "ServerError_FailedResearchLevelUpAlreadyResearching" : null,
                }
            );

        Task Start(bool instant)
        {
            // Calling StartUpgrade before Close passes the request on while the window is still
            // open; the returned task ends with the server's reply. An instant purchase leaves the
            // window open.
            var start = Research.StartUpgrade(research, instant);
            // Closes the window before the news of the job can redraw it.
            if (!instant)
                Close();
            return start;
        }
    }

    /// <summary>
    /// Turns each unmet condition into an entry with an icon, a name and a click action. A building
    /// level is looked at first, then a research level; a condition that yields neither adds no
    /// entry.
    /// </summary>
    private List<Prerequisite> UnmetConditions(ResearchData research)
    {
        List<Prerequisite> needs = [];
        foreach (var condition in research.ResearchLevelConditions.Where(static one => !one.Condition))
        {
            if (condition.BuildlingLevelData is { } level)
            {
                var building = Prerequisite.Of(level);
                // Combined delegates run in order, so the tree window closes before the building's
                // own action runs.
                needs.Add(building with { Go = CloseTree + building.Go });
            }
            else if (condition.ResearchLevelData is { } need && Research.Find(need.ResearchId) is { } other)
            {
                var name = StringUtil.FormatUI("Research_LevelName", need.Level, other.Name);
                // Looks up the tree only when clicked; if there is none by then, nothing is
                // focused.
                needs.Add(new Prerequisite($"icons/{other.Node.Icon}", name, () => _tree.OrNull()?.FocusItem(other.Id)));
            }
        }
        return needs;
    }

    /// <summary>
    /// Another research can finish while this window is open, and then it stays.
    /// UIResearchTreePopup.CloseUnlessRead keeps the tree open in the same case.
    /// </summary>
    private void CloseIfOwn(ResearchJob done)
    {
        if (done.ResearchTempleteId == ResearchData?.TemplateId)
            Close();
    }

    private void CloseTree() => _tree.OrNull()?.Close();

    /// <summary>
    /// Passes null through, so that UpdateAll can hand over a missing current or next level
    /// unchecked.
    /// </summary>
    private static UIBuildingLevelTable.Line? LineOf(LevelRow? row) => row is null ? null : new(row.Level, row.StatDataList, row.GodPower);
}
