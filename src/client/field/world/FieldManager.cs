using R3;

namespace Verdanth;

/// <summary>
/// Shows the player one field at a time: a kingdom, a war of kingdoms, an adventure's stage or the introduction's battle. `Enter` goes to a
/// field, `Exit` back to the one before.
/// </summary>
public sealed class FieldManager : ComponentSingleton<FieldManager>
{
    private readonly Dictionary<EClientFieldType, FieldContextBase> _fieldContextMap = [];
    private FieldStateMachine? _fieldStateMachine;

    public static IReadOnlyDictionary<string, EClientFieldType> FieldNameToFieldTypes { get; } =
        Enum.GetValues<EClientFieldType>()
            .Where(static type => type != EClientFieldType.Count)
            .ToDictionary(static type => type.ToString());

    /// <summary>Raised when `Enter` has shown a field. Not raised for the first field of the game, nor by `Exit`.</summary>
    public Subject<EClientFieldType> OnClientFieldTypeChanged { get; } = new();

    /// <summary>The name of the field that `Exit` returns to; empty before there is one.</summary>
    public string PrevStateName { get; private set; } = "";

    /// <summary>A field to enter. `MapInfo` is null when there is no map with this index.</summary>
    public readonly record struct FieldEntryData(int MapIndex, EClientFieldType FieldType, MapInfo? MapInfo, string StateName)
    {
        /// <summary>
        /// Whether there is a field to enter. False for `default`, which `CreateEntryParam` returns for an unknown kind of field.
        /// </summary>
        public bool Valid => StateName is not null;

        public static FieldEntryData CreateEntryParam(int mapIndex, EClientFieldType type)
        {
            if (!FieldNameToFieldTypes.ContainsKey(type.ToString()))
                return default;
            var map = type switch
            {
                EClientFieldType.Adventure => AdventureFieldMapResource.Instance.GetMyMapInfo(mapIndex),
                EClientFieldType.ForcedTutorialBattle => ForcedTutorialBattleFieldMapResource.Instance.GetMyMapInfo(mapIndex),
                _ => FieldMapResource.Instance.GetMyMapInfo(mapIndex),
            };
            return new FieldEntryData(mapIndex, type, map, type.ToString());
        }
    }

    /// <summary>Enters the field of the world that the server has put the player into.</summary>
    public void OnSC_SERVER_INFO(SC_SERVER_INFO message)
    {
        Territory.ChangeRenderMode(message);
        if (message.worldType is EWorldType.Kingdom or EWorldType.SvS)
            Enter(
                FieldEntryData.CreateEntryParam(
                    message.mapIndex,
                    message.worldType == EWorldType.SvS ? EClientFieldType.SvS : EClientFieldType.Kingdom
                )
            );
    }

    public void Enter(FieldEntryData entry)
    {
        if (!entry.Valid)
            return;
        if (entry.MapInfo is null)
            Log.Error($"{entry.FieldType} has no map {entry.MapIndex}: there will be no ground");
        if (_fieldStateMachine is null)
        {
            _fieldStateMachine = CreateOnceStateMachine(entry.StateName);
            _fieldContextMap[entry.FieldType].Prepare(entry);
            _fieldStateMachine.OnEnter();
            return;
        }
        // Entering the same kind of field again does not change the field that `Exit` returns to.
        if (GetCurrFieldStateMachineName() != entry.StateName)
            PrevStateName = GetCurrFieldStateMachineName();
        _fieldContextMap[entry.FieldType].Prepare(entry);
        _fieldStateMachine.ManuallyMoveState(entry.StateName);
        OnClientFieldTypeChanged.OnNext(entry.FieldType);
    }

    /// <summary>Returns to the field before this one, without raising `OnClientFieldTypeChanged`.</summary>
    public void Exit()
    {
        if (!FieldNameToFieldTypes.TryGetValue(PrevStateName, out var type) || !TryGetFieldStateContext(type, out var context))
            return;
        var target = PrevStateName;
        PrevStateName = GetCurrFieldStateMachineName();
        context.Repreapre();
        _fieldStateMachine!.ManuallyMoveState(target);
    }

    public bool TryGetFieldStateContext(
        EClientFieldType type,
        [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out FieldContextBase? context
    ) => _fieldContextMap.TryGetValue(type, out context);

    public ITransitionable? GetCurrTransitionable() => _fieldStateMachine?.GetCurrTransitionable();

    /// <summary>Returns the name of the field that is shown; empty before the first field.</summary>
    public string GetCurrFieldStateMachineName() => _fieldStateMachine?.GetCurrTransitionableName() ?? "";

    /// <summary>Returns the state machine of the field that is shown; null before the first field.</summary>
    public FieldStateMachineBase? GetCurrFieldStateMachine() => _fieldStateMachine?.GetCurrStateMachine();

    public T? GetCurrFieldStateMachine<T>()
        where T : FieldStateMachineBase => GetCurrFieldStateMachine() as T;

    public EClientFieldType GetCurrFieldType() =>
        FieldNameToFieldTypes.GetValueOrDefault(GetCurrFieldStateMachineName(), EClientFieldType.Adventure);

    [Listed]
    public FieldContextBase? GetCurrFieldStateContext() => GetCurrFieldStateMachine()?.Context;

    protected override void OnFrame() => _fieldStateMachine?.OnUpdate(TimeUtil.DeltaTime);

    // Creates the context of a kind of field. Kinds with a context class of their own have a line here.
    private static FieldContextBase CreateContext(EClientFieldType type) =>
        type switch
        {
            EClientFieldType.Adventure => new AdventureFieldContext(),
            EClientFieldType.ForcedTutorialBattle => new ForcedTutorialBattleFieldContext(),
            _ => new FieldContextBase(type),
        };

    private FieldStateMachine CreateOnceStateMachine(string stateName)
    {
        foreach (var type in FieldNameToFieldTypes.Values)
            _fieldContextMap[type] = CreateContext(type);
        return new FieldStateMachine(_fieldContextMap, stateName);
    }
}
