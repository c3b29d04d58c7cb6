/*
 * Drives the alliance features through the real screens: taps, drags and button presses go in, and
 * popups, building states and pictures come out. xUnit makes a new instance for each test, so the
 * constructor's waiting and fog clearing run before every one. Look brings a place into view,
 * OnScreen turns it into a point to tap, and See waits for the popup that answers and takes its
 * picture. Since screen points depend on the camera, Look has to come before OnScreen. Cheats set
 * up what other players would have to do.
 */
using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;
using Tests.Play;
using Xunit;

namespace Verdanth.Tests;

/// <summary>
/// The alliance on the map, as an officer of the grown city meets it: its land, a new flag, a fire, guests and a carriage.
/// </summary>
public sealed class HoldingPlayTests : GameTest
{
    public HoldingPlayTests()
        : base(grown: true)
    {
        // IsCreated is tested first, so Instance is not touched before the manager exists.
        Until(() => VillageManager.IsCreated && VillageManager.Instance.MyVillageInitialized, 60);
        Wait(1);
        Cheat("FogAllClear");
    }

    private static AllianceManager Alliance => AllianceManager.Instance;
    private static CameraManager Camera => CameraManager.Instance;
    private static FieldObjectAllianceBuilding? Preview => FieldObjectConstructionManager.Instance.TemporaryAllianceBuilding;
    /// <summary>
    /// Looks the fort up anew on each read, so a wait on its state sees the current record. First
    /// throws if the alliance has no fort.
    /// </summary>
    private static AllianceObjectData Fort => Alliance.GetBuildings(EAllianceBuildingType.AllianceFort).First()!;

    private static Vector2 OnScreen(Vector2 place) => Lens.Main!.ToScreen(new Vector3(place, 0));

    private void Look(Vector2 place)
    {
        Camera.DistanceFromViewPoint = 600;
        Camera.SetViewPointOnField(place, teleport: true);
        Runtime.Run(2, 0.05);
    }

    /// <summary>
    /// Doubles as the check that a window opened: Until has to find it before the picture is taken.
    /// The further 0.6 seconds let it settle.
    /// </summary>
    private void See(string window, string picture)
    {
        Until(() => Seen(window) is not null, what: window);
        Wait(0.6);
        Picture($"territory/{picture}");
    }

    /// <summary>
    /// Hands Run 0.5 where Look hands it 0.05, for long stretches in which nothing needs to be
    /// followed closely.
    /// </summary>
    private void Pass(double seconds) => Runtime.Run(seconds, 0.5);

    [Fact]
    public void A_flag_is_placed_and_built()
    {
        var edge = Alliance.GetBuildings(EAllianceBuildingType.AllianceFlag).First()!.position;
        Look(edge);
        UIAllianceTerritoryPopup.Open().Forget();
        See("UIAllianceTerritoryPopup", "land");
        Wheel(new Vector2(640, 300), -60);
        Wait(1);
        Press("head");
        Wheel(new Vector2(640, 300), -60);
        Wait(1);
        See("UIAllianceTerritoryPopup", "land-end");
        Press("build");
        See("UIAllianceBuildingPreviewLayerPopup", "placing-refused");
        // The preview has to start out refused, or the drag below would prove nothing about
        // finding a valid place.
        Assert.NotEqual((EConstructUnavailableReason)0, Preview!.Reason);

        // An 11 by 11 grid around the old flag, 10 units apart: i = 0 gives (-50, -50), i = 60 the
        // flag's own place and i = 120 gives (50, 50). The nearest one that the building rules
        // accept is taken; First throws if all 121 are refused.
        var places = Enumerable.Range(0, 121).Select(i => edge + new Vector2(i % 11 - 5, i / 11 - 5) * 10);
        var free = places
            .OrderBy(place => Vector2.Distance(place, edge))
            .First(place => AllianceUtil.CanConstructionAllianceBuilding(Preview.Node!, Alliance.Info.Id, place, Preview) == 0);
        // Drag takes a start and a way, not an end, hence the difference of two screen points.
        Drag(OnScreen(edge), OnScreen(free) - OnScreen(edge));
        See("UIAllianceBuildingPreviewLayerPopup", "placing");
        // Counted before the press, so that the wait below can tell the new flag from those
        // already there.
        var flags = Alliance.GetBuildings(EAllianceBuildingType.AllianceFlag).Count();
        Press("build");
        Until(() => Preview is null && Alliance.GetBuildings(EAllianceBuildingType.AllianceFlag).Count() == flags + 1);
        Wait(1);
        Assert.Null(Seen("UIAllianceBuildingConstructionPopup"));

        // Relies on the new flag being listed last.
        var site = Alliance.GetBuildings(EAllianceBuildingType.AllianceFlag).Last()!;
        Tap(OnScreen(site.position));
        See("UIFieldObjectAllianceBuildingLayerPopup", "site");
        Press("construct");
        See("UIFieldObjectStationPopup", "builders-none");
        Cheat("AllianceBuilders");
        Cheat("AllianceBuilders");
        // Two troops, one for each of the two cheats above, must be on their way before the
        // picture.
        Until(() => UIManager.Instance.GetOpenedUI<UIFieldObjectStationPopup>()?.StationData?.followTroops.Count == 2);
        See("UIFieldObjectStationPopup", "builders-coming");
        Runtime.RunUntil(() => UIManager.Instance.GetOpenedUI<UIFieldObjectStationPopup>()?.StationData?.stayTroops.Count > 0, 120);
        Pass(8);
        Press("fold");
        See("UIFieldObjectStationPopup", "builders");
        Press("join");
        See("UITroopProcessionLayerPopup", "join");
    }

