namespace Verdanth;

/// <summary>
/// One of the slots of an adventure's line-up, for which a troop is formed. `DefaultTroop` is the troop in it now; `TakenCommanders` and
/// `TakenSoldiers` are in the other slots, by template id. `SetTroop` gets the ids of the two commanders, 0 for no second, and the number
/// of soldiers of each kind.
/// </summary>
public sealed record AdventureSlot(
    FieldObjectTroop? DefaultTroop,
    IReadOnlyCollection<int> TakenCommanders,
    IReadOnlyDictionary<int, long> TakenSoldiers,
    Action<int, int, Dictionary<int, long>> SetTroop
);
