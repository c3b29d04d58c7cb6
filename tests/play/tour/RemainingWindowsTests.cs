/*
 * Opens windows one after another in a running city, inspects their pages and fails with a list of
 * the faults found. A test hands an opening action to Visit, which waits for a new window in
 * front, lets See inspect it with its other tabs, and closes it again. Where one window is reached
 * from inside another, the test calls See itself and closes afterwards. Inspect gathers the faults
 * in _faults, so a test has to end with AssertNoFaults or they would go unnoticed.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using DataCenter;
using Engine;
using NetworkMessage;
using Verdanth;
using Xunit;

namespace Tests.Play;

/// <summary>
/// The windows and pages that no feature's walk comes to, in the grown city. Each is inspected; `tools/tour` does the same for all walks.
/// </summary>
public sealed class RemainingWindowsTests : GameTest
{
    /// <summary>
    /// xUnit makes a new instance for each test case, so the list starts empty and holds the faults
    /// of one case.
    /// </summary>
    private readonly List<string> _faults = [];

    public RemainingWindowsTests()
        : base(grown: true) => Arrive();

    /// <summary>
    /// Read anew at each use, so no manager is held over the restart that Speak makes.
    /// </summary>
    private static UIManager Windows => UIManager.Instance;
    private static MyCharacterContextManager Me => MyCharacterContextManager.Instance;
    private static Verdanth.CommanderData Commander => CommanderManager.Instance.CommanderList[0];

    [Theory]
    [InlineData("en"), InlineData("ko")]
    public void Every_notice_holds_its_text(string language)
    {
        Speak(language);
        foreach (var row in DataContext.Tables.UIPopup.DataList)
        {
            if (row.Template != "NoticePopup")
                continue;
            // Each notice gets the same four values, whatever its text makes use of, and a
            // callback that does nothing.
            Windows.Ask(row.Id, () => { }, "Kagemori", "12,500", "300", "2 h");
            Settle();
            // The first one comes once the screen has been made anew in the other language.
            Until(() => Inspection.Front is not null);
            Inspect(row.Id);
            Windows.ClosePopupAll();
        }
        AssertNoFaults();
    }

    [Fact]
    public void The_city_and_its_stores()
    {
        Visit(() => Press(EButtonType.BuffList, EBuildingType.Temple));
        Visit(() => Press(EButtonType.ObservationPost, EBuildingType.ObservationPost));
        Visit(() => Press(EButtonType.Research, EBuildingType.Academy));
        Visit(() => Press(EButtonType.InfantryTraining, EBuildingType.InfantryTraining));
        Visit(() => Press(EButtonType.SoldierCure, EBuildingType.Hospital));
        Visit(() => Press(EButtonType.Shop, EBuildingType.Shop));
        Visit(() => Press("items"));
        Visit(() => Press("quests"));
        Visit(() => Press("deploy"));
        Visit(UIActionPointChargePopup.Open);
        Visit(() => UIItemUsePopupHelper.OpenCurrencyChargePopup("Food", 900_000_000));
        Visit(() => ResupplyUtil.OpenForLack([(EStuffType.Currency, "Food", 100_400_000), (EStuffType.Currency, "Stone", 100_100_000)]));
        Visit(UIResupplyChaosGemPopup.Open);
        Visit(UIVipBuyPopup.Open);
        Visit(UIVipPopupLevelUp.Open);
        Visit(() => UICommanderExpUpPopup.Open(Commander));
        Visit(() => UIStatueExchangePopup.Open(Commander));
        Visit(UITroopInfoDetailPopup.Open);
        Visit(UITroopDetailPopup.Open);
        Visit(() => Windows.OpenPopupAsync("UIWarFrenzyGuidePopup"));
        AssertNoFaults();
    }

    [Fact]
    public void Missions_rewards_and_rankings()
    {
        Press(EButtonType.Dispatch, EBuildingType.ObservationPost);
        // The HUD may still be in front right after the press, so it does not count as the opened
        // window.
        Until(() => Inspection.Front is not (null or UIHUD));
        See();
        // The first panel has to stay open, as its own button leads to the next window; Visit
        // would have closed it. Of the active BeginMission buttons, the one with the greatest Y is
        // tapped.
        var buttons = Inspection
            .Front!.Owner.FindAllBelow<UIORVEKButton>()
            .FindAll(one => one.IsActive && one.Owner.Name == "BeginMission");
        Tap(PlaceOf(buttons.MaxBy(one => one.Owner.Position.Y)!.Owner));
        See();
        Windows.ClosePopupAll();
        Settle();
        var gold = StuffData.Of(EStuffType.Currency, Me.GetResourceData("Gold")!.TemplateId, 500);
        var mission = DataContext.Tables.Dispatch.DataList[0];
        Visit<UIDispatchCompletePopup>("UIDispatchCompletePopup", popup => popup.SetData(mission, [Commander.TemplateId], [gold], true));
        Visit<UIMileageChangePopupBase>("MileageChangePopup", popup => popup.SetData(10, gold));
        Visit<UIPubRewardPopup>(
            "UIMileageRewardPopup",
            popup => popup.SetData([StuffUtil.ToParam(gold)], trailEffect: false, collectionCommander: false)
        );
        Visit<UIStuffUseNoticePopup>(
            "UIPopupBattlePassEXPBuy",
            popup =>
                popup.SetData(
                    EStuffType.Currency,
                    "Gem",
                    120,
                    () => { },
                    UIStuffUseNoticePopup.OptionType.DoNotNoticeGemUse,
                    onCheckBox: false
                )
        );
        var chapter = QuestManager.Instance.GetGuideMissions().Chapters[0];
        Visit<UIGuideMissionRewardPopup>("UIGuideMissionRewardPopup", popup => popup.SetData(chapter, trailEffect: false));
        Visit(() => Windows.OpenPopupAsync("UIGuideMissionChapterTitlePopup"));
        // Puts the item into the inventory first, because the next step takes entry 0 of its list
        // and would fail on an empty one.
        Cheat("ItemCreate", "Select_Goods 1");
        Visit(() => InventoryManager.Instance.UseItem(InventoryManager.Instance.GetItemListById("Select_Goods")[0], 1).Forget());
        Visit(() => OpenPrizes("GreatGames"));
        Visit(() => OpenPrizes("NestHunt"));
        Visit<UIRankingRewardPopup>("UIRankingRewardPopup", popup => popup.SetData("Nest"));
        Visit(() => ChronicleManager.Instance.OpenViewingChroniclePopup().Forget());
        var maker = new ChronicleRankingInfo
        {
            allianceId = AllianceManager.MyAllianceId,
            rank = 1,
            name = AllianceManager.Instance.Info.Name,
            achieveAmount = 12,
        };
        Visit<UIChronicleAllianceRankingPopup>("UIChronicleAlliancePopup", popup => popup.SetData([maker]));
        AssertNoFaults();
    }

    [Fact]
    public void The_alliance_and_the_account()
    {
        Visit(() => Press("alliance"));
        Visit(() => UIAllianceResearchTreePopup.Open().Forget());
        Visit(() => UIAllianceRankingPopup.Open().Forget());
        Visit(() => UIRankingDetailPopup.Open(EAllianceMemberRankingType.IndividualGodPower).Forget());
        Visit(() => UIAllianceOccupiedBuildingPopup.Open().Forget());
        Visit(() => UIAllianceTerritoryPopup.Open().Forget());
        Visit(() => UIAllianceSupportTroopPopup.Open().Forget());
        Visit(() => Windows.OpenPopupAsync("UIRallyPopup"));
        Visit(() => Press("mail"));
        Visit(() => Windows.OpenPopupAsync("UIAccountPopup"));
        Visit(() => Windows.OpenPopupAsync("UITryAccountClosePopup"));
        Visit(() => Windows.OpenPopupAsync("UIMaintenancePopup"));
        // Opened without Visit, since the ChangeServer button can only be pressed while this popup
        // still stands.
        Windows.OpenPopupAsync("UIScheduleTestPopup");
        Settle();
        Press("ChangeServer");
        See();
        Windows.ClosePopupAll();
        var other = new AccountCharacterData { serverId = 3, characterName = "Settler2" };
        Visit<UICharacterChangeCheckPopupBase>("UICharacterChangeCheckPopup", popup => popup.SetData(other));
        // Has to come after the visits to the alliance's own windows, which are opened as a
        // member.
        Cheat("AllianceLeave");
        var listing = AllianceManager.Instance.RequestAllianceListingViewDatas();
        // FirstOf reads the task's result, so the answer must have arrived before the popup is
        // filled.
        Until(() => listing.IsCompleted);
        Visit<UIAllianceRecommendPopup>("UIAllianceRecommendPopup", popup => popup.AllianceData = FirstOf(listing));
        // Scenes are not popups that Visit could close again, so they are opened and inspected
        // directly, and each is replaced by the next.
        foreach (var scene in (string[])["CivilizationSelect", "CivilizationChangeScene"])
        {
            UISceneManager.Instance.OpenScene(scene);
            Runtime.Run(2, 0.1);
            See();
        }
        Visit(() => UICivilizationChangeInfoPopup.Open(DataContext.Tables.CivilizationBasic.DataList[^1], 10_000));
        AssertNoFaults();
    }

    [Fact]
    public void The_scouts_panels()
    {
        Press("switch");
        Runtime.Run(2, 0.1);
        Visit(() => UIScoutProcessionLayerPopup.Open(Me.CityPosition + new Vector2(30, 0), null));
        // First throws if no such troop is on the field, so the test needs at least one there.
        var band = FieldObjectContextManager.Instance.FieldObjects.OfType<FieldObjectNpcTroop>().First();
        Visit(() => FieldObjectPanels.Instance.OpenLayerPopup("UIFieldObjectNpcTroopCommonLayerPopup", band).Forget());
        // Starts 1500 to the left of the city and goes on in steps of 50 until exploring is not
        // refused. From a city at X 2000 it tries 1500 less, 500, then 450, and so on; the loop
        // also ends once X is no longer above 0.
        var fog = Me.CityPosition - new Vector2(1500, 0);
        while (FogManager.Instance.GetExplorationRefusal(fog) is not null && fog.X > 0)
            fog.X -= 50;
        CameraManager.Instance.SetViewPointOnField(fog, teleport: true);
        Visit(() => FogManager.Instance.Select(fog));
        AssertNoFaults();
    }

    /// <summary>
    /// Waits for the HUD, then lets the game run on before closing popups, so that those which open
    /// by themselves in that time are closed too.
    /// </summary>
    private void Arrive()
    {
        Until(() => Inspection.Front is UIHUD, 60);
        Runtime.Run(8, 0.25);
        Windows.ClosePopupAll();
        Settle();
    }

    private void Speak(string language)
    {
        // A restart is slow and changes nothing when the language is already the wanted one.
        if (language == LanguageManager.Instance.GetISOLanguage())
            return;
        LanguageManager.Instance.SetLanguage(language);
        GameStarter.FlushGameState(FlushGameStateParam.Restart()).Forget();
        // The old HUD must be gone first, or Arrive would take it for that of the restarted game.
        Until(() => Inspection.Front is null);
        Arrive();
    }

    private static void Press(EButtonType button, EBuildingType building) =>
        BuildingButtons.Press(button, VillageManager.Instance.GetMyBuilding(building)!);

    private static AllianceListingViewData FirstOf(Task<SC_ALLIANCE_LISTING_VIEWDATA_LIST_REQUEST?> listing) => listing.Result!.datas[0];

    /// <summary>
    /// Goes to the prizes by way of the event window and its ranking, settling after each step so
    /// that the next button is there to press. Visit looks only when this returns, so the windows
    /// on the way are not inspected. The event has to be among the active ones.
    /// </summary>
    private void OpenPrizes(string eventId)
    {
        Press("HUDEvents");
        Settle();
        var shown = EventManager.Instance.GetActiveEvents().ToList().Find(one => one.DataNode.Id == eventId)!;
        Windows.GetOpenedUI<UIEventPopup>()!.SetTabIndexByEventData(shown);
        Settle();
        Press("EventRanking");
        Settle();
        Press("EventPrizes");
    }

    private void Visit<T>([RowOf("UIPopup")] string id, Action<T> fill)
        where T : class => Visit(() => Windows.OpenPopupAsync(id, fill));

    // Opens a window, looks at each of its pages, and closes all.
    private void Visit(Action open, [CallerArgumentExpression(nameof(open))] string what = "")
    {
        // Noted before opening, so that a window which was already in front is not mistaken for
        // the new one.
        var before = Inspection.Front;
        open();
        Until(() => Inspection.Front is { } front && front != before, what: $"a window after {what}");
        See();
        Windows.ClosePopupAll();
        // Panels on the map, such as those of the scouts' test, are closed by a call of their own.
        Windows.CloseLayerPopup();
        Settle();
    }

    private void See()
    {
        Settle();
        Until(() => Inspection.Front is not null);
        var window = Inspection.Front!;
        var name = Inspection.NameOf(window);
        Inspect(name);
        // The tabs are gathered once, before the first tap, because each tap changes which one is
        // on. The page already shown was inspected above and is left out.
        var tabs = window.Owner.FindAllBelow<UITabItem>().FindAll(tab => tab.IsActive && !tab.IsOn);
        for (var i = 0; i < tabs.Count; i++)
        {
            Tap(PlaceOf(tabs[i].Owner));
            Settle();
            // The first page has no number, so the others count from 2: with three tabs, the first
            // of them on, the names end in nothing, -2 and -3.
            Inspect($"{name}-{i + 2}");
        }
    }

    private void Settle() => Runtime.Run(0.6, 0.15);

    private void Inspect(string name)
    {
        // Pictures are taken only on a tour, while faults are gathered in every run. The language
        // in the name keeps the two runs of the notices from overwriting each other.
        if (Tour.IsOn)
            Picture($"remaining/{LanguageManager.Instance.GetISOLanguage()}-{name}");
        foreach (var fault in Inspection.Of(Inspection.Front!))
            _faults.Add($"{name}: {fault}");
    }

    /// <summary>
    /// Checked at the end, so that one run reports the faults of all its windows and not just the
    /// first.
    /// </summary>
    private void AssertNoFaults() => Assert.True(_faults.Count == 0, string.Join('\n', _faults));
}
