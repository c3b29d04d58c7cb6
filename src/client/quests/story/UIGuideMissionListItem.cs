/*
 * Fills one mission's row in the story's window and hands taps on its buttons to the actions that
 * came with the mission. SetData shows or hides each part from the mission's state, while
 * CheckBindings connects the buttons. The click handlers read `_actions` only when tapped, so a
 * later SetData changes what they do without binding again. The quest pointer depends on both
 * SetData and the forced tutorial, so either one leads to SetQuestPointer.
 */
using static Verdanth.QuestButtonActionsParam;

namespace Verdanth;

/// <summary>The row of a mission in the story's window.</summary>
public sealed class UIGuideMissionListItem : UIWidget, IQuestRow
{
    private const int MAX_REWARD_COUNT = 6;

    private Label? _missionNameText;
    private Label? _questNumberTagText;
    private Label? _lockText;
    private Slider? _bar;
    private AlphaGroup? _dimmed;
    private UIBaseItemList? _rewardItemList;
    private UIORVEKButton? _shortcutButton;
    private UIORVEKButton? _rewardButton;
    private UIORVEKButton? _completeButton;
    private UIORVEKButton? _lockUI;
    private SceneObject? _fxCanReceive;
    private SceneObject? _highLight;
    private SceneObject? _questPointer;
    private GuideEffect? _guideEffectGuide;
    private GuideEffect? _guideEffectReceive;

    private QuestButtonActionsParam? _actions;
    /// <summary>
    /// Kept from the last SetData, so that the pointer can be worked out again when the forced
    /// tutorial ends.
    /// </summary>
    private bool _isPointedQuest;

    public void SetData(GuideMissionAttainmentData mission, QuestButtonActionsParam actions, bool isHighlighted, bool isPointed)
    {
        _actions = actions;
        _missionNameText.SetTextSafe(mission.Name);
        _questNumberTagText.SetTextSafe(mission.QuestNumberTag);
        _lockText.SetTextSafe(StringUtil.FormatUI("GuideMission_After", mission.Previous?.QuestNumberTag));
        _bar.SetValueSafe(mission.Share);
        if (_dimmed.IsAlive())
            _dimmed.Alpha = mission.IsRewareded || mission.Locked ? 0.6f : 1;
        _rewardItemList.ShowRewards(mission.RewardStuffParams.Take(MAX_REWARD_COUNT));
        _lockUI.SetActiveSafe(mission.Locked);
        // A mission in progress without a shortcut command gets no button here, since an empty or
        // null command fails the pattern.
        _shortcutButton.SetActiveSafe(mission is { State: EQuestState.Progress, Locked: false, ShortcutCommand.Length: > 0 });
        _rewardButton.SetActiveSafe(mission.IsClaimable);
        _fxCanReceive.SetActiveSafe(mission.IsClaimable);
        _completeButton.SetActiveSafe(mission.IsRewareded);
        _highLight.SetActiveSafe(isHighlighted);
        _isPointedQuest = isPointed;
        SetQuestPointer();
        // The ids carry the template id, so they must change with the mission: template 1203 gives
        // "Guide_1203" and "Receive_1203".
        _guideEffectGuide.OrNull()?.ChangeGuideId($"Guide_{mission.TemplateId}");
        _guideEffectReceive.OrNull()?.ChangeGuideId($"Receive_{mission.TemplateId}");
    }

    public void PlayRewardTrail() => _rewardItemList.PlayTrails();

    protected override void CheckBindings()
    {
        base.CheckBindings();
        _shortcutButton?.OnClick.Listen(Life, () => _actions?.DoAction(ButtonState.Shortcut));
        _rewardButton?.OnClick.Listen(Life, () => _actions?.DoAction(ButtonState.Complete));
        _completeButton?.OnClick.Listen(Life, () => _actions?.DoAction(ButtonState.Rewarded));
        // Needs no entry in `_actions`, because the answer is the same for every locked mission.
        _lockUI?.OnClick.Listen(Life, static () => UIToastManager.Instance.ShowToast("FailedShortcutGuideMission"));
        ForcedTutorialManager.Instance.FoceTutorialEnd.Listen(Life, SetQuestPointer);
    }

    // Hides the hand during the forced tutorial, which points at the mission with a hand of its own.
    private void SetQuestPointer() => _questPointer.SetActiveSafe(_isPointedQuest && !ForcedTutorialManager.IsLeading);
}
