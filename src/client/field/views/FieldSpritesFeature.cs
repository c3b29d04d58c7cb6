using System.Numerics;
using Engine;

namespace Verdanth.Entries;

/// <summary>
/// The map's drawings take no memory while the city hides them, nor the city's while the player is away. Both come back as soon as the
/// camera moves towards them.
/// </summary>
internal sealed class FieldSpritesFeature : GameFeature
{
    public override void Arrived()
    {
        var camera = CameraManager.Instance;
        var distance = camera.DistanceFromViewPoint;
        camera.OnZoomChanged.Listen(
            GameStarter.DisposablesOnGameExit,
            change =>
            {
                if (change.Distance > distance)
                    ExpectHigher(change.Current);
                else if (IsNearHome(change.Distance))
                    VillageManager.Instance.MyVillage?.ExpectPictures();
                distance = change.Distance;
            }
        );
        camera.OnFlight.Listen(GameStarter.DisposablesOnGameExit, ViewPictures.Expect);
        camera.ArePicturesComing = static () => Assets.ArePicturesComing;
    }

    private static void ExpectHigher(ELevelOfDetail level)
    {
        if (LODViewResource.IsVillageView(level))
            ViewPictures.ExpectNearMap();
        else
            FieldSprites.ExpectMap();
    }

    /// <summary>A camera that sinks from this height may come to rest over the player's city.</summary>
    private static bool IsNearHome(float height) =>
        Vector2.Distance(CameraManager.Instance.ViewPointOnField, MathUtil.SwizzleXY(VillageManager.Instance.MyVillagePosition)) < height;
}
