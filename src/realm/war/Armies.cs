namespace Realm;

/// <summary>Adds up the soldiers of a rally's army. Each member's own record tells which soldiers can fight and which are hurt.</summary>
internal static class Armies
{
    /// <summary>Updates the army's record, which players see, to the sum of all members.</summary>
    public static void Muster(March army)
    {
        army.Troop.troop.soldierData.Clear();
        army.Troop.troop.soldierData.AddRange(
            army.Members.SelectMany(static member => member.Troop.troop.soldierData)
                .GroupBy(static group => (group.templateId, group.state))
                .Select(static same => SoldierData.Of(same.Key.templateId, same.Sum(static group => group.amount), same.Key.state))
        );
        Count(army);
    }

    public static void Count(March march)
    {
        march.Troop.battleData.maxSoldierAmount = march.Troop.troop.soldierData.Sum(static group => group.amount);
        march.Troop.battleData.curSoldierAmount = march.Able.Sum(static group => group.amount);
    }
}
