using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>Asks for the pictures of another view before the camera comes there: they take a moment, and leave while nothing shows them.</summary>
public static class ViewPictures
{
    private const string MapDrawings = "map/";

    // Units from the middle that are seen from a camera one unit high, and a little more.
    private static readonly Vector2 SeenFromUnit = new(0.13f, 0.075f);

    // More than lies between the shore and the land's first grass.
    private const float BeachWidth = 100;

    // To the first the camera rises out of the city; above the second, whole ranges of mountains are soon in view: so many times as far as the camera
    // sees from there.
    private const float NearHeight = 600;
    private const float FarHeight = 700;
    private const float RangeAhead = 6;

    /// <summary>What will be seen where a flight ends, with what the main screen shows there.</summary>
    public static void Expect(CameraView view)
    {
        foreach (var picture in UISceneManager.Instance.CurrentUIScene?.FindAllBelow<Picture>() ?? [])
            if (picture.Owner.ActiveInTree)
                Assets.Expect(picture.Sprite);
        ExpectWorld(view);
    }

    /// <summary>The same without the main screen's.</summary>
    public static void ExpectWorld(CameraView view)
    {
        var level = CameraManager.Instance.GetLODByDistance(view.Distance);
        if (LODViewResource.IsVillageView(level))
            ExpectCity();
        else
            ExpectMap(view.Place, view.Distance);
    }

    /// <summary>The land, and what is known to stand on it as far as a camera sees from that height.</summary>
    public static void ExpectMap(Vector2 place, float height)
    {
        FieldSprites.ExpectGround(IsSeaNear(place, height));
        var isFar = height > FarHeight;
        FieldSprites.ExpectLand(isFar);
        FogManager.Instance.View?.ExpectPicture(Area.Around(place, SeenFromUnit * height * 2));
        // Each land's mountains have a page of their own, as have the landmarks. From near they are the largest thing to be missing.
        Ridges.Current?.ExpectPictures(Area.Around(place, SeenFromUnit * height * RangeAhead * 2));
        var camera = CameraManager.Instance;
        var level = camera.GetLODByDistance(height);
        if (LODViewResource.IsFieldView(level))
        {
            Ridges.Current?.ExpectNear(Area.Around(place, camera.ViewBox2D.Size * height / camera.DistanceFromViewPoint));
            ExpectPlaces(place, SeenFromUnit * height);
            return;
        }
        // From farther out all places are tokens, and bosses are larger than the others.
        Assets.Expect(FieldSprites.Get("small/town"));
        Assets.Expect(FieldSprites.Get("small/boss"));
        if (LODViewResource.IsFilterView(level))
            MapPlan.Current?.ExpectPictures(Area.Around(place, SeenFromUnit * height * RangeAhead));
    }

    /// <summary>The player's city, to which the camera comes back, with its guards and rivers.</summary>
    public static void ExpectCity()
    {
        VillageManager.Instance.MyVillage?.ExpectPictures();
        // The wheel comes by its picture on the map.
        VillageManager.Instance.GetMyVillageMainBuilding()?.Visual.OrNull()?.ExpectFar();
        FieldSprites.ExpectGround(isSeaNear: false);
        foreach (var action in (ReadOnlySpan<string>)["walk", "idle"])
            Assets.Expect(FieldSprites.GetFigure("infantry", action, Figure.Sideways).FirstOrDefault());
    }

    /// <summary>The player's city with the land around it.</summary>
    public static void ExpectHome()
    {
        VillageManager.Instance.MyVillage?.ExpectPictures();
        var home = MathUtil.SwizzleXY(VillageManager.Instance.MyVillagePosition);
        FieldSprites.ExpectGround(IsSeaNear(home, FarHeight));
        ExpectNearMap(home);
    }

    private static bool IsSeaNear(Vector2 place, float height) =>
        TerrainManager.Instance.MapInfo is not { } map || map.Coast.HeightAt(place) < height * SeenFromUnit.Length() + BeachWidth;

    /// <summary>
    /// What grows and stands around a place, as far as the near map shows it at first. Each civilization's cities and armies take memory of
    /// their own, as do the trees around them, so that those of others are left out until the player is about to go there.
    /// </summary>
    public static void ExpectNearMap(Vector2 place, bool withOthers = true) => ExpectPlaces(place, SeenFromUnit * NearHeight, withOthers);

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

    /// <summary>One of those that stand or march on the near map. True when it can be drawn already.</summary>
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

    /// <summary>An army that will fight in a moment, and the faces that stand for it.</summary>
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

    /// <summary>Those whom a troop consists of, on the march or at rest. True when all can be drawn already.</summary>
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

    // Each figure's pictures of one action share a page.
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
