using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// Loads the pictures of the city or of a part of the map before the camera comes there. Loading takes a moment, and pictures that nothing
/// shows are unloaded.
/// </summary>
public static class ViewPictures
{
    private const string MapDrawings = "map/";

    // How much ground the camera sees for each map unit of its height: half the width and half the depth, in map units, with a small
    // margin.
    private static readonly Vector2 SeenPerHeight = new(0.13f, 0.075f);

    // How far beaches reach from the shore, in map units. Farther away there is grass.
    private const float BeachWidth = 100;

    // The height of the camera when it has left the city for the map, in map units. `ExpectNearMap` loads what is visible from there.
    private const float NearHeight = 600;

    // Above this height of the camera, in map units, drawings that are only seen from far away are loaded, too.
    private const float FarHeight = 700;

    // Mountains are loaded up to this many times as far away as the camera sees.
    private const float MountainsAhead = 6;

    /// <summary>
    /// Begins to load everything that will be seen at the end of a camera's flight, including the pictures on the buttons and panels of the
    /// present screen.
    /// </summary>
    public static void Expect(CameraView view)
    {
        foreach (var picture in UISceneManager.Instance.CurrentUIScene?.FindAllBelow<Picture>() ?? [])
            if (picture.Owner.ActiveInTree)
                Assets.Expect(picture.Sprite);
        ExpectWorld(view);
    }

    /// <summary>
    /// Begins to load the pictures of the city or the map that will be seen at the end of a camera's flight, but none for buttons and
    /// panels.
    /// </summary>
    public static void ExpectWorld(CameraView view)
    {
        var level = CameraManager.Instance.GetLODByDistance(view.Distance);
        if (LODViewResource.IsVillageView(level))
            ExpectCity();
        else
            ExpectMap(view.Place, view.Distance);
    }

    /// <summary>
    /// Begins to load the land around a position, and the objects that are known to stand there, as far as a camera at this height sees.
    /// </summary>
    public static void ExpectMap(Vector2 place, float height)
    {
        FieldSprites.ExpectGround(IsSeaNear(place, height));
        var isFar = height > FarHeight;
        FieldSprites.ExpectLand(isFar);
        FogManager.Instance.View?.ExpectPicture(Area.Around(place, SeenPerHeight * height * 2));
        // Mountains are loaded farther around than the rest, since the player would notice a missing mountain most. Each kind of ground has
        // its own atlas page of mountains.
        Ridges.Current?.ExpectPictures(Area.Around(place, SeenPerHeight * height * MountainsAhead * 2));
        var camera = CameraManager.Instance;
        var level = camera.GetLODByDistance(height);
        if (LODViewResource.IsFieldView(level))
        {
            Ridges.Current?.ExpectNear(Area.Around(place, camera.ViewBox2D.Size * height / camera.DistanceFromViewPoint));
            ExpectPlaces(place, SeenPerHeight * height);
            return;
        }
        // When the camera is farther away, all buildings and camps are icons. The icons are on two atlas pages, one of them for bosses.
        // Each of these two calls loads one page.
        Assets.Expect(FieldSprites.Get("small/town"));
        Assets.Expect(FieldSprites.Get("small/boss"));
        if (LODViewResource.IsFilterView(level))
            MapPlan.Current?.ExpectPictures(Area.Around(place, SeenPerHeight * height * MountainsAhead));
    }

    /// <summary>Loads the player's city, with its guards and rivers, for a camera that comes back to it.</summary>
    public static void ExpectCity()
    {
        VillageManager.Instance.MyVillage?.ExpectPictures();
        // Also loads the picture of the whole city that the map shows. When the player zooms in on the city with the wheel, he sees this
        // picture before he sees the single buildings.
        VillageManager.Instance.GetMyVillageMainBuilding()?.Visual.OrNull()?.ExpectFar();
        FieldSprites.ExpectGround(isSeaNear: false);
        foreach (var action in (ReadOnlySpan<string>)["walk", "idle"])
            Assets.Expect(FieldSprites.GetFigure("infantry", action, Figure.Sideways).FirstOrDefault());
    }

    /// <summary>Loads the player's city and the land around it.</summary>
    public static void ExpectHome()
    {
        VillageManager.Instance.MyVillage?.ExpectPictures();
        var home = MathUtil.SwizzleXY(VillageManager.Instance.MyVillagePosition);
        FieldSprites.ExpectGround(IsSeaNear(home, FarHeight));
        ExpectNearMap(home);
    }

    private static bool IsSeaNear(Vector2 place, float height) =>
        TerrainManager.Instance.MapInfo is not { } map || map.Coast.HeightAt(place) < height * SeenPerHeight.Length() + BeachWidth;