    [Fact]
    public void The_leader_puts_out_a_fire()
    {
        Cheat("AllianceRank", "Leader");
        Cheat("AllianceBuildingFire");
        Cheat("OccupiedBuildingWon");
        Cheat("OccupiedBuildingWon");
        Pass(20);
        UIAllianceOccupiedBuildingPopup.Open().Forget();
        See("UIAllianceOccupiedBuildingPopup", "held");
        UIManager.Instance.ClosePopupAll();
        UIAllianceTerritoryPopup.Open().Forget();
        Until(() => Seen("TerritoryCard") is not null);
        Wait(0.6);
        // Reaches the card by child indexes and taps 100 pixels to the left of the part found, so
        // a change to the popup's tree or layout breaks this line.
        Tap(PlaceOf(Find("view/content").Children[0].Children[1].Children[0].Children[0]) - new Vector2(100, 0));
        See("UIFieldObjectAllianceBuildingLayerPopup", "fort");
        Press("detail");
        See("UIAllianceBuildingInfoPopup", "fire");
        Press("douse");
        Until(() => Fort.buildingState == EAllianceBuildingState.Repair);
        See("UIAllianceBuildingInfoPopup", "repair");
    }

    [Fact]
    public void A_rally_sets_a_rivals_flag_on_fire()
    {
        Look(Fort.position);
        Cheat("AllianceRival");
        Wait(2);
        var flag = RivalFlag()!;
        Look(flag.Position);
        Tap(OnScreen(flag.Position));
        See("UIFieldObjectAllianceBuildingLayerPopup", "rival");
        // "rally" is pressed on two panels in turn. The second between presses gives the first
        // button time to go; otherwise Until could be met by the old one.
        foreach (var button in new[] { "rally", "rally", "March", "button1" })
        {
            Until(() => Seen(button) is not null, what: button);
            Press(button);
            Wait(1);
        }
        Until(RallyManager.Instance.HaveMyRallyTroop);
        Cheat("RallyMoveStart");
        Look(flag.Position);
        // Gives the rally up to 300 steps of half a second, 150 seconds, to arrive, and the fight
        // below up to 100 seconds. Neither loop fails when its time runs out; a flag that never
        // burned is only noticed when "burns" is awaited at the end.
        for (var i = 0; i < 300 && !flag.IsInBattle; i++)
            Pass(0.5);
        Picture("territory/siege");
        for (var i = 0; i < 100 && flag.IsInBattle; i++)
            Pass(1);
        Tap(OnScreen(flag.Position));
        See("burns", "rival-burns");

        // The new one stands at the own land's border; others may be in sight.
        static FieldObjectAllianceBuilding? RivalFlag() =>
            FieldObjectContextManager
                .Instance.FieldObjects.OfType<FieldObjectAllianceBuilding>()
                .Where(static one => one.AllianceId != Alliance.Info.Id)
                .MinBy(static one => Vector2.Distance(one.Position, Fort.position));
    }

