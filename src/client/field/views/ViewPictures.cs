using Engine;

namespace Verdanth;

/// <summary>Asks for the pictures of another view before the camera comes there: they take a moment, and leave while nothing shows them.</summary>
public static class ViewPictures
{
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
            ExpectNearMap();
        else
            FieldSprites.ExpectMap();
    }

    /// <summary>What grows and stands around the view by now; farther out the camera needs more.</summary>
    public static void ExpectNearMap()
    {
        foreach (var one in FieldObjectContextManager.Instance.FieldObjects)
            if (one is FieldObjectCity city)
                Assets.Expect(City.GetPicture(city));
        foreach (var group in DecoUpdater.Instance?.Groups ?? [])
            group.ExpectPictures();
        Assets.Expect("map");
    }
}
