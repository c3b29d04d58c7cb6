/*
 * Sends the requests of map items to the server and plays the effects and camera moves around
 * them. `UseItem` hands teleport items to `UseTeleport`, which either calls
 * `RequestTeleportItemUse` at once for a random place or opens a preview of the city, where the
 * player still has to confirm. Goods of the store are bought first and then take the same request.
 * Items that call a monster go through `UseNpcSpawn`, and after success `ShowSpawned` brings the
 * camera to the new object.
 */
using System.Numerics;
using ClientNetwork;
using DataCenter;

namespace Verdanth;

/// <summary>The items that act on the map: they move the city, or call a monster.</summary>
public sealed partial class InventoryManager
{
    /// <summary>Moves the city to `position` with this item. For 0, 0 the server chooses a place.</summary>
    public async Task<bool> RequestTeleportItemUse(int itemTemplateId, Vector2 position)
    {
        GameStarter.ExtraContextData.LastTryUsingItemId = StuffUtil.GetName(EStuffType.Item, itemTemplateId) ?? $"{itemTemplateId}";
        var request = new CS_TELEPORT_ITEM_USE { itemTemplateId = itemTemplateId, position = position };
        // Read before the request, so that the failure effect below plays at the same place as the
        // effect that ran before the teleport.
        var home = MyCharacterContextManager.Instance.CityPosition;
        FieldObjectConstructionManager.Instance.PlayPreTeleportFX(home);
        var reply = await Net.Send<SC_TELEPORT_ITEM_USE>(request, handlesErrors: true);
        FieldObjectConstructionManager.Instance.StopPreTeleportLoopForMyCity();
        // A missing reply also ends here: it gives false, without the failure effect or a popup
        // from this method.
        if (reply is null || reply.result == EResultCS.Success)
            return reply is not null;
        FieldObjectConstructionManager.Instance.ShowTeleportFailedFx(home);
        if (reply.result is EResultCS.FailedTeleportStartOrExecute or EResultCS.FailedTeleportEnemyRallyAttacked)
            UIManager.Instance.OpenNoticePopup("UIFailedTeleportPopup");
        else
            UIManager.Instance.ShowServerError(reply.result);
        return false;
    }

    /// <summary>Buys one item of this row of the store, and moves the city with it.</summary>
    public async Task<bool> RequestBuyAndUse_Teleport(int storeTemplateId, Vector2 position) =>
        Tables.StoreNormal.GetDataNodeByIndex(storeTemplateId) is { } goods
        && await RequestStoreBuy(goods, 1)
        && await RequestTeleportItemUse(StuffUtil.GetTemplateIdFromId(EStuffType.Item, goods.Id), position);

    private async Task<bool> UseTeleport(ItemNormal item)
    {
        var type = item.Row.TeleportInfoNode!.TeleportType;
        if (!TeleportRules.CanStartTeleport(type))
        {
            UIManager.Instance.OpenNoticePopup("UIFailedTeleportPopup");
            return false;
        }
        UIManager.Instance.CloseAll();
        await UISceneManager.Instance.ShowLand();
        if (type == ETeleportType.Random)
            return await RequestTeleportItemUse(item.TemplateId, Vector2.Zero);
        // The item is spent only when the player confirms a place.
        await FieldObjectConstructionManager.Instance.SpawnCityPreview(item.Row);
        // False because opening the preview has not used the item yet.
        return false;
    }

    private static async Task<bool> UseNpcSpawn(ItemNormal item)
    {
        var request = new CS_NPCSPAWN_ITEM_USE { itemObjectId = item.ItemObjectId };
        if (await Net.Send<SC_NPCSPAWN_ITEM_USE>(request) is not { result: EResultCS.Success } reply)
            return false;
        await ShowSpawned(reply.spawnedObjectData);
        return true;
    }

    private static async Task ShowSpawned(FieldObjectData spawned)
    {
        const double FlightSeconds = 1;
        const double LongestWaitSeconds = 5;
        var token = GameStarter.CancellationTokenOnGameExit;
        await UISceneManager.Instance.ShowLand();
        if (ViewOf() is null)
            await CameraManager.Instance.FlyTo(spawned.position, (float)FlightSeconds);
        // The wait starts after any flight above: from clock time 100 it ends once the clock
        // passes 105, and an object that has not appeared by then gets no focus.
        var giveUpAt = GameClock.Time + LongestWaitSeconds;
        await Wait.Until(() => ViewOf() is not null || GameClock.Time > giveUpAt, token);
        if (ViewOf() is not { } view)
            return;
        await CameraSettingResource.Instance.TryCameraAction(view.FieldObjectData);
        // Looked up again, since the object may have gone while the camera action ran.
        if (ViewOf() is { } arrived)
            IndicatorManager.Instance.FocusQuestToWorldSpace(arrived.Owner, indicate: true, effect: false);

        FieldObjectBase? ViewOf() => FieldObjectManager.Instance.GetFieldObject(spawned.objectId);
    }
}
