using NetworkMessage;

namespace Realm;

/// <summary>A rally's army consists of its members' soldiers: each member's own record says who of them can fight and who is hurt.</summary>
internal static class Armies
{
    /// <summary>The army's record, which others see, tells the sum of all members.</summary>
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
