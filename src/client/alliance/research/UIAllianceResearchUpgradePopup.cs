/*
 * Draws one research, looked up anew through Info on each Refresh, so the window itself stores
 * just the template id and which page is shown. Open syncs the alliance currency first and hands
 * over the id, which must be set before HandleInitialize makes the first Refresh. Afterwards
 * changes in research, recommendation, currency or membership, and TurnPage, all lead back to
 * Refresh, which calls ShowEffects for the values per level and ShowState for the panels,
 * conditions and costs. StartResearch and Recommend send requests to the server; the first does
 * nothing with the reply itself.
 */
using DataCenter;
using static Verdanth.AllianceResearch;

namespace Verdanth;

/// <summary>The window of one alliance research: what it gives, and what its next level still needs.</summary>
public sealed class UIAllianceResearchUpgradePopup : UIAlliancePopupBase
{
    [Required]
    private UIBaseItemList _statItemSetter;

    [Required]
    private UIBaseItemList _conditionResourceItemSetter;

    [Required]
    private UIBaseItemList _lockedCostItemSetter;

    [Required]
    private UIBaseItemList _conditionResearchItemSetter;

    [Required]
    private UIBaseItemList _levelTable;

    [Required]
    private UIAllianceResearchFundingPanel _funding;

    [Required]
    private UIAllianceResearchProgress _progress;
    private Picture? _iconImage;
    private Label? _levelText,
        _researchDescText;
    private UIORVEKText? _researchTimeText;
    private UIORVEKButton? _statPanelButton,
        _researchButton,
        _recommendButton;
    private SceneObject? _upgradePage,
        _lockedPanel,
        _costPanel,
        _maxLevelPanel,
        _recommendedMark;

    private int _templateId;
    private bool _showsAllLevels;

    private AllianceResearchInfo? Info => Alliance.Research.Get(_templateId);

    public static async Task Open(int templateId)
    {
        // Membership is tested after the sync, since it may have ended during the wait.
        if (
            await UIManager.Instance.WaitBeforeOpening("UIAllianceResearchUpgradePopup", Alliance.RequestSyncAllianceCurrency)
            && Alliance.IsJoined
        )
            _ = UIManager.Instance.OpenPopupAsync<UIAllianceResearchUpgradePopup>(
                "UIAllianceResearchUpgradePopup",
                popup => popup._templateId = templateId
            );
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        Alliance.Research.OnUpdate.Listen(_disposables, Refresh);
        Alliance.Research.OnChangedRecommendTemplateId.Listen(_disposables, _ => Refresh());
        Alliance.OnUpdateAllianceCurrenciesEvent.Listen(_disposables, Refresh);
        // The player's rank may change while the window is open, and with it the right to start a research.
        Alliance.OnChangeMemberEvent.Listen(_disposables, _ => Refresh());
        OnClick(_researchButton, StartResearch);
        OnClick(_recommendButton, Recommend);
        OnClick(_statPanelButton, TurnPage);
        Refresh();
    }

    private void TurnPage()
    {
        _showsAllLevels = !_showsAllLevels;
        Refresh();
    }

    private void Refresh()
    {
        // An unknown id leaves the window as it was last drawn.
        if (Info is not { } info)
            return;
        var isRecommended = Alliance.Research.RecommendTemplateId == info.TemplateId;
        _titleText.SetTextSafe(info.Name);
        _iconImage.SetSpriteSafe(info.Icon);
        _researchDescText.SetTextSafe(info.Desc);
        _levelText.SetTextSafe(StringUtil.FormatUI("AllianceResearchLevel_Progress", info.Level, info.MaxLevel));
        _recommendedMark.SetActiveSafe(isRecommended);
        _recommendButton.SetActiveSafe(
            !isRecommended && !info.IsMaxLevel && Alliance.May(EAllianceAuthority.AllianceRecommendResearchFunding)
        );
        _statPanelButton?.Text = _showsAllLevels
            ? StringUtil.FormatUI("AllianceResearch_Back")
            : StringUtil.FormatUI("AllianceResearch_AllLevels");
        _upgradePage.SetActiveSafe(!_showsAllLevels);
        _levelTable.SetActiveSafe(_showsAllLevels);
        ShowEffects(info);
        ShowState(info);
    }

