using Verdanth.Entries;
using static Verdanth.EFloatingEventConditionType;

namespace Verdanth;

/// <summary>
/// Evaluates the conditions of floating interface, with functions that the features add. The result is null where a condition makes no
/// sense for the target: then neither the condition nor its opposite holds.
/// </summary>
public sealed class FloatingFacts : RuntimePart
{
    // Conditions on the kind of a target. If no feature has added one of them, it is false for every target.
    private static readonly EFloatingEventConditionType[] Kinds =
    [
        IsMonsterNest,
        IsCrack,
        IsPass,
        IsAllianceBuilding,
        IsLokiSanctuary,
        IsAdvntureNpc,
    ];

    private readonly Dictionary<EFloatingEventConditionType, Func<IFloatable?, bool?>> _facts = [];

    public static FloatingFacts Current => Runtime.Part<FloatingFacts>();

    public bool IsAnswered(EFloatingEventConditionType condition) => condition == LODRange || _facts.ContainsKey(condition);

    public bool? Ask(EFloatingEventConditionType condition, IFloatable? target) => _facts.GetValueOrDefault(condition)?.Invoke(target);

    public void Add(EFloatingEventConditionType condition, Func<IFloatable?, bool?> fact) => _facts.Add(condition, fact);

    /// <summary>Adds a condition that is true for the views of that kind of map object, and false for everything else.</summary>
    public void Kind<T>(EFloatingEventConditionType condition)
        where T : FieldObjectCommon => Add(condition, static target => target is FieldObjectBase { FieldObjectData: T });

    /// <summary>Adds a condition that only makes sense for that kind of map object.</summary>
    public void Of<T>(EFloatingEventConditionType condition, Func<T, bool?> fact)
        where T : FieldObjectCommon => Add(condition, target => target is FieldObjectBase { FieldObjectData: T one } ? fact(one) : null);

    /// <summary>Adds a condition that only makes sense for a building.</summary>
    public void OfBuilding(EFloatingEventConditionType condition, Func<Building, bool?> fact) =>
        Add(condition, target => target is Building building ? fact(building) : null);

    protected override void Begin(Runtime runtime)
    {
        GameFeatures.Tell(feature => feature.Answer(this));
        foreach (var kind in Kinds)
            _facts.TryAdd(kind, static _ => false);
    }
}
