using DataCenter;

namespace Verdanth.Luck;

/// <summary>
/// Leads the random player to every building, item and kind of map object, and to situations that only the realm can cause.
/// </summary>
internal sealed partial class Errands(Playground ground, Random random)
{
    private static readonly string[] Shortcuts =
    [
        "OpenBuildingLayerPopup(null)",
        "OpenResearchPopup",
        "OpenFieldObjectSearchLayerPopup(Barbarian,1,Search)",
        "OpenFieldObjectSearchLayerPopup(Plantation,1,Search)",
        "OpenAllianceMainPopup",
        "OpenAllianceSupportPopup",
        "OpenAllianceResearchTreePopup",
        "OpenAllianceGiftPopup",
        "OpenAllianceTerritoryPopup",
        "OpenRallyPopup",
        "OpenProfilePopup",
        "OpenPopup(UIInventory)",
        "OpenPopup(UIScoutInfoPopup)",
        "GoToScene(Pub)",
        "GoToScene(AdventureScene)",
        "GoToScene(CivilizationChangeScene)",
        "GotoCommanderScene(LevelUp)",
        "GotoCommanderScene(GradeUp)",
        "Package(Page_Gem)",
        "Resupply(false,Food,Food,Wood,Stone,Gold)",
        "ChaosGemPopup",
        "UseAccelerateItem(Training)",
        "FindFieldObjectCity",
    ];

    private static readonly string[] Cheats =
    [
        "NeighbourWar Scout",
        "NeighbourWar Attack",
        "NeighbourWar Support",
        "NeighbourWar AllyRally",
        "NeighbourWar RallyOnAlly",
        "NeighbourWar RallyOnMe",
        "RallyMoveStart",
        "NeighbourMove",
        "CityRaid",
        "TroopReset",
        "BattleStage 3",
        "BattleAmbush",
        "SoldierWound 500",
        "AllSoldierCreate 10000",
        "CommanderCreateAll 10 2 1 0",
        "DispatchComplete",
        "MailSamples",
        "MailInvite",
        "ChatFlood 30",
        "PlayTime 60",
        "SpecialShopOpen",
        "StoryChapter 2",
        "AdventureClear 3",
        "NpcKillRecord 20",
        "MemorialWake 2",
        "OccupiedBuildingState Opened",
        "OccupiedBuildingTaken",
        "OccupiedBuildingWon",
        "AllianceRank Rank1",
        "AllianceNewcomer",
        "AllianceAskHelp 5",
        "AllianceResearchFinish",
        "AllianceAllCurrencyCreate 5000000",
        "AllianceBuilders",
        "AllianceGuest",
        "AllianceGoods",
        "AllianceRaid",
        "AllianceRival",
        "AllianceBuildingFire",
        "AllianceBuildingFinishAll",
    ];

    // Commands that refill the player's goods and alliance before most errands. Random presses soon spend all goods and leave the alliance,
    // and then the game would refuse almost everything.
    private static readonly string[] Comforts =
    [
        "CurrencyCreate Food 9000000",
        "CurrencyCreate Wood 9000000",
        "CurrencyCreate Stone 9000000",
        "CurrencyCreate Gold 9000000",
        "CurrencyCreate Gem_Free 90000",
        "AllianceJoin",
        "AllianceRank Leader",
    ];

    private static IEnumerable<Building> Buildings => ConstructionManager.Instance.Tiler?.GetVillageObjects<Building>() ?? [];

    private static IEnumerable<IGrouping<string, DataCenter.ItemNormal.DataNode>> ItemKinds =>
        DataContext.Tables.ItemNormal.DataList.GroupBy(static row => $"{row.ItemType} {row.GroupId}");

    /// <summary>All errands that are possible now. The player must be logged in.</summary>
    public List<Errand> All() =>
        [
            .. Shortcuts.Concat(EventShortcuts()).Select(command => new Errand(command, Go(command))),
            .. Sight.MainButtons.Select(static one => one.Name).Distinct().Select(name => new Errand(name, Press(name))),
            .. Buildings.Select(static one => one.BuildingType).Distinct().Select(type => new Errand($"{type}", Select(type))),
            .. ItemKinds.Select(kind => new Errand($"item {kind.Key}", ShowItem(OneOf(kind).Id))),
            .. MapObjects.Select(static one => one.type).Distinct().Select(type => new Errand($"map {type}", Visit(type))),
            .. Scenes(),
        ];

    /// <summary>
    /// Closes all windows and runs the errand's steps. Before an errand without `Aims`, a random command changes something in the realm.
    /// </summary>
    public void Run(Errand errand)
    {
        if (!Order.CloseEverything(ground))
            return;
        // In the season's world many windows are closed, so errands with `Aims` begin at home.
        if (Me.InSvSServer() && (errand.Aims.Length > 0 || random.Next(6) == 0))
            (Press("war/season", "goHome", "button1") + Rest(15))();
        if (errand.Aims.Length == 0)
            ground.Cheat(random.Next(8) == 0 ? Comforts : [OneOf(Cheats)]);
        // A step may be several actions joined by `+`. Each of them may cause a new login, so the next one waits for the main screen.
        foreach (var step in errand.Steps.SelectMany(static step => step.GetInvocationList()).Cast<Action>())
            if (Sight.IsLoggedIn || ground.Runtime.RunUntil(static () => Sight.IsOnMainScreen, 3))
                step();
        ground.Refusal = null;
    }

    private static IEnumerable<string> EventShortcuts() =>
        EventManager.Instance.GetActiveEvents().Select(static one => $"OpenEventPopup({one.DataNode.Id})");
}