    private void ShowEffects(AllianceResearchInfo info)
    {
        var (now, next) = (info.EffectsOf(info.LevelDataNode), info.EffectsOf(info.NextLevelDataNode));
        // At the maximum level the present effects are listed, so the gains below come out as 0.
        var lines = info.IsMaxLevel ? now : next;
        _statItemSetter.AddOrUpdateItems<UIStatItem>(
            lines.Count,
            (i, line) =>
            {
                // Effects are matched by name, not by position. An effect that goes from 5 to 8
                // gets a before of 5 and a gain of 3. One that falls from 8 to 5 has a gain of -3,
                // but its text is made from 3, so SetGain receives the sign through the number
                // alone.
                var before = lines[i] with { Value = now.Find(one => one.Name == lines[i].Name).Value };
                var gain = lines[i].Value - before.Value;
                line.SetGain(before.Name, before.Text, gain, (lines[i] with { Value = Math.Abs(gain) }).Text);
            }
        );
        var levels = info.Levels.ToList();
        // The header takes its names from one level's effects, so the columns line up only while
        // EffectsOf returns the effects of each level in the same order.
        List<string[]> table =
        [
            [StringUtil.FormatUI("Level"), .. lines.Select(static effect => effect.Name)],
        ];
        table.AddRange(
            levels.Select(level => info.EffectsOf(level).Select(static effect => effect.Text).Prepend($"{level.Level}").ToArray())
        );
        // Row 0 is the header, so row i belongs to levels[i - 1]: if the levels start at 1, a
        // research at level 3 has row 3 highlighted.
        _levelTable.AddOrUpdateItems<UIStringListWidget>(
            table.Count,
            (i, row) => row.SetData(table[i], highlight: i > 0 && levels[i - 1].Level == info.Level)
        );
    }

    private void ShowState(AllianceResearchInfo info)
    {
        var state = info.State;
        // Each part answers to different states, so at most one of the five below is given
        // something to show.
        _lockedPanel.SetActiveSafe(state is ItemState.Private or ItemState.NonResearchable);
        _costPanel.SetActiveSafe(state == ItemState.Wait);
        _maxLevelPanel.SetActiveSafe(state == ItemState.MaxLevel);
        _funding.Set(state == ItemState.Funding ? info : null);
        _progress.Set(state == ItemState.Progress ? info : null);

        // Cut to a configured maximum, so further conditions may appear only after the first ones
        // are met.
        var missing = info
            .Conditions.Where(level => !info.IsReached(level))
            .Take(AllianceResource.Instance.ResearchConditionMaxCount)
            .ToList();
        _conditionResearchItemSetter.AddOrUpdateItems<UIAllianceChoiceItem>(
            missing.Count,
            (i, item) =>
            {
                var needed = Alliance.Research.Get(missing[i].ResearchId)!;
                item.SetData(
                    StringTable.GetAllianceResearchLevelNameString(missing[i].Id) ?? "",
                    needed.Icon,
                    isChosen: false,
                    () => LeadTo(needed)
                );
            }
        );
        var costs = info.NextLevelDataNode?.ResearchCostList ?? [];
        // In the state Wait the costs fill one list, otherwise the other; the list not chosen is
        // left untouched.
        var costIcons = state == ItemState.Wait ? _conditionResourceItemSetter : _lockedCostItemSetter;
        costIcons.AddOrUpdateItems<UICostIcon>(costs.Length, (i, icon) => icon.SetCost(costs[i]));
        _researchTimeText.SetTimeTextSafe(info.ResearchTime);
        // The state covers the right and the running research, not the price, which StartResearch
        // checks when the button is pressed.
        _researchButton.SetStateSafe(StateOf(Alliance.May(EAllianceAuthority.AllianceResearch) && !Alliance.Research.Progressed));
    }

    private void LeadTo(AllianceResearchInfo needed)
    {
        // With the tree window not open, closing is all that happens.
        Close();
        UIManager.Instance.GetOpenedUI<UIAllianceResearchTreePopup>()?.Focus(needed);
    }

    private void StartResearch()
    {
        // No research or no further level means there is nothing to start. The tests below go from
        // the right to the running research to the price, and the player is told of the first that
        // fails.
        if (Info is not { NextLevelDataNode: { } next })
            return;
        if (!Alliance.May(EAllianceAuthority.AllianceResearch))
            UIManager.Instance.ShowServerError(EResultCS.FailedAllianceAuthorityCheckAllianceResearch);
        else if (Alliance.Research.Progressed)
            Toast("Fail_InProgress_AllianceResearch");
        else if (!next.ResearchCostList.All(static cost => StuffUtil.IsEnoughStuff(cost)))
            Toast("Fail_NeedCost_AllianceResearch");
        else
            NetworkManager
                .Instance.Send<SC_ALLIANCE_RESEARCH_START>(
                    new CS_ALLIANCE_RESEARCH_START { templateId = _templateId, level = (byte)next.Level }
                )
                .Forget();
    }

    private async Task Recommend()
    {
        var reply = await NetworkManager.Instance.Send<SC_ALLIANCE_RECOMMEND_RESERACH_FUNDING_SET>(
            new CS_ALLIANCE_RECOMMEND_RESERACH_FUNDING_SET { researchTemplateId = _templateId }
        );
        if (reply is null)
            Toast("FailedFundingRecommend_PacketDelay");
        // A missing reply also ends here, after its toast; a refusal by the server ends without
        // one.
        if (reply?.result != EResultCS.Success)
            return;
        Alliance.Research.RecommendTemplateId = _templateId;
        Toast("Success_FundingRecommend");
    }
}
