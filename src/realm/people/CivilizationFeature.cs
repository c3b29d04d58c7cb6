/*
 * Changes a city's civilization at a client's request, paid with an item from a stack or by a
 * store purchase. Both requests end in `Change`, which takes the payment as a delegate, so they
 * differ only in that step. It runs `Check`, then the payment, then the update, and a failure
 * skips what follows. The player gets the result in either case.
 */
using DataCenter;

namespace Realm;

/// <summary>Changes a city's civilization, for an item or for gems.</summary>
internal sealed class CivilizationFeature : Feature
{
    private const string ChangeItem = SpecialItems.ChangeCivilization;

    private ItemFeature Items => Realm.Feature<ItemFeature>();

    protected override void Begin()
    {
        On<CS_CIVILIZATION_CHANGE_ITEM_USE>((player, message) => Change(player, message.civilType, () => UseItem(player, message.itemOId)));
        On<CS_CIVILIZATION_CHANGE_BY_INSTANT>(
            (player, message) =>
                Change(player, message.civilType, () => Items.Buy(player, Realm.Tables.StoreNormal.GetDataNode(ChangeItem)!.TemplateId, 1))
        );
    }

    /// <summary>
    /// The client names the stack, so the item's id is compared with `ChangeItem` before one is
    /// spent. A stack that isn't found gets the same answer as one of another item.
    /// </summary>
    private EResultCS UseItem(Player player, ObjectIdType stack) =>
        Items.Find(player, stack) is { Id: ChangeItem } item ? Items.Spend(player, item, 1) : EResultCS.FailedInsufficientItem;

    private void Change(Player player, ECivilizationType wanted, Func<EResultCS> pay)
    {
        var result = Check(player, wanted);
        // Payment comes after the checks, so a refused change takes no payment, and before the
        // update, so a failed payment leaves the civilization as it was.
        if (result == EResultCS.Success)
            result = pay();
        if (result == EResultCS.Success)
        {
            var character = player.Part<Character>();
            // Only the first change fills this: going from A to B to C leaves A here. It must run
            // before the next line overwrites the old value.
            character.FirstCivilization ??= character.Civilization;
            character.Civilization = wanted;
            Realm.Stats.Refresh(player);
            Realm.Feature<MapFeature>().ShowCity(player);
            Realm.Alliances.ShowMember(player.CharacterId);
        }
        player.Send(new SC_CIVILIZATION_CHANGE { result = result });
    }

    // `UICivilizationChangeInfoPopup` in the client checks troops and work by the same rules, before gems are spent.
    private EResultCS Check(Player player, ECivilizationType wanted)
    {
        // Trained soldiers who only wait to be collected don't prevent the change.
        var work = Realm.Feature<TimeJobFeature>();
        var jobs = work.Of(player).Where(job => !work.WaitsForPlayer(job)).Select(job => job.jobType).ToList();
        if (wanted == player.Part<Character>().Civilization)
            return EResultCS.FailedCivilizationChangeSameType;
        // A type without a row in the table fails this pattern too.
        if (Realm.Tables.CivilizationBasic.GetDataNode(wanted) is not { IsSelectable: true })
            return EResultCS.FailedCivilizationChangeNotSelectableType;
        if (Realm.Feature<MapFeature>().Marches.OwnedBy(player).Count > 0)
            return EResultCS.FailedCivilizationChangeTroopExist;
        if (jobs.Contains(ETimeJobType.SoldierTraining) || jobs.Contains(ETimeJobType.SoldierUpgrade))
            return EResultCS.FailedCivilizationChangeSoldierTraining;
        return jobs.Contains(ETimeJobType.Cure) ? EResultCS.FailedCivilizationChangeSoldierCure : EResultCS.Success;
    }
}
