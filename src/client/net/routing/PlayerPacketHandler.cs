/*
 * Passes messages about the player's character, resources, items, soldiers, commanders and
 * research to the managers that keep them. Bind ties each message type to a handler, and most
 * handlers are a single call. Where one message concerns two managers, the character's data is
 * updated first and GovernorManager is called after it.
 */
using NetworkMessage;
using Verdanth;

namespace ClientNetwork;

/// <summary>Who the player is and what belongs to the player.</summary>
internal sealed class PlayerPacketHandler : PacketHandler
{
    private static MyCharacterContextManager Me => MyCharacterContextManager.Instance;
    private static GovernorManager Governor => GovernorManager.Instance;

    protected override void Bind()
    {
        On<SC_CHANGE_CHARACTER_DATA>(message =>
        {
            // The order matters: the governor's method gets no message, so whatever it needs from
            // this one must already be stored. The last call passes on just the id, image and
            // name, for the account's list of characters.
            Me.UpdateCharacterData(message);
            Governor.OnSC_CHANGE_CHARACTER_DATA();
            Me.UpdateAccountCharacterData(message.characterId, message.characterImageIndex, message.characterName);
        });
        On<SC_ACCOUNT_CHARACTER_LIST>(message => Me.OnSC_ACCOUNT_CHARACTER_LIST(message));
        On<SC_LOAD_AGE>(message => Me.InitAge(message));
        On<SC_CITY_NOTIFICATION>(message => Me.NotificationOnLogin = message.noti);
        On<SC_NPC_KILL_MAX_RECORD>(message => Me.RecordNPCKill(message.records));
        On<SC_CHANGE_CURRENCY_DATA>(message =>
        {
            // Stored first, because the governor's method is called without the message. The
            // handler for points keeps the same order, but there the message is passed to both.
            Me.UpdateRecourceInfo(message);
            GovernorManager.OnSC_CHANGE_CURRENCY_DATA();
        });
        On<SC_CHANGE_POINT_DATA>(message =>
        {
            Me.UpdateRecourceInfo(message);
            GovernorManager.OnSC_CHANGE_POINT_DATA(message);
        });
        On<SC_CHANGE_STAT_DATA>(message => StatManager.Instance.OnSC_CHANGE_STAT_DATA(message));
        On<SC_INIT_ITEM_DATA>(message => InventoryManager.Instance.OnSC_INIT_ITEM_DATA(message));
        On<SC_CHANGE_ITEM_DATA>(message => InventoryManager.Instance.OnSC_CHANGE_ITEM_DATA(message));
        On<SC_GET_WALL_STATUS_INFO>(message => Governor.OnSC_GET_WALL_STATUS_INFO(message));
        On<SC_GET_GUARD_POST_INFO>(message => Governor.OnSC_GET_GUARD_POST_INFO(message));
        // The message's content is ignored; its arrival alone closes the alliance UI.
        On<SC_ALLIANCE_MEMBER_KICKED_NOTIFY>(_ => UIManager.Instance.CloseAllianceUI());
        On<SC_CHANGE_SOLDIER_DATA>(message => Governor.OnSC_CHANGE_SOLDIER_DATA(message));
        On<SC_INIT_COMMANDER_DATA>(message => Governor.OnSC_INIT_COMMANDER_DATA(message));
        On<SC_CHANGE_COMMANDER_DATA>(message => Governor.OnSC_CHANGE_COMMANDER_DATA(message));
        On<SC_INIT_RESEARCH_DATA>(message => Governor.OnSC_INIT_RESEARCH_DATA(message));
        On<SC_CHANGE_RESEARCH_DATA>(message => Governor.OnSC_CHANGE_RESEARCH_DATA(message));
        On<SC_TROOP_ACTION_POINT_SPEND>(message => Governor.UpdateTroopActionPoint(message));
    }
}