    [Fact]
    public void The_land_and_a_field_are_shown_in_Korean()
    {
        LanguageManager.Instance.SetLanguage("ko");
        // The village was already initialised before the restart, so a second passes first; the
        // wait below might otherwise be met by the old state.
        GameStarter.FlushGameState(FlushGameStateParam.Restart()).Forget();
        Wait(1);
        Until(() => Seen("alliance") is not null && VillageManager.Instance.MyVillageInitialized, 60);
        Wait(2);
        Press("alliance");
        Until(() => Seen("UIAllianceMainPopup") is not null);
        Wait(0.6);
        Press("Territory");
        See("UIAllianceTerritoryPopup", "ko-land");
        UIManager.Instance.ClosePopupAll();
        AssistCarriageManager.Instance.CS_ASSIST_POPUP(Alliance.Info.MemberList[0].characterId, Alliance.Info.MemberList[0].name);
        See("UIAssistPopup", "ko-goods");
        UIManager.Instance.ClosePopupAll();

        FieldObjectAllianceResource? field = null;
        // TakeWhile asks again before each flag, so the walk stops at the first flag with an own
        // resource field in FieldObjects. The search follows Look because it should read the
        // objects present once the view has moved. If no flag has one, field stays null and the
        // next Look throws.
        foreach (var flag in Alliance.GetBuildings(EAllianceBuildingType.AllianceFlag).TakeWhile(_ => field is null))
        {
            Look(flag.position);
            field = FieldObjectContextManager
                .Instance.FieldObjects.OfType<FieldObjectAllianceResource>()
                .FirstOrDefault(static one => one.AllianceId == Alliance.Info.Id);
        }
        Look(field!.Position);
        Tap(OnScreen(field.Position));
        See("UIFieldObjectAllianceResourceLayerPopup", "ko-field");
    }

    [Fact]
    public void Allies_stay_in_the_city_and_get_goods()
    {
        Cheat("AllianceGuest");
        // The second cheat comes 90 seconds after the first, so the list is opened with both an
        // older and a fresh call behind it.
        Pass(90);
        Cheat("AllianceGuest");
        UIAllianceSupportTroopPopup.Open().Forget();
        See("UIAllianceSupportTroopPopup", "guests");
        Press("history");
        See("UIAllianceSupportTroopLogPopup", "guests-history");
        UIManager.Instance.ClosePopupAll();

        // The own city is among those that may be listed, and it has to be skipped to reach an
        // ally's panel.
        var ally = Alliance.MemberCities.First(city => !MyCharacterContextManager.Instance.IsMyCity(city.objectId))!;
        Look(ally.position);
        Tap(OnScreen(ally.position));
        See("UIFieldObjectCityLayerPopup", "ally");
        Press("assist");
        Until(() => Seen("UIAssistPopup") is not null);
        Wait(0.6);
        // The 160 is in canvas units and is scaled to pixels, to start left of the slider's own
        // place. At scale 1 the food drag runs from 160 to 40 pixels left of it, and the wood drag
        // from 160 left to 140 right.
        Drag(PlaceOf(Find("food/Share")) - new Vector2(160 * UIManager.Instance.RootCanvas.Scale, 0), new Vector2(120, 0));
        Drag(PlaceOf(Find("wood/Share")) - new Vector2(160 * UIManager.Instance.RootCanvas.Scale, 0), new Vector2(300, 0));
        See("UIAssistPopup", "goods");
        Press("send");
        Until(() => TroopManager.Instance.GetPlayerTroops(bWithScoutTroop: true).OfType<FieldObjectAssistCarriage>().Any());
        UITroopDetailPopup.Open();
        See("UITroopDetailPopup", "carriage");
    }
}
