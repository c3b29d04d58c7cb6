/*
 * Reads the visualizer's list on each frame and writes the chosen machine into two labels. The
 * buttons only move the index, and the next frame brings it into range. Without any machines, the
 * labels keep their last text.
 */
namespace Verdanth;

/// <summary>Shows one state machine at a time, with its present state and the last ones.</summary>
public sealed class UIStateMachineWindow : Component
{
    private Label? _name;
    private Label? _history;
    private UIORVEKButton? _btnPrevious;
    private UIORVEKButton? _btnNext;
    private int _currentDisplayItem;

    protected override void OnCreated()
    {
        _btnPrevious?.OnClick.Listen(Life, () => _currentDisplayItem--);
        _btnNext?.OnClick.Listen(Life, () => _currentDisplayItem++);
    }

    protected override void OnFrame()
    {
        if (StateMachineVisualizer.Watching?.StateMachines is not { Count: > 0 } machines)
            return;
        // Wraps at both ends: with three machines, -1 becomes 2 and 3 becomes 0.
        _currentDisplayItem = (_currentDisplayItem + machines.Count) % machines.Count;
        var machine = machines[_currentDisplayItem];
        _name.SetTextSafe($"{machine.TypeName}\n{_currentDisplayItem + 1} / {machines.Count}");
        _history.SetTextSafe($"Now: {machine.CurrentState}\n\n{string.Join('\n', machine.History)}");
    }
}
