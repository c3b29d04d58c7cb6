/*
 * Drives the running client from the finished login through the city view, the inventory popup, a
 * building upgrade and a march, then on to the field map and its place search, taking a picture at
 * each stop. All steps belong to one session and build on each other: the upgrade and the troop
 * must be under way before the busy picture, and the map must be open before a place can be
 * searched. SendTroop supplies the march, and the waits bridge the time until server and scene
 * have caught up.
 */
using System.Numerics;
using ClientNetwork;
using DataCenter;
using Engine;
using NetworkMessage;
using Verdanth;
using Xunit;

namespace Tests.Play;

/// <summary>The main screen as the player has it after the login, with pictures of it.</summary>
public class MainScreenTests : GameTest
{
    [Fact]
    public void It_leads_everywhere()
    {
        Until(
            () =>
                UISceneManager.IsCreated
                && UISceneManager.Instance is { } scenes
                && scenes.IsCurrentSceneReady()
                && scenes.CurrentScene!.Node.Id == "DefaultScene",
            60
        );
        Wait(2);
        Picture("hud/city");
        Press("items");
        Until(() => UIManager.Instance.GetLastOpenedPopup()?.PopupNode?.Id == "UIInventory");
        Wait(0.5);
        Picture("hud/popup");
        Press("close");
        Wait(0.5);
        NetworkManager.Instance.SendToServer(
            new CS_BUILDING_UPGRADE { objectId = VillageManager.Instance.GetMyBuilding(EBuildingType.Temple)!.ObjectId }
        );
        SendTroop();
        // The request only leaves the client here, so the wait is for the troop to come back in
        // the client's own count. It must be exactly one, without scouts.
        Until(static () => TroopManager.Instance.PlayerTroopsCount(bWithScoutTroop: false) == 1);
        Wait(0.5);
        Picture("hud/busy");
        Press("switch");
        Wait(1.5);
        Picture("hud/map");
        Press("searchPlace");
        Press("x");
        // With the caret at the end, the Backspaces take away up to four characters, so that 3000
        // is not appended to what stood there.
        Press(Key.End);
        for (var i = 0; i < 4; i++)
            Press(Key.Backspace);
        Type("3000");
        Wait(0.3);
        Picture("hud/search");
        Press("go");
        // The search has worked once the camera itself is there: its X must lie within 1 of the
        // 3000 typed above.
        Until(() => MathF.Abs(CameraManager.Instance.ViewPointOnField.X - 3000) < 1);
        Press("fold");
        Wait(0.5);
        Picture("hud/folded");
    }

    private static void SendTroop()
    {
        var commander = CommanderManager.Instance.CommanderList[0];
        // Takes the first trainable soldier of tier 1 in the tables, and relies on there being
        // one.
        var soldier = Array.Find(DataContext.Tables.Soldier.DataList, one => one is { UnitTier: 1, IsTrainable: true })!;
        NetworkManager.Instance.SendToServer(
            new CS_TROOP_MAKE
            {
                commanderId = commander.TemplateId,
                soldierList =
                [
                    new SoldierData
                    {
                        templateId = soldier.TemplateId,
                        state = ESoldierState.Alive,
                        amount = 100,
                    },
                ],
                targetData = new MoveTargetData { targetPosition = MyCharacterContextManager.Instance.CityPosition + new Vector2(60, 20) },
            }
        );
    }
}