    /// <summary>
    /// Loads what grows and stands around a position, as far as the camera sees when it has just left the city. Without `withOthers` it
    /// leaves out troops and other players' cities, and the single trees around them, since they take much memory.
    /// </summary>
    public static void ExpectNearMap(Vector2 place, bool withOthers = true) => ExpectPlaces(place, SeenPerHeight * NearHeight, withOthers);

    private static bool IsNear(Vector2 one, Vector2 place, Vector2 reach) =>
        MathF.Abs(one.X - place.X) < reach.X && MathF.Abs(one.Y - place.Y) < reach.Y;

    private static void ExpectPlaces(Vector2 place, Vector2 reach, bool withOthers = true)
    {
        foreach (var one in FieldObjectContextManager.Instance.FieldObjects)
        {
            var isOthers = one is FieldObjectTroop || one is FieldObjectCity && !one.IsMine();
            if (IsNear(one.GetWorldPosition(), place, reach) && (withOthers || !isOthers))
                ExpectPlace(one);
        }
        foreach (var group in DecoUpdater.Instance.Groups)
        {
            if (!IsNear(MathUtil.SwizzleXY(group.Owner.Position), place, reach))
                continue;
            group.ExpectPictures();
            if (withOthers)
                WoodParter.Instance.ExpectTrees(group);
        }
    }

    /// <summary>Loads the pictures of an object for a camera that is near. Returns true when it can be drawn already.</summary>
    public static bool ExpectPlace(FieldObjectCommon one)
    {
        if (one is FieldObjectTroop troop)
            return ExpectTroop(troop);
        if (one is FieldObjectCity city)
            return Expect(City.GetPicture(city));
        var path = FieldObjectPictures.GetPath(one);
        return path?.StartsWith(MapDrawings, StringComparison.Ordinal) != true || Expect(FieldSprites.Get(path));
    }

    private static bool Expect(Sprite? sprite)
    {
        Assets.Expect(sprite);
        return sprite is null or { IsThere: true };
    }

    /// <summary>Begins to load the pictures of an army that is about to fight, and the portrait that is shown over it.</summary>
    public static void ExpectFighters(FieldObjectTroop troop)
    {
        ExpectTroop(troop);
        Assets.Expect(TroopFaces.Of(troop));
    }

    private static bool ExpectTroop(FieldObjectTroop troop)
    {
        var isThere = ExpectArmy(troop.PrimaryCommanderId, troop.SecondaryCommanderId, troop.Soldiers, troop.IsMovingState);
        isThere &= ExpectFigure((troop as FieldObjectNpcTroop)?.LevelNode?.BannermanAnimationKey, troop.IsMovingState);
        if (troop is FieldObjectNpcTroop { IsWandering: false })
            isThere &= Expect(NpcTroop.GetCamp(troop));
        isThere &= Expect(FieldObjectManager.Instance.GetFieldObject<MonsterTroop>(troop.ViewId)?.HomeGround);
        if (troop is FieldObjectRaidBoss)
            isThere &= Expect(DragonBody.Trunk);
        if (troop is FieldObjectScoutTroop or FieldObjectAssistCarriage or FieldObjectRaidBoss)
            isThere &= Expect(FieldSprites.Get(FieldObjectPictures.GetPath(troop)));
        return isThere;
    }

    /// <summary>Loads the figures of a troop, on the march or at rest. Returns true when all of them can be drawn already.</summary>
    public static bool ExpectArmy(int commanderId, int secondId, IEnumerable<SoldierData> soldiers, bool isMarching)
    {
        var commanders = DataContext.Tables.CommanderBasic;
        var isThere = ExpectFigure(commanders.GetDataNodeByIndex(commanderId)?.AnimationKey, isMarching);
        isThere &= ExpectFigure(commanders.GetDataNodeByIndex(secondId)?.AnimationKey, isMarching);
        isThere &= ExpectFigure(DataContext.Tables.TroopFormation.CommonNode.BannermanAnimationKey, isMarching);
        foreach (var group in soldiers)
            if (group.amount > 0 && group.GetSoldierData()?.AnimationKey is { } who)
            {
                isThere &= ExpectFigure(who, isMarching);
                isThere &= ExpectFigure(FieldSprites.FindOtherLook(who), isMarching);
            }
        return isThere;
    }

    // Loads a figure. The first picture of an action is enough, since all pictures of that action share a page.
    private static bool ExpectFigure(string? who, bool isMarching)
    {
        var isThere = true;
        if (string.IsNullOrEmpty(who))
            return isThere;
        ReadOnlySpan<string> actions = isMarching ? ["walk"] : ["idle", "sit"];
        foreach (var action in actions)
            isThere &= Expect(FieldSprites.GetFigure(who, action, 1).FirstOrDefault());
        return isThere;
    }
}
