namespace Verdanth;

/// <summary>A condition that must hold for an event, or must not.</summary>
public readonly record struct UIFloatingEventCondition(
    EFloatingEventConditionType Type,
    bool IsTrue = true,
    ELevelOfDetail MinLevelOfDetail = ELevelOfDetail.LOD1,
    ELevelOfDetail MaxLevelOfDetail = ELevelOfDetail.LOD12
)
{
    /// <summary>
    /// Reads a condition such as "TroopIsMine", its opposite "!TroopIsMine", or a range of zoom levels such as "LOD1..LOD6".
    /// </summary>
    public static UIFloatingEventCondition Parse(string text)
    {
        var isTrue = !text.StartsWith('!');
        text = text.TrimStart('!');
        if (text.Split("..") is [var min, var max])
            return new(EFloatingEventConditionType.LODRange, isTrue, Named<ELevelOfDetail>(min), Named<ELevelOfDetail>(max));
        return new(Named<EFloatingEventConditionType>(text), isTrue);
    }

    internal static T Named<T>(string text)
        where T : struct, Enum =>
        Enum.TryParse<T>(text, out var value) && Enum.IsDefined(value)
            ? value
            : throw new FormatException($"'{text}' is no {typeof(T).Name}");
}

/// <summary>The conditions under which an event counts: all of any one list must hold. Without a list the event always counts.</summary>
public sealed class UIFloatingEvent(UIFloatingEventCondition[][] floatingConditionsList)
{
    public UIFloatingEventCondition[][] FloatingConditionsList => floatingConditionsList;
}

/// <summary>The events that open, or close, one kind of floating interface.</summary>
public sealed class UIFloatingEventDictionary
{
    private const StringSplitOptions Trim = StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries;

    private readonly Dictionary<EFloatingEventTriggerType, UIFloatingEvent> _events = [];

    public UIFloatingEvent? Get(EFloatingEventTriggerType trigger) => _events.GetValueOrDefault(trigger);

    /// <summary>
    /// Reads events with their conditions: "BuildingSelect; TroopSpawn TroopSelect: TroopIsMine TroopSelected | TroopRally; LODChanged:
    /// LOD1..LOD6".
    /// </summary>
    public static UIFloatingEventDictionary Parse(string text)
    {
        var all = new UIFloatingEventDictionary();
        foreach (var part in text.Split(';', Trim))
        {
            var (triggers, conditions) = part.Split(':', Trim) switch
            {
                [var alone] => (alone, ""),
                [var before, var after] => (before, after),
                _ => throw new FormatException($"'{part}' should be events, a colon and conditions"),
            };
            var one = new UIFloatingEvent([
                .. conditions
                    .Split('|', Trim)
                    .Select(static list => list.Split(' ', Trim).Select(UIFloatingEventCondition.Parse).ToArray()),
            ]);
            foreach (var trigger in triggers.Split(' ', Trim))
                if (!all._events.TryAdd(UIFloatingEventCondition.Named<EFloatingEventTriggerType>(trigger), one))
                    throw new FormatException($"{trigger} stands here twice");
        }
        return all;
    }
}
