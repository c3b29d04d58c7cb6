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
    private static readonly Vector2 SeenFromUnit = new(0.36f, 0.24f);

    // More than lies between the shore and the land's first grass.
    private const float BeachWidth = 100;

    // To the first the camera rises out of the city; above the second, whole ranges of mountains are soon in view: so many times as far as the camera
    // sees from there.
    private const float NearHeight = 250,
        FarHeight = 700,
        RangeAhead = 2;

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
        // From farther out all places are tokens.
        Assets.Expect(FieldSprites.Get("small/town"));
        if (LODViewResource.IsFilterView(level))
            MapPlan.Current?.ExpectPictures(Area.Around(place, SeenFromUnit * height * 2));
    }

    /// <summary>The player's city, to which the camera comes back, with its guards and rivers.</summary>
    public static void ExpectCity()
    {
        VillageManager.Instance.MyVillage?.ExpectPictures();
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
            if (!IsNear(one.GetWorldPosition(), place, reach))
                continue;
            if (one is FieldObjectCity city)
            {
                if (withOthers || city.IsMine())
                    Assets.Expect(City.GetPicture(city));
            }
            else if (one is FieldObjectTroop troop)
            {
                if (withOthers)
                    ExpectTroop(troop);
            }
            else if (FieldObjectPictures.GetPath(one) is { } path && path.StartsWith(MapDrawings, StringComparison.Ordinal))
                Assets.Expect(FieldSprites.Get(path));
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

    /// <summary>An army that will fight in a moment, and the faces that stand for it.</summary>
    public static void ExpectFighters(FieldObjectTroop troop)
    {
        ExpectTroop(troop);
        Assets.Expect(TroopFaces.Of(troop));
    }

    private static void ExpectTroop(FieldObjectTroop troop)
    {
        ExpectArmy(troop.PrimaryCommanderId, troop.SecondaryCommanderId, troop.Soldiers, troop.IsMovingState);
        ExpectFigure((troop as FieldObjectNpcTroop)?.LevelNode?.BannermanAnimationKey, troop.IsMovingState);
        if (troop is FieldObjectNpcTroop { IsWandering: false })
            Assets.Expect(NpcTroop.GetCamp(troop));
        if (troop is FieldObjectRaidBoss)
            Assets.Expect(DragonBody.Trunk);
        if (troop is FieldObjectScoutTroop or FieldObjectAssistCarriage or FieldObjectRaidBoss)
            Assets.Expect(FieldSprites.Get(FieldObjectPictures.GetPath(troop)));
    }

    /// <summary>Those whom a troop consists of, on the march or at rest.</summary>
    public static void ExpectArmy(int commanderId, int secondId, IEnumerable<SoldierData> soldiers, bool isMarching)
    {
        var commanders = DataContext.Tables.CommanderBasic;
        ExpectFigure(commanders.GetDataNodeByIndex(commanderId)?.AnimationKey, isMarching);
        ExpectFigure(commanders.GetDataNodeByIndex(secondId)?.AnimationKey, isMarching);
        ExpectFigure(DataContext.Tables.TroopFormation.CommonNode.BannermanAnimationKey, isMarching);
        foreach (var group in soldiers)
            if (group.amount > 0 && group.GetSoldierData()?.AnimationKey is { } who)
            {
                ExpectFigure(who, isMarching);
                ExpectFigure(FieldSprites.FindOtherLook(who), isMarching);
            }
    }

    // Each figure's pictures of one action share a page.
    private static void ExpectFigure(string? who, bool isMarching)
    {
        if (string.IsNullOrEmpty(who))
            return;
        ReadOnlySpan<string> actions = isMarching ? ["walk"] : ["idle", "sit"];
        foreach (var action in actions)
            Assets.Expect(FieldSprites.GetFigure(who, action, 1).FirstOrDefault());
    }
}
