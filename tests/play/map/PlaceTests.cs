/*
 * Walks through the map's fixed places, the search, the teleport and the placing of a building.
 * Targets come from two sources: NearestSpot reads the static map data, while Near moves the
 * camera about until a live object of the wanted type turns up. TapAt looks, taps and waits for
 * the panel; Visit also closes it again, and is used where the panel is not needed further. Screen
 * points hold only for the current camera, so each is computed after Look.
 */
using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;
using Verdanth;
using Xunit;

namespace Tests.Play;

/// <summary>The fixed places of the map, the search and the teleport, as a player meets them.</summary>
public sealed class PlaceTests : GameTest
{
    public PlaceTests()
        : base(grown: true)
    {
        AwaitMainScreen(Tour.Language ?? "ko");
        Until(() => VillageManager.IsCreated && VillageManager.Instance.MyVillageInitialized, 60);
        Wait(1);
        Cheat("FogAllClear");
        // Look never sets the distance, so this one holds for the pictures of every test here.
        Camera.DistanceFromViewPoint = 600;
        Runtime.Run(5, 0.1);
    }

    private static CameraManager Camera => CameraManager.Instance;
    private static Vector2 Home => MyCharacterContextManager.Instance.CityPosition;

    private static Vector2 OnScreen(Vector2 place) => Lens.Main!.ToScreen(new Vector3(place, 0));

    /// <summary>
    /// Needs no live object at the spot, so it also finds places far from the current view. The
    /// node must exist for the kind asked for.
    /// </summary>
    private static Vector2 NearestSpot(EFieldObjectType kind) =>
        Array
            .ConvertAll(FieldMapResource.GetStaticSpotGroupNode(kind)!.SpotDataList, spot => new Vector2(spot.Position.X, spot.Position.Y))
            .MinBy(place => Vector2.Distance(place, Home));

    private void Look(Vector2 place)
    {
        Camera.SetViewPointOnField(place, teleport: true);
        Runtime.Run(1.5, 0.05);
    }

    private void TapAt(Vector2 place, string panel, string picture)
    {
        // Looks slightly beside the place, so the tap does not fall on the exact centre of the
        // view.
        Look(place + new Vector2(20, 5));
        Tap(OnScreen(place));
        Until(() => Seen(panel) is not null, what: $"{panel} for {picture}");
        Wait(0.5);
        Picture($"places/{picture}");
    }

    private void Visit(Vector2 place, string panel, string picture)
    {
        TapAt(place, panel, picture);
        UIManager.Instance.CloseLayerPopup();
        // The panel has to be gone before the next visit: cracks, passes and sanctuaries share one
        // popup, and a leftover would pass for the answer to the next tap.
        Until(() => Seen(panel) is null);
    }

    /// <summary>
    /// Gives the position at the moment of the search, not the object, so a target that moves may
    /// have left it by the time it is tapped. Find takes the first match in list order, not the
    /// nearest.
    /// </summary>
    private Vector2 Near<T>(Predicate<T> isWanted)
        where T : FieldObjectCommon
    {
        for (var i = 0; i < 9; i++)
        {
            // Visits a 3 by 3 grid with 300 units between points, starting at home: i = 0 gives
            // (0, 0), i = 1 gives (300, 0), i = 2 gives (-300, 0) and i = 3 gives (0, 300).
            Look(Home + new Vector2((i + 1) % 3 - 1, (i / 3 + 1) % 3 - 1) * 300);
            if (FieldObjectContextManager.Instance.FieldObjects.OfType<T>().ToList().Find(isWanted) is { } one)
                return one.GetWorldPosition();
        }
        throw new InvalidOperationException($"No {typeof(T).Name} stands near the city");
    }

    [Fact]
    public void Each_kind_of_place_has_its_panel()
    {
        foreach (var kind in new[] { EFieldObjectType.Crack, EFieldObjectType.Pass, EFieldObjectType.LokiSanctuary })
            Visit(NearestSpot(kind), "UIFieldObjectOccupiedBuildingLayerPopup", kind.ToString());
        Visit(NearestSpot(EFieldObjectType.AllianceResourceObject), "UIFieldObjectAllianceResourceLayerPopup", "resource");
        Visit(NearestSpot(EFieldObjectType.Memorial), "UIFieldObjectMemorialLayerPopup", "memorial");
        Visit(Near<FieldObjectMonsterNest>(_ => true), "UIFieldObjectMonsterNestLayerPopup", "nest");
        Visit(Near<FieldObjectAllianceBuilding>(_ => true), "UIFieldObjectAllianceBuildingLayerPopup", "fort");
        Visit(Near<FieldObjectNpcTroop>(_ => true), "UIFieldObjectNpcTroopLayerPopup", "monster");
        Visit(Near<FieldObjectRaidBoss>(_ => true), "UIFieldObjectRaidBossTroopLayerPopup", "boss");
        Visit(Near<FieldObjectRallyNpc>(_ => true), "UIFieldObjectRallyNPCLayerPopup", "ogre");
        Visit(Near<FieldObjectGatherable>(_ => true), "UIFieldObjectGatherLayerPopup", "gather");
        Visit(Near<FieldObjectCity>(city => !city.IsMyCity), "UIFieldObjectCityLayerPopup", "city");
        Visit(Home, "UIFieldObjectCityLayerPopup", "home");
    }

    [Fact]
    public void The_search_flies_to_its_find()
    {
        Press("findOnMap");
        Until(() => Seen("UIFieldSearchLayerPopup") is not null);
        Wait(0.5);
        Picture("places/search");
        Press("find");
        Until(() => FieldObjectManager.Instance.LatestFieldSearchInfo.SearchResultList.Count > 0);
        var find = FieldObjectManager.Instance.LatestFieldSearchInfo.SearchResultList[0];
        // Time for the camera to fly there; the find must then lie within 150 pixels of the middle
        // of the screen.
        Wait(1.8);
        Picture("places/found");
        Assert.InRange(Vector2.Distance(OnScreen(find.position), Screen.Size / 2), 0, 150);
    }

