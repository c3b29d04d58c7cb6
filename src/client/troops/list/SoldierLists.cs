using SoldierRow = DataCenter.Soldier.DataNode;

namespace Verdanth;

/// <summary>Soldiers by kind, and the list of icons that shows them.</summary>
public static class SoldierLists
{
    /// <summary>Returns the troop's soldiers who can fight.</summary>
    public static List<(SoldierRow Row, long Amount)> Of(FieldObjectTroop troop) =>
        Sum(
            troop
                .Soldiers.Where(static group => group is { state: ESoldierState.Alive, amount: > 0 } && group.GetSoldierData() is not null)
                .Select(static group => (group.GetSoldierData()!, group.amount))
        );

    /// <summary>Adds up the soldiers of each kind, and sorts the kinds by category, in each with the highest tier first.</summary>
    public static List<(SoldierRow Row, long Amount)> Sum(IEnumerable<(SoldierRow Row, long Amount)> soldiers) =>
        [
            .. soldiers
                .GroupBy(static group => group.Row, static (row, groups) => (Row: row, Amount: groups.Sum(static group => group.Amount)))
                .OrderBy(static kind => kind.Row.UnitCategory)
                .ThenByDescending(static kind => kind.Row.UnitTier),
        ];

    /// <summary>Fills the list with an icon for each kind. If there are slightly wounded soldiers, one more icon shows how many.</summary>
    public static void ShowSoldiers(this UIBaseItemList list, List<(SoldierRow Row, long Amount)> soldiers, long slightlyWounded = 0) =>
        list.AddOrUpdateItems<UIStuffIconSoldier>(
            soldiers.Count + (slightlyWounded > 0 ? 1 : 0),
            (index, icon) =>
            {
                if (index < soldiers.Count)
                    icon.SetDataBySoldier(soldiers[index].Row, soldiers[index].Amount);
                else
                    SetWounded(icon, slightlyWounded);
                icon.Apply();
            }
        );

    private static void SetWounded(UIStuffIconSoldier icon, long amount)
    {
        icon.SetDataBySoldier(row: null, amount);
        icon.Icon = TroopResource.Instance.GetSlightDamagedIcon();
        icon.CategoryIcon = TroopResource.Instance.GetSlightDamagedCategoryIcon();
        icon.Amount = amount;
    }
}
