/*
 * Turns a quest's state into one visible button and routes each press to the caller's actions.
 * SetData stores the quest and the actions, and UpdateProperty then chooses the button from the
 * stored quest. The listeners from CheckBindings read those fields at the moment of the press, so
 * a group that is given another quest acts on the new one.
 */
using DataCenter;
using static Verdanth.QuestButtonActionsParam;

namespace Verdanth;

/// <summary>
/// Shows the one button that fits the quest's state, and runs the given action when it is pressed. A template may leave out any of the
/// buttons.
/// </summary>
public sealed class UIQuestButtonGroup : UIWidget
{
    private UIORVEKButton? _shortcut;
    private UIORVEKButton? _progress;
    private UIORVEKButton? _complete;
    private UIORVEKButton? _rewarded;
    private Reddot? _reddotBinding;

    private QuestAttainment? _quest;
    private QuestButtonActionsParam? _actions;

    public void SetData(QuestAttainment quest, QuestButtonActionsParam? actions, ReddotHandler? reddot)
    {
        _quest = quest;
        _actions = actions;
        // Handlers are records, so this compares their values: a newly created but equal handler
        // keeps the present binding.
        if (_reddotBinding.IsAlive() && _reddotBinding.Handler != reddot)
            _reddotBinding.UpdateReddotBinding(reddot);
        UpdateProperty();
    }

    public void UpdateProperty()
    {
        if (_quest is null)
            return;
        // The command splits the Progress state between two buttons: in progress with a blank
        // command shows _progress, with a command _shortcut. A state other than the three tested
        // here hides all four.
        var hasShortcut = !string.IsNullOrWhiteSpace(_quest.ShortcutCommand);
        _shortcut.SetActiveSafe(_quest.State == EQuestState.Progress && hasShortcut);
        _progress.SetActiveSafe(_quest.State == EQuestState.Progress && !hasShortcut);
        _complete.SetActiveSafe(_quest.State == EQuestState.Complete);
        _rewarded.SetActiveSafe(_quest.State == EQuestState.Rewarded);
    }

    protected override void CheckBindings()
    {
        base.CheckBindings();
        _shortcut?.OnClick.Listen(Life, OnShortcutClicked);
        _progress?.OnClick.Listen(Life, OnProgressClicked);
        _complete?.OnClick.Listen(Life, () => _actions?.DoAction(ButtonState.Complete));
        _rewarded?.OnClick.Listen(Life, OnRewardedClicked);
    }

    private void OnShortcutClicked()
    {
        // Taken before the shortcut starts, so the press still runs its own actions if starting
        // the shortcut leads to another SetData.
        var actions = _actions;
        ShortcutManager.Instance.StartShortcut(_quest?.ShortcutCommand ?? "");
        actions?.DoAction(ButtonState.Shortcut);
    }

    private void OnProgressClicked()
    {
        var rewards = _quest?.RewardStuffParams ?? [];
        UITooltip.ShowTooltip<UITooltipRewardBox>(
            "ToolTip_DailyQuestPoint_Reward",
            _progress?.Owner,
            tooltip => tooltip.SetData(StringTable.GetUIString("ToolTip_DailyQuestPoint_Reward"), rewards)
        );
        _actions?.DoAction(ButtonState.Progress);
    }

    private void OnRewardedClicked()
    {
        UIToastManager.Instance.ShowToast("Fail_EventQuestReward_AlreadyDone");
        _actions?.DoAction(ButtonState.Rewarded);
    }
}
