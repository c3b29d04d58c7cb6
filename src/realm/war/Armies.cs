using NetworkMessage;

namespace Realm;

/// <summary>Puts troops' soldiers into one army and takes them out again. Each troop bears its share of what the army has suffered.</summary>
internal static class Armies
{
    /// <summary>The member's own record stays as it is, and says later how many of each kind were its.</summary>
    public static void Enlist(March army, March member)
    {
        foreach (var group in member.Able)
            Add(army, group.templateId, ESoldierState.Alive, group.amount);
        Count(army);
    }

    public static void Discharge(March army, March member)
    {
        foreach (var brought in member.Able.ToList())
        {
            var pool = army.Troop.troop.soldierData.FindAll(group => group.templateId == brought.templateId && group.amount > 0);
            var rest = pool.Sum(static group => group.amount);
            var due = brought.amount;
            brought.amount = 0;
            // The parts add up to what it brought exactly.
            foreach (var group in pool)
            {
                var part = (long)((Int128)due * group.amount / rest);
                rest -= group.amount;
                due -= part;
                group.amount -= part;
                Add(member, group.templateId, group.state, part);
            }
        }
        Count(army);
        Count(member);
    }

    private static void Add(March march, int templateId, ESoldierState state, long amount)
    {
        var soldiers = march.Troop.troop.soldierData;
        if (soldiers.Find(group => group.templateId == templateId && group.state == state) is { } known)
            known.amount += amount;
        else if (amount > 0)
            soldiers.Add(
                new SoldierData
                {
                    templateId = templateId,
                    state = state,
                    amount = amount,
                }
            );
    }

    private static void Count(March march)
    {
        march.Troop.battleData.maxSoldierAmount = march.Troop.troop.soldierData.Sum(static group => group.amount);
        march.Troop.battleData.curSoldierAmount = march.Able.Sum(static group => group.amount);
    }
}