    [Fact]
    public void The_city_is_dragged_to_its_new_place_and_moves_there()
    {
        // Kept because Home changes once the city has moved.
        var from = Home;
        var goal = OpenGround();
        Look(goal);
        Fingers.Down(OnScreen(goal));
        Wait(0.8);
        Fingers.Up();
        Until(() => Seen("UIEmptyFieldLayerPopup") is not null);
        Wait(0.3);
        Picture("places/open-ground");
        Press("teleport");
        Until(() => Seen("UITeleportPreviewLayerPopup") is not null);
        Wait(0.5);
        Picture("places/teleport");
        var preview = FieldObjectConstructionManager.Instance.CityPreview!;
        // The preview is first dragged over the old city and then back to the open ground, so the
        // move is asked for from a valid place. The second drag starts from where the preview
        // really is.
        var way = OnScreen(from) - OnScreen(goal);
        Drag(OnScreen(goal), way);
        Wait(0.5);
        Picture("places/teleport-dragged");
        Drag(OnScreen(preview.GetWorldPosition()), OnScreen(goal) - OnScreen(preview.GetWorldPosition()));
        Wait(0.5);
        // The drop need not land exactly on the intended point, and the comparisons below are
        // exact, so the goal becomes the preview's own position. It has to be read before the move
        // is confirmed.
        goal = preview.GetWorldPosition();
        Press("move");
        for (var i = 0; i < 6; i++)
        {
            Wait(0.6);
            Picture($"places/move-{i}");
        }
        Until(() => Home == goal && !FieldObjectConstructionManager.Instance.IsMyCityTeleporting);
        Assert.Equal(goal, MyCharacterContextManager.Instance.MyCityData!.GetWorldPosition());
    }

    private Vector2 OpenGround()
    {
        Look(Home);
        // Follows a spiral of about three turns around the city: the radius is 35 at angle 0, 41
        // at angle 3 and nearly 75 at the end. A place counts only if it is clear of other objects
        // by the city's radius plus 4 and the teleport rules accept the ground.
        for (var angle = 0f; angle < 20; angle += 0.3f)
        {
            var place = Home + new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * (35 + 2 * angle);
            var isFree = !FieldObjectCollision.MarkTouched(place, TeleportRules.CityRadius + 4, except: null);
            if (isFree && TeleportRules.CheckGround(ETeleportType.Targeted, place) == ETeleportFailReason.None)
                return place;
        }
        throw new InvalidOperationException("There is no room around the city");
    }

    [Fact]
    public void Errands_help_and_the_placing_of_a_building_are_shown()
    {
        var place = Home + new Vector2(-10, 30);
        FieldObjectMoveData MarchFrom(Vector2 p) =>
            new()
            {
                state = EMoveState.Move,
                path = [p, p + new Vector2(60, 0)],
                targetPosition = p + new Vector2(60, 0),
                speed = 1,
            };
        // Three made-up records stand 20 units apart along X, so that they fit into one picture.
        // The rally carries its march inside troopData, the other two directly.
        FieldObjectData[] records =
        [
            new ScoutObjectData
            {
                type = EFieldObjectType.Scout,
                moveData = MarchFrom(place),
                characterName = "Ada",
                position = place,
            },
            new AssistCarriageObjectData
            {
                type = EFieldObjectType.AssistCarriage,
                moveData = MarchFrom(place + new Vector2(-20, 0)),
                characterName = "Ada",
                position = place + new Vector2(-20, 0),
            },
            new RallyObjectData
            {
                type = EFieldObjectType.RallyTroop,
                characterName = "Ada",
                state = ERallyStateType.Move,
                position = place + new Vector2(20, 0),
                troopData = new()
                {
                    commanderId = 1,
                    moveData = MarchFrom(place + new Vector2(20, 0)),
                    targetRelationData = new(),
                    soldierData = [new() { templateId = 1, amount = 50000 }],
                },
            },
        ];
        Look(place);
        var n = 0;
        // Object ids run from 900,000 to 900,002, so each record has its own, and each gets an
        // empty battleData before the object is created from it.
        foreach (var record in records)
        {
            (record.objectId, record.battleData) = (900_000 + n++, new());
            FieldObjectContextManager.Instance.CreateFieldObject(record, isFieldSpawnInView: false);
        }
        Wait(1.5);
        Picture("places/troops");
        Visit(Near<FieldObjectGatherable>(g => g.GetRelationship() != ERelationship.None), "UIFieldObjectGatherLayerPopup", "gathering");
        // TapAt instead of Visit, because the panel must stay open for its help button.
        TapAt(NearestSpot(EFieldObjectType.Crack), "UIFieldObjectOccupiedBuildingLayerPopup", "crack-again");
        Press("help");
        Wait(1);
        Picture("places/help");
        UIManager.Instance.CloseAll();
        Look(Home);
        // The result is dropped; the wait that follows gives the mode time to start, and the
        // assertion at the end shows whether the preview exists after the drag.
        _ = FieldObjectConstructionManager.Instance.EnterAllianceBuildingConstructionMode(
            DataContext.Tables.AllianceBuilding.DataList[0].TemplateId
        );
        Wait(2);
        Drag(new Vector2(640, 360), new Vector2(-200, 100));
        Wait(1);
        Picture("places/placing");
        Assert.NotNull(FieldObjectConstructionManager.Instance.TemporaryAllianceBuilding);
    }
}
