namespace Verdanth;

/// <summary>Holds a machine's states by name and the conditions that lead from one to another.</summary>
public sealed class TransitionController
{
    /// <summary>
    /// A transition to another state. Among several whose condition is true, the one with the lowest `Priority` is taken.
    /// </summary>
    public sealed record StateTransitionDef(string To, Func<bool>? Transition, int Priority);

    private readonly Dictionary<string, List<StateTransitionDef>> _transitions = [];
    private readonly Dictionary<string, ITransitionable> _transitionables = [];

    [Listed]
    public IReadOnlyDictionary<string, List<StateTransitionDef>> Transitions => _transitions;

    [Listed]
    public IReadOnlyDictionary<string, ITransitionable> Transitionables => _transitionables;

    /// <summary>The current state's name. After `ExitCurrentState`, still the name of the state that was left.</summary>
    public string? CurrTransitionableName { get; private set; }
    public ITransitionable? CurrTransitionable { get; private set; }
    public string EntryName { get; set; } = "Root";

    /// <summary>Whether the machine checks its transitions at the beginning of each update.</summary>
    public bool TransitionOnUpdate { get; set; } = true;

    /// <summary>The machine that these states belong to; null until it is first entered.</summary>
    internal TransitionableInfoBase? Machine { get; set; }

    public void AddTransitionable(string name, ITransitionable transitionable) => _transitionables[name] = transitionable;

    public bool ContainsTransitionable(string transitionableName) => _transitionables.ContainsKey(transitionableName);

    /// <summary>Adds a transition. Does nothing when no state is called `fromName`, so register the states first.</summary>
    public void AddTransition(string fromName, string toName, Func<bool>? func)
    {
        if (!ContainsTransitionable(fromName))
            return;
        if (!_transitions.TryGetValue(fromName, out var ways))
            _transitions[fromName] = ways = [];
        ways.Add(new(toName, func, ways.Count));
    }

    public bool TryTransition(ref StateTransitionDef? nextStateInfo)
    {
        nextStateInfo = null;
        if (!TryGetNextTranstionableTarget(ref nextStateInfo))
            return false;
        ManuallyMoveState(nextStateInfo!.To, null);
        return true;
    }

    /// <summary>
    /// Finds the first transition whose condition is true. Still calls all other conditions, so that a condition can count its calls.
    /// </summary>
    public bool TryGetNextTranstionableTarget(ref StateTransitionDef? result)
    {
        result = null;
        if (CurrTransitionableName is null || !_transitions.TryGetValue(CurrTransitionableName, out var ways))
            return false;
        foreach (var way in ways)
            if (way.Transition?.Invoke() == true)
                result ??= way;
        return result is not null;
    }

    public void ExitCurrentState()
    {
        CurrTransitionable?.OnExit();
        CurrTransitionable = null;
    }

    /// <summary>
    /// Enters the state with this name, or the entry state if the name is unknown. If there is no entry state either, no state is current.
    /// </summary>
    public void EnterState(string stateName)
    {
        if (!_transitionables.TryGetValue(stateName, out var state))
        {
            stateName = EntryName;
            _transitionables.TryGetValue(stateName, out state);
        }
        CurrTransitionableName = stateName;
        CurrTransitionable = state;
        if (Machine is not null)
            CoreGame.Current.Watch(Machine, stateName);
        state?.OnEnter();
    }

    public void ManuallyMoveState(string targetStateName, Action? beforeEnter)
    {
        ExitCurrentState();
        beforeEnter?.Invoke();
        EnterState(targetStateName);
    }
}
