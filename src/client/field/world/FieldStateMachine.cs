using Engine;

namespace Verdanth;

/// <summary>Goes from one kind of field to another. Its states are machines themselves.</summary>
public sealed class FieldStateMachine : StateMachineInstance<IReadOnlyDictionary<EClientFieldType, FieldContextBase>>
{
    private readonly FieldTransitionController _fieldTransitionController = new();
    private readonly Dictionary<string, FieldStateMachineBase> _fieldStateMachineMap;

    public FieldStateMachine(IReadOnlyDictionary<EClientFieldType, FieldContextBase> contexts, string entryName)
        : base(contexts)
    {
        SetEntryName(entryName);
        _fieldStateMachineMap = new FieldStateMachineBase[]
        {
            new KingdomFieldStateMachine(contexts[EClientFieldType.Kingdom]),
            new KingdomFieldStateMachine(contexts[EClientFieldType.SvS]),
            new AdventureFieldStateMachine((AdventureFieldContext)contexts[EClientFieldType.Adventure]),
            new ForcedTutorialBattleFieldStateMachine(contexts[EClientFieldType.ForcedTutorialBattle]),
        }.ToDictionary(static machine => machine.Context.FieldType.ToString());
        foreach (var (name, machine) in _fieldStateMachineMap)
            AddTransitionable(name, machine);
    }

    protected override TransitionController TransitionController => _fieldTransitionController;

    public FieldStateMachineBase? GetCurrStateMachine() =>
        GetCurrTransitionableName() is { } name ? _fieldStateMachineMap.GetValueOrDefault(name) : null;
}

/// <summary>Waits until the introduction's battle has been cleared away before the next field is entered.</summary>
internal sealed class FieldTransitionController : TransitionController
{
    // Whatever goes wrong there, the player gets back.
    private const double LongestWait = 15;

    private ForcedTutorialBattleFieldStateMachine? _battle;
    private int _moves;

    public override void ManuallyMoveState(string targetStateName, Action? beforeEnter) => Move(targetStateName, beforeEnter).Forget();

    private async Task Move(string target, Action? beforeEnter)
    {
        var move = ++_moves;
        _battle = CurrTransitionable as ForcedTutorialBattleFieldStateMachine ?? _battle;
        ExitCurrentState();
        if (_battle is { IsEnterField: true } battle)
        {
            var latest = GameClock.RealTime + LongestWait;
            await Wait.Until(() => !battle.IsEnterField || GameClock.RealTime > latest, GameStarter.CancellationTokenOnGameExit);
            // Another field was asked for meanwhile.
            if (move != _moves)
                return;
        }
        _battle = null;
        beforeEnter?.Invoke();
        EnterState(target);
    }
}
