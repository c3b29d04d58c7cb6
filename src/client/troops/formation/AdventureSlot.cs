namespace Verdanth;

/// <summary>
/// A place in an adventure's line-up for which a troop is formed. `DefaultTroop` stands there now; the other places hold `TakenCommanders`
/// and `TakenSoldiers`, by template id. `SetTroop` gets the two commanders, 0 for no second, and the soldiers by kind.
/// </summary>
public sealed record AdventureSlot(
    FieldObjectTroop? DefaultTroop,
    IReadOnlyCollection<int> TakenCommanders,
    IReadOnlyDictionary<int, long> TakenSoldiers,
    Action<int, int, Dictionary<int, long>> SetTroop
);
