/*
 * Hands the server's messages about the player to the managers that keep the state. `Bind`
 * registers one handler for each message type, and this class holds no data itself. The first
 * object message rebuilds the troops, later ones amend them, and `ClearWorld` empties them.
 */
using NetworkMessage;

namespace Verdanth.Entries;

/// <summary>The player's stats, soldiers, commanders and own troops.</summary>
internal sealed class TroopsFeature : GameFeature
{
    private static MyCharacterContextManager Me => MyCharacterContextManager.Instance;
    private static TroopManager Troops => TroopManager.Instance;
    private static GovernorManager Governor => GovernorManager.Instance;

    protected override void Bind()
    {
        On<SC_CHANGE_STAT_DATA>(message => StatManager.Instance.OnSC_CHANGE_STAT_DATA(message));
        On<SC_CHANGE_SOLDIER_DATA>(message => Governor.OnSC_CHANGE_SOLDIER_DATA(message));
        On<SC_INIT_COMMANDER_DATA>(message => Governor.OnSC_INIT_COMMANDER_DATA(message));
        On<SC_CHANGE_COMMANDER_DATA>(message => Governor.OnSC_CHANGE_COMMANDER_DATA(message));
        On<SC_TROOP_ACTION_POINT_SPEND>(message => Governor.UpdateTroopActionPoint(message));
        On<SC_INIT_CHARACTER_OBJECT_DATA>(message =>
        {
            // The old troops go first, since this message is taken as a new start: a troop missing
            // from it would otherwise stay listed.
            Troops.ClearData();
            foreach (var city in message.objects.OfType<CityData>())
                Me.SpawnMyCity(city);
            foreach (var troop in message.objects.OfType<UserTroopData>())
                Troops.OnAddUserTroopData(troop);
        });
        On<SC_CHANGE_CHARACTER_OBJECT_DATA>(message =>
        {
            foreach (var troop in message.added.OfType<UserTroopData>())
                Troops.OnAddUserTroopData(troop);
            foreach (var troop in message.updated.OfType<UserTroopData>())
                Troops.On_Update_TROOP_DATA(troop);
            Troops.On_Delete_SCOUT_OR_TROOP_DATA(message.deleted);
            // Runs once per message, after the added, updated and deleted objects are handled,
            // even if none of them was a troop.
            GovernorManager.Instance.UpdateGodPower();
        });
    }

    public override void ClearWorld() => Troops.ClearData();
}
