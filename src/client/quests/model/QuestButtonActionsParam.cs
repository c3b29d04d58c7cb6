namespace Verdanth;

/// <summary>What the buttons of a quest's row do, by the state that each stands for.</summary>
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

    /// <summary>Several for one state run in the order in which they were added.</summary>
    public QuestButtonActionsParam AddAction(ButtonState state, Action action)
    {
        _actionList[state] = _actionList.GetValueOrDefault(state) + action;
        return this;
    }

    public void DoAction(ButtonState state) => _actionList.GetValueOrDefault(state)?.Invoke();
}
