namespace Verdanth;

/// <summary>A state machine and the states that it entered last. It does not keep the machine alive.</summary>
public sealed class StateMachineVisualizerItem(TransitionableInfoBase machine)
{
    private const int MaxTransitionHistoryCount = 10;

    private readonly WeakReference<TransitionableInfoBase> _machine = new(machine);
    private readonly List<string> _history = [];

    public TransitionableInfoBase? StateMachineReference => _machine.TryGetTarget(out var alive) ? alive : null;

    public string TypeName => StateMachineReference?.GetType().Name ?? "Invalid FSM";

    /// <summary>The last states, the newest first.</summary>
    public IReadOnlyList<string> History => _history;

    public string? CurrentState =>
        StateMachineReference switch
        {
            StateMachineBase plain => plain.GetCurrTransitionableDisplayName(),
            AsyncStateMachineBase waiting => waiting.GetCurrTransitionableDisplayName(),
            _ => null,
        };

    public void AddTransitionHistory(string state)
    {
        _history.Insert(0, state);
        if (_history.Count > MaxTransitionHistoryCount)
            _history.RemoveAt(MaxTransitionHistoryCount);
    }
}
