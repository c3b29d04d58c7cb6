namespace Verdanth;

/// <summary>
/// The troop that the player has placed on a slot, as it is stored for the next stage. `SecondaryCommanderId` is 0 for none.
/// </summary>
public sealed record TroopSlotSaveData(int PrimaryCommanderId, int SecondaryCommanderId, List<SoldierData>? Soldiers)
{
    public bool IsSame(TroopSlotSaveData other) =>
        (PrimaryCommanderId, SecondaryCommanderId) == (other.PrimaryCommanderId, other.SecondaryCommanderId)
        && Kinds().SetEquals(other.Kinds());

    private HashSet<(int, long)> Kinds() => [.. (Soldiers ?? []).Select(static kind => (kind.templateId, kind.amount))];
}
