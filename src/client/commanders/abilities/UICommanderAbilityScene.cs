/*
 * Builds one tree for each of the commander's ability groups and keeps them all, showing just the
 * selected one. Tabs and groups are paired by position, while trees are looked up by group row.
 * UpdateProperty refreshes points, tabs and the hidden trees too, so OnSelectGroup only has to
 * switch what is visible. Resetting is left to UIAbilityResetPopup.
 */
using DataCenter;
using GroupRow = DataCenter.CommanderAbilityGroup.DataNode;

namespace Verdanth;

/// <summary>A commander's ability trees, one at a time, and the points to spend on them.</summary>
public sealed class UICommanderAbilityScene : UICommanderBaseScene
{
    private readonly Dictionary<GroupRow, UICommanderAbilityGroup> _trees = [];

    [Required]
    private SceneObject _rootGruop;

    [Required]
    private UIORVEKButton _helpButton,
        _resetButton;

    [Below]
    private List<UICommanderAbilityTapItem> _tabs = [];
    private UIStuffIconCommanderPortrait? _portrait;
    private Label? _txtmCount,
        _txtmTotalCount;
    private GroupRow? _selected;

    /// <summary>
    /// Built anew on each read. Its order decides which tab stands for which group, so it must stay
    /// the same between reads.
    /// </summary>
    private GroupRow[] Groups => [.. Commander.GetAbilityGroupNodes()];

    protected override void SubscribeEvents()
    {
        base.SubscribeEvents();
        OnTap(_helpButton, OnHelpIconClicked);
        OnTap(_resetButton, OnResetClicked);
        foreach (var tab in _tabs)
            tab.OnClick.Listen(_subscriptions, () => OnTabClicked(tab));
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        // Undone by Reset in HandleClose; keep the two together.
        Stage?.CommanderInstance?.Clear_Scene();
        foreach (var group in Groups)
        {
            var template = Assets.Get<Template>(group.AbilityTemplatePath).EndWith(Life).Value;
            // A tree that can't be created is left out of the dictionary, and the later loops
            // simply pass over it.
            if (UIManager.Instance.Create<UICommanderAbilityGroup>(template, _rootGruop) is { } tree)
                _trees[group] = tree;
        }
        // The trees must exist before this call, which fills them; selecting comes last and shows
        // the first one. With no groups the selection is null and no tab is marked.
        UpdateProperty();
        OnSelectGroup(Groups.FirstOrDefault());
    }

    protected override void HandleClose()
    {
        base.HandleClose();
        Stage.OrNull()?.CommanderInstance?.Reset();
    }

    protected override void UpdateProperty()
    {
        var (remaining, available) = (Commander.GetRemainAbilityPoint(), Commander.GetAvailableAbilityPoint());
        _portrait?.ShowCommander(Commander, showLevel: true);
        _txtmCount.SetTextSafe($"{remaining}");
        _txtmTotalCount.SetTextSafe($"/ {available}");
        // When the remaining points equal the available ones, nothing has been spent and there is
        // nothing to reset.
        _resetButton.State = NormalIf(remaining != available);
        _tabs.ShowEach(Groups, (tab, group) => tab.UpdateAbilityProperties(Commander, group));
        foreach (var (group, tree) in _trees)
            tree.UpdateProperty(Commander, group.Id);
    }

    private void OnTabClicked(UICommanderAbilityTapItem tab)
    {
        var group = Groups[_tabs.IndexOf(tab)];
        // The first tap on a tab selects its tree; a tap on the tab already selected explains the
        // tree.
        if (group == _selected)
            UICommanderAbilityIcon.ShowGroupTooltip(tab.Owner, group.Id);
        else
            OnSelectGroup(group);
    }

    private void OnSelectGroup(GroupRow? selected)
    {
        _selected = selected;
        foreach (var (tab, group) in _tabs.Zip(Groups))
            tab.OnSelected(group == selected);
        foreach (var (group, tree) in _trees)
            tree.OnGroupSelect(group == selected);
    }

    private void OnResetClicked()
    {
        // A dimmed button still gets here, which lets the player learn why a reset is refused.
        if (_resetButton.State == EUIButtonState.Dimmed)
            UIToastManager.Instance.ShowToast("FailedAbilityReset");
        else
            UIAbilityResetPopup.Open(Commander);
    }

    private void OnHelpIconClicked()
    {
        var available = Commander.GetAvailableAbilityPoint();
        // Adds up the points gained at each grade from 1 to the present one; the rest of the
        // available points is shown as coming from levels. If three grades gave 1, 2 and 2 and 12
        // points are available, 5 count for grades and 7 for levels.
        var ofGrades = Enumerable.Range(1, Commander.Grade).Sum(grade => new GradeGains(Commander, grade).AbilityPoints);
        var text = string.Join(
            '\n',
            StringTable.GetUIString("TooltipDescAbilityPoint"),
            "",
            StringUtil.FormatUI("TooltipDescAbilityPointOwnAmount", Commander.GetRemainAbilityPoint()),
            "",
            StringUtil.FormatUI("TooltipDescAbilityPointTotalAmount", available),
            StringUtil.FormatUI("TooltipDescAbilityPointLevelAmount", available - ofGrades),
            StringUtil.FormatUI("TooltipDescAbilityPointGradeAmount", ofGrades)
        );
        UITooltip.ShowTooltip<UITooltipTitleText>(
            "Tooltip_AbilityPointInfo",
            _helpButton.Owner,
            tooltip => tooltip.SetTitleText(StringTable.GetUIString("TooltipTitleAbilityPoint"), text)
        );
    }
}
