/*
 * Plays through the early work of a city and photographs the stages: upgrading and collecting,
 * reading about buildings, and laying out a street. Most steps press a named control, wait through
 * Shown until the next one appears, and then take the picture. Some steps speak to the game
 * directly instead, through cheaper requests or a handed-in server message, to reach a state
 * quickly. Each test logs in for itself and waits for its own village before touching anything.
 */
using ClientNetwork;
using Engine;
using NetworkMessage;
using R3;
using Verdanth;
using Xunit;

namespace Tests.Play;

/// <summary>What a player does in the city on the first day, with taps alone.</summary>
public sealed class CityWorkTests : GameTest
{
    [Fact]
    public void The_first_day()
    {
        Until(() => VillageManager.IsCreated && VillageManager.Instance.MyVillageInitialized, 60);
        Runtime.Run(1, 0.1);
        Tap(VillageManager.Instance.GetMyBuilding(EBuildingType.InfantryTraining)!);
        Runtime.Run(0.5, 0.1);
        Picture("work-1-selected");
        Press("Upgrade");
        Shown("need1", "work-2-barracks");
        // Follows the requirement shown in the barracks' window, which leads to the building whose
        // Upgrade button is pressed next.
        Press("need1");
        Shown("Upgrade", "work-3-temple");
        Press("Upgrade");
        Shown("UpgradeNow", "work-4-upgrade");
        Press("UpgradeNow");
        Runtime.Run(3, 0.1);
        Picture("work-5-running");
        Press("Builder1");
        Shown("Use_Accelerate_Build_5M", "work-5-speed-up");
        Press("close");
        // A long stretch is run in one go, so that there is something to collect before the
        // balloons are pictured.
        Runtime.Run(400);
        Runtime.Run(0.5, 0.1);
        Picture("work-6-balloons");
        Press("Collect_Orchard");
        Runtime.Run(0.4, 0.1);
        Picture("work-7-collected");
        Press("BuildMenu");
        Shown("Build_Orchard", "work-8-menu");
        Press("Military");
        // The orchard's entry is the sign of the tab: it must vanish under Military and come back
        // under Economy before the test goes on.
        Until(() => Seen("Build_Orchard") is null);
        Picture("work-8-menu-military");
        Press("Economy");
        Until(() => Seen("Build_Orchard") is not null);
        Press("Build_Orchard");
        Shown("ConfirmPlace", "work-9-placing");
        UIManager.Instance.OpenPopupAsync("UIBuildingCenterPopup");
        Shown("HireBuilder", "work-10-builders");
    }

    [Fact]
    public void What_a_building_is()
    {
        Until(() => VillageManager.IsCreated && VillageManager.Instance.MyVillageInitialized, 60);
        Runtime.Run(1, 0.1);
        // The control's name is spelled this way in the lookup text, so correcting it here alone
        // would break the match.
        Open(EBuildingType.Storehouse, "Infomation");
        Runtime.Run(1, 0.1);
        Picture("work-info");
        Open(EBuildingType.LumberMill, "Infomation");
        Runtime.Run(1, 0.1);
        Picture("work-info-bonus");
        Open(EBuildingType.Temple, "Upgrade");
        // The window springs open, and fits its height to what it says.
        Runtime.Run(0.5, 0.1);
        Press("AllLevels");
        Shown("BackToUpgrade", "work-levels");
        Press("BackToUpgrade");
        Press("FinishNow");
        Shown("ask", "work-gems");
        // Hands the client a currency message as though the server had sent it, setting wood to
        // 120. The temple's window is then opened again to show the lack, and GetMore leads on to
        // the supplies.
        MyCharacterContextManager.Instance.UpdateRecourceInfo(
            new SC_CHANGE_CURRENCY_DATA { updated = [new CurrencyData { type = ECurrencyType.Wood, amount = 120 }] }
        );
        Open(EBuildingType.Temple, "Upgrade");
        Shown("UpgradeNow", "work-lack");
        Press("UpgradeNow");
        Press("GetMore");
        Shown("Buy_Reward_Wood_1000", "work-supplies");
    }

