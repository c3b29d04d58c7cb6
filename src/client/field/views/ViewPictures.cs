using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>Asks for the pictures of another view before the camera comes there: they take a moment, and leave while nothing shows them.</summary>
public static class ViewPictures
{
    private const string MapDrawings = "map/";

    // Units from the middle that are seen from the height to which the camera rises out of the city, and a little more.
    private static readonly Vector2 NearReach = new(90, 60);

    /// <summary>What will be seen where a flight ends, with what the main screen shows there.</summary>
    public static void Expect(CameraView view)
    {
        foreach (var picture in UISceneManager.Instance?.CurrentUIScene?.FindAllBelow<Picture>() ?? [])
            if (picture.Owner.ActiveInTree)
                Assets.Expect(picture.Sprite);
        var level = CameraManager.Instance.GetLODByDistance(view.Distance);
        if (LODViewResource.IsVillageView(level))
            VillageManager.Instance.MyVillage?.ExpectPictures();
        else if (LODViewResource.IsFieldView(level))
        {
            ExpectNearMap(view.Place);
            // Away from home the server may still have to tell what stands there.
            if (!CameraManager.Instance.IsCurrentViewCityMine)
                Assets.Expect("map");
        }
        else
            FieldSprites.ExpectMap();
    }

    /// <summary>
    /// What grows and stands around a place, as far as the near map shows it at first; farther out the camera needs more. Each civilization's
    /// cities take much memory, so that those of others are left out until the player is about to go there.
    /// </summary>
    public static void ExpectNearMap(Vector2 place, bool withOtherCities = true)
    {
        foreach (var one in FieldObjectContextManager.Instance.FieldObjects)
        {
            if (!IsNear(one.GetWorldPosition()))
                continue;
            if (one is FieldObjectCity city)
            {
                if (withOtherCities || city.IsMine())
                    Assets.Expect(City.GetPicture(city));
            }
            else if (FieldObjectPictures.GetPath(one) is { } path && path.StartsWith(MapDrawings, StringComparison.Ordinal))
                Assets.Expect(FieldSprites.Get(path));
        }
        foreach (var group in DecoUpdater.Instance?.Groups ?? [])
            if (IsNear(MathUtil.SwizzleXY(group.Owner.Position)))
                group.ExpectPictures();

        bool IsNear(Vector2 other) => MathF.Abs(other.X - place.X) < NearReach.X && MathF.Abs(other.Y - place.Y) < NearReach.Y;
    }
}
