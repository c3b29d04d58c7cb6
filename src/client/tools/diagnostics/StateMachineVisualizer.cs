namespace Verdanth;

/// <summary>
/// Lists the state machines with the states that they entered last. They report these only after the list was opened for the first time.
/// </summary>
public sealed class StateMachineVisualizer : ComponentSingleton<StateMachineVisualizer>
{
    public const Key ToggleKey = Key.F3;

    private readonly List<StateMachineVisualizerItem> _stateMachines = [];
    private SceneObject? _window;

    public IReadOnlyList<StateMachineVisualizerItem> StateMachines => _stateMachines;

    /// <summary>The visualizer, if its list was ever opened; null before, so that state machines need not report to it.</summary>
    public static StateMachineVisualizer? Watching => IsCreated ? Instance : null;

    [Listed]
    public bool ShowVisualizer => _window.OrNull()?.Active == true;

    public void Toggle()
    {
        if (_window.IsAlive())
            _window.Active = !_window.Active;
        else
            _window = CheatResource.Make(CheatResource.Instance.MachineView, Life);
    }

    public StateMachineVisualizerItem RegisterOrUpdateStateMachineInstance(TransitionableInfoBase machine)
    {
        foreach (var item in _stateMachines)
            if (item.StateMachineReference == machine)
                return item;
        _stateMachines.RemoveAll(static item => item.StateMachineReference is null);
        _stateMachines.Add(new StateMachineVisualizerItem(machine));
        return _stateMachines[^1];
    }

    /// <summary>Adds a state that the machine has entered. A machine that is not in the list yet is added, too.</summary>
    public void AddTransitionHistory(TransitionableInfoBase machine, string state) =>
        RegisterOrUpdateStateMachineInstance(machine).AddTransitionHistory(state);
}