    [Fact]
    public void A_street_of_ones_own()
    {
        Until(() => VillageManager.IsCreated && VillageManager.Instance.MyVillageInitialized, 60);
        Runtime.Run(1, 0.1);
        // The temple is raised by a direct request for an instant upgrade, and the decoration tab
        // is looked for only after level 2 has arrived.
        NetworkManager.Instance.SendToServer(
            new CS_BUILDING_UPGRADE { objectId = VillageManager.Instance.GetMyBuilding(EBuildingType.Temple)!.ObjectId, byInstant = true }
        );
        Until(() => VillageManager.MyVillageData.TempleLevel == 2);
        Press("BuildMenu");
        Until(() => Seen("Decoration") is not null);
        Runtime.Run(0.6, 0.1);
        Press("Decoration");
        Shown("Build_Road_Earth", "deco-1-menu");
        Press("Build_Road_Earth");
        Shown("ConfirmPlace", "deco-2-placing");
        // Placing goes on after each confirmation. The layout must hold exactly i pieces after
        // round i, so the city has to start with none: one after the first press, four after the
        // last.
        for (var i = 1; i <= 4; i++)
        {
            Until(() => Seen("ConfirmPlace") is not null);
            Runtime.Run(0.6, 0.1);
            Press("ConfirmPlace");
            Until(() => VillageManager.MyDecorations.Layout().Count() == i);
        }
        // The fifth placement is already offered, so it is cancelled to leave the building mode
        // before the street is laid.
        Until(() => Seen("ConfirmPlace") is not null);
        ConstructionManager.Instance.OnBuildCancelBtnClicked();

        // Eight of these cells form a ring around (6, -7), where the tree goes next. The others,
        // (3, -8), (4, -8) and (5, -9), branch off it, so the picture shows bends, ends and
        // crossings together.
        foreach (var (x, y) in new[] { (3, -8), (4, -8), (5, -8), (6, -8), (7, -8), (7, -7), (7, -6), (5, -7), (5, -6), (5, -9), (6, -6) })
            Place("Road_Earth", x, y);
        Place("Tree_Apple", 6, -7);
        Place("Bench", 4, -7);
        Runtime.Run(8, 0.1);
        Picture("deco-3-street");

        TapCell(6, -8);
        Shown("GroupSelect", "deco-4-selected");
        Press("GroupSelect");
        Shown("Rotation", "deco-5-line");
        Press("Rotation");
        Runtime.Run(0.6, 0.1);
        Picture("deco-6-turned");
        // The selected line is released first, so that the next tap and the Infomation button
        // concern the tree alone.
        VillageManager.Instance.MyVillageUnselect();
        Runtime.Run(1, 0.1);
        TapCell(6, -7);
        Press("Infomation");
        Runtime.Run(1, 0.1);
        Picture("deco-7-info");

        void TapCell(int x, int y) =>
            Tap(
                CameraManager.Instance.FieldToScreenPoint(
                    VillageManager.Instance.Tiler!.GridPositionToWorldPosition(new GridPosition(x, y))
                        + new System.Numerics.Vector3(0, GridPosition.HeightCriterion, 0)
                )
            );

        // Creates a decoration by request, without the menu. The cell travels as a single index,
        // and the id must exist in the decoration table.
        void Place(string id, int x, int y)
        {
            var reply = NetworkManager.Instance.Send<SC_DECORATION_CREATE>(
                new CS_DECORATION_CREATE
                {
                    templateId = DataCenter.DataContext.Tables.Decoration.GetDataNode(id)!.TemplateId,
                    posIndex = GridPosition.GridPositionToIndex(x, y),
                }
            );
            // The game is kept running until the reply is in, so reading Result afterwards does
            // not block. A null reply also fails the assertion, as null is not Success.
            Until(() => reply.IsCompleted);
            Assert.Equal(EResultCS.Success, reply.Result?.result);
        }
    }

    /// <summary>
    /// Waits for the named control, then a little longer, because a window may still be moving when
    /// its control can first be found.
    /// </summary>
    private void Shown(string name, string picture)
    {
        Until(() => Seen(name) is not null);
        Runtime.Run(0.6, 0.1);
        Picture(picture);
    }
}
