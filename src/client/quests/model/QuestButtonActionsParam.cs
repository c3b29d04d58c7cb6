namespace Verdanth;

/// <summary>What the buttons in a quest's row do, for each state of the quest.</summary>
public sealed class QuestButtonActionsParam
{
    public enum ButtonState
    {
        None,
        Progress,
        Shortcut,
        Complete,
        Rewarded,
    }

    private readonly Dictionary<ButtonState, Action?> _actionList = [];

    /// <summary>Adds an action for a state. Several for the same state run in the order in which they were added.</summary>
    public QuestButtonActionsParam AddAction(ButtonState state, Action action)
    {
        _actionList[state] = _actionList.GetValueOrDefault(state) + action;
        return this;
    }

    public void DoAction(ButtonState state) => _actionList.GetValueOrDefault(state)?.Invoke();
}
