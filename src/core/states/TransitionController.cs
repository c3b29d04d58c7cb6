namespace Verdanth;

/// <summary>Holds a machine's states by name and the conditions that lead from one to another.</summary>
public sealed class TransitionController
{
    /// <summary>One way out of a state; the lowest priority is asked for first.</summary>
    public sealed record StateTransitionDef(string To, Func<bool>? Transition, int Priority);

    private readonly Dictionary<string, List<StateTransitionDef>> _transitions = [];
    private readonly Dictionary<string, ITransitionable> _transitionables = [];

    [Listed]
    public IReadOnlyDictionary<string, List<StateTransitionDef>> Transitions => _transitions;

    [Listed]
    public IReadOnlyDictionary<string, ITransitionable> Transitionables => _transitionables;

    /// <summary>The current state's name; after an exit that of the last one.</summary>
    public string? CurrTransitionableName { get; private set; }
    public ITransitionable? CurrTransitionable { get; private set; }
    public string EntryName { get; set; } = "Root";

    /// <summary>Does the machine's update try the transitions first?</summary>
    public bool TransitionOnUpdate { get; set; } = true;

    /// <summary>The machine whose states these are, from its first entry on.</summary>
    internal TransitionableInfoBase? Machine { get; set; }

    public void AddTransitionable(string name, ITransitionable transitionable) => _transitionables[name] = transitionable;

    public bool ContainsTransitionable(string transitionableName) => _transitionables.ContainsKey(transitionableName);

    /// <summary>Ignored while no state bears the source's name: register the states first.</summary>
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

    /// <summary>Asks every condition once, also after a yes: some count their calls.</summary>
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

    /// <summary>An unknown name enters the entry state; without an entry state there is no current state.</summary>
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
