using DataCenter;

namespace Verdanth;

/// <summary>The academy's window: three trees of research, and below them the research that runs.</summary>
public sealed class UIResearchTreePopup : UIPopupBase
{
    /// <summary>The tabs. A research is on the tab that its row names as its category.</summary>
    public enum ETabCategory
    {
        ECONOMIC,
        MILITARY,
        RELIGION,
    }

    private static readonly string[] Titles = ["EconomicTech", "MilitaryTech", "ReligionTech"];

    [Required]
    private UITab _tab;

    // The trees, in the order of `ETabCategory`.
    [Required]
    private List<UIResearchTree> _trees;

    // The window's foot: it shows the research that runs, or `_idleText` while none runs.
    [Required]
    private UIWidgetSwitcherBoolean _progressSwitcher;

    // Shown while no research runs.
    [Required]
    private Label _idleText;

    [Required]
    private UITimeJobTimerSlider _researchProgress;

    [Required]
    private UIORVEKButton _accelerateButton;

    [Required]
    private UIORVEKButton _collectButton;

    [Required]
    private UIORVEKButton _allianceSupportRegisterButton;

    private ETabCategory _selectedTab;
    private string? _focusResearchId;

    private static ResearchManager Research => ResearchManager.Instance;

    /// <summary>Sets the research to show first. To be called before the window opens.</summary>
    public void SetData(string? focusResearchId) => _focusResearchId = focusResearchId;

    /// <summary>
    /// Opens the tab of a research, scrolls to it and highlights it. A hand points at it as soon as no other window covers it, unless the
    /// research is at its last level.
    /// </summary>
    public void FocusItem(string researchId)
    {
        var category = Research.Find(researchId)?.Node.Category;
        ActivateTab(Enum.GetValues<ETabCategory>().FirstOrDefault(tab => tab.ToString() == category, _selectedTab));
        if (_trees[(int)_selectedTab].ScrollTo(researchId) is not { } item)
            return;
        item.PlayFocusEffect();
        if (Research.Find(researchId) is { IsMaxLevel: true })
            return;
        _disposables.Run(async token =>
        {
            // Waits for the next frame, since the touch that has led here would remove the pointing hand.
            await Wait.NextFrame(token);
            await Wait.Until(() => State == EState.Opened && UIManager.Instance.GetLastOpenedPopup() == this, token);
            IndicatorManager.Instance.FocusQuest(item.Owner, effect: false, guideEffectId: researchId);
        });
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        Research.OnUpdatedObservable.Listen(_disposables, UpdateAll);
        // The player's goods decide which researches can be started.
        MyCharacterContextManager.Instance.BindResourceChanged((_, _) => ShowTree()).EndWith(_disposables);
        Research.OnTimeJobDoneObservable.Listen(_disposables, _ => CloseUnlessRead());
        _tab.OnTabItemClick.Listen(_disposables, index => OnSelectTab((ETabCategory)index));
        _accelerateButton.OnClick.Listen(_disposables, static () => UIItemUsePopup.Open(Research.RunningTimeJob));
        _collectButton.OnClick.Listen(_disposables, static () => TimeJobManager.Instance.ImmediateJob(Research.RunningTimeJob!.JobId));
        var support = AllianceManager.Instance.SupportSystem;
        support.OnUpdateMyRegisteredSupport.Listen(_disposables, UpdateAll);
        _allianceSupportRegisterButton.OnClick.Listen(_disposables, () => support.SupportRegister(Research.RunningTimeJob!.JobId).Forget());
        if (_focusResearchId is { Length: > 0 } focus)
            FocusItem(focus);
        else
            OnSelectTab(ETabCategory.ECONOMIC);
        _focusResearchId = null;
    }

    // Closes the window when a research is done, unless the player has the window of another research open above it.
    private void CloseUnlessRead()
    {
        if (UIManager.Instance.GetOpenedUI<UIResearchUpgradePopup>() is { ResearchData.IsResearchRunning: false })
            return;
        Research.FocusResearchBuildling();
        Close();
    }

    private ResearchData[] OnTab => [.. Research.AsEnumerable.Where(one => one.Node.Category == _selectedTab.ToString())];

    // Opens a tab, and scrolls to the last research in which the player has a level.
    private void OnSelectTab(ETabCategory tab)
    {
        ActivateTab(tab);
        if (OnTab.Where(static one => one.Level > 0).MaxBy(static one => one.TemplateId) is { } farthest)
            _trees[(int)tab].ScrollTo(farthest.Id);
    }

    private void ActivateTab(ETabCategory tab)
    {
        _selectedTab = tab;
        _tab.SetToggleOn((int)tab, notify: false);
        _titleText.SetTextSafe(StringTable.GetUIString(Titles[(int)tab]));
        for (var i = 0; i < _trees.Count; i++)
            _trees[i].Owner.Active = i == (int)tab;
        UpdateAll();
    }

    private void ShowTree() => _trees[(int)_selectedTab].Show(OnTab, UpgradePopupOpen);

    private void UpdateAll()
    {
        ShowTree();
        _progressSwitcher.SetActiveSwitch(Research.IsRunning);
        var knowsAll = Research.AsEnumerable.All(static one => one.IsMaxLevel);
        _idleText.Text = StringTable.GetUIString(knowsAll ? "ResearchAllKnown" : "ResearchIdle");
        _researchProgress.SetData(Research.RunningTimeJob, cancelAction: () => Close());
        _accelerateButton.Owner.Active = !Research.IsDone;
        _allianceSupportRegisterButton.Owner.Active = AllianceSupportSystem.CanRegister(Research.RunningTimeJob);
        _collectButton.Owner.Active = Research.IsDone;
    }

    private void UpgradePopupOpen(ResearchData research) =>
        UIManager.Instance.OpenPopupAsync<UIResearchUpgradePopup>("UIReserachUpgradePopup", popup => popup.SetData(research, this));
}
