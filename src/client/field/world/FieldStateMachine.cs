/*
 * Builds one state machine for each kind of field and registers it under the kind's name, by which
 * `FieldManager` moves between fields and finds the machine whose rules apply now.
 */
namespace Verdanth;

/// <summary>Stores which kind of field the player is in. Each kind is a state, and has a state machine of its own.</summary>
public sealed class FieldStateMachine : StateMachineInstance<IReadOnlyDictionary<EClientFieldType, FieldContextBase>>
{
    private readonly Dictionary<string, FieldStateMachineBase> _fieldStateMachineMap;

    public FieldStateMachine(IReadOnlyDictionary<EClientFieldType, FieldContextBase> contexts, string entryName)
        : base(contexts)
    {
        SetEntryName(entryName);
        // The key is the field type of the machine's context, so `KingdomFieldStateMachine` serves
        // twice, as "Kingdom" and as "SvS". All four contexts must already be in `contexts`, and
        // the one for `Adventure` must be an `AdventureFieldContext`, or this throws.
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

    /// <summary>
    /// Null while there is no current state name, or if no machine is stored under it.
    /// </summary>
    public FieldStateMachineBase? GetCurrStateMachine() =>
        GetCurrTransitionableName() is { } name ? _fieldStateMachineMap.GetValueOrDefault(name) : null;
}
