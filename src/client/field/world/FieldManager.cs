using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>
/// Which field the player sees: a kingdom, a war of kingdoms, an adventure's stage or the introduction's battle. `Enter` goes to one,
/// `Exit` back to the one before.
/// </summary>
public sealed class FieldManager : ComponentSingleton<FieldManager>
{
    private readonly Dictionary<EClientFieldType, FieldContextBase> _fieldContextMap = [];
    private FieldStateMachine? _fieldStateMachine;

    public static IReadOnlyDictionary<string, EClientFieldType> FieldNameToFieldTypes { get; } =
        Enum.GetValues<EClientFieldType>()
            .Where(static type => type != EClientFieldType.Count)
            .ToDictionary(static type => type.ToString());

    /// <summary>Raised by each `Enter` but the first.</summary>
    public Subject<EClientFieldType> OnClientFieldTypeChanged { get; } = new();

    /// <summary>Where `Exit` leads; empty before there is such a field.</summary>
    public string PrevStateName { get; private set; } = "";

    /// <summary>A field to enter. Its map is null when nobody has drawn it.</summary>
    public readonly record struct FieldEntryData(int MapIndex, EClientFieldType FieldType, MapInfo? MapInfo, string StateName)
    {
        /// <summary>False for the empty record.</summary>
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

    /// <summary>The server names the world that the player is in.</summary>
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
        // Who enters the same kind anew still wants to go back to where it came from.
        if (GetCurrFieldStateMachineName() != entry.StateName)
            PrevStateName = GetCurrFieldStateMachineName();
        _fieldContextMap[entry.FieldType].Prepare(entry);
        _fieldStateMachine.ManuallyMoveState(entry.StateName);
        OnClientFieldTypeChanged.OnNext(entry.FieldType);
    }

    /// <summary>Back to the field before this one. Nobody is told.</summary>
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

    /// <summary>Empty before the first field.</summary>
    public string GetCurrFieldStateMachineName() => _fieldStateMachine?.GetCurrTransitionableName() ?? "";

    /// <summary>Null before the first field.</summary>
    public FieldStateMachineBase? GetCurrFieldStateMachine() => _fieldStateMachine?.GetCurrStateMachine();

    public T? GetCurrFieldStateMachine<T>()
        where T : FieldStateMachineBase => GetCurrFieldStateMachine() as T;

    public EClientFieldType GetCurrFieldType() =>
        FieldNameToFieldTypes.GetValueOrDefault(GetCurrFieldStateMachineName(), EClientFieldType.Adventure);

    [Listed]
    public FieldContextBase? GetCurrFieldStateContext() => GetCurrFieldStateMachine()?.Context;

    protected override void OnFrame() => _fieldStateMachine?.OnUpdate(TimeUtil.DeltaTime);

    /// <summary>A kind of field with a context of its own has a line here.</summary>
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
