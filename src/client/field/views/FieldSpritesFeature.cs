using System.Numerics;
using Engine;
using R3;

namespace Verdanth.Entries;

/// <summary>
/// The drawings of the map around the city stay ready while the player is at home, so that the way out never waits. Farther ones take no
/// memory then, nor the city's while the player is away: they come back as soon as the camera moves towards them.
/// </summary>
internal sealed class FieldSpritesFeature : GameFeature
{
    // Less than an idle picture is kept when memory is short.
    private const double SecondsBetweenLooks = 0.8;

    // From so many times its last distance on, a flight into the city only passes what it sees of the map.
    private const float Near = 1.5f;

    // The distance to which the last flight led.
    private float _goal;

    public override void Arrived()
    {
        FieldSprites.SetPassed(false);
        var camera = CameraManager.Instance;
        var distance = camera.DistanceFromViewPoint;
        camera.OnZoomChanged.Listen(
            GameStarter.DisposablesOnGameExit,
            change =>
            {
                if (change.Distance > distance)
                    ExpectHigher(change);
                else if (IsNearHome(change.Distance))
                    ViewPictures.ExpectCity();
                distance = change.Distance;
            }
        );
        camera.OnFlight.Listen(
            GameStarter.DisposablesOnGameExit,
            view =>
            {
                _goal = view.Distance;
                if (camera.IsLandingInCity && distance > _goal * Near)
                    PassMap(camera).Forget();
                ViewPictures.Expect(view);
            }
        );
        camera.ArePicturesComing = static view =>
        {
            ViewPictures.ExpectWorld(view);
            return Assets.HurryExpected();
        };
        camera.MakeClouds = static () =>
        {
            using var clouds = Assets.Get<Template>("FlightClouds");
            return clouds.Value!.Make<CloudCurtain>(UIManager.Instance.RootCanvas.Owner);
        };
        Observable
            .Interval(TimeSpan.FromSeconds(SecondsBetweenLooks))
            .Subscribe(GameStarter.DisposablesOnGameExit, static _ => KeepNearMapReady());
    }

    // Another flight into the city may begin meanwhile: then that one's goal counts.
    private async Task PassMap(CameraManager camera)
    {
        FieldSprites.SetPassed(true);
        await Wait.Until(
            () => !camera.IsLandingInCity || camera.DistanceFromViewPoint < _goal * Near,
            GameStarter.CancellationTokenOnGameExit
        );
        FieldSprites.SetPassed(false);
    }

    // What is seen now comes first, and windows over the whole screen need the memory themselves.
    private static void KeepNearMapReady()
    {
        if (CameraManager.Instance.IsCurrentViewCityMine && UISceneManager.Instance.CurrentUIScene is UIHUD && !Assets.ArePicturesMissing)
            ViewPictures.ExpectNearMap(CameraManager.Instance.ViewPointOnField, withOthers: false);
    }

    private void ExpectHigher(ZoomChange change)
    {
        var camera = CameraManager.Instance;
        // A flight that ends on the near map needs nothing that is only seen farther out.
        var staysNear = camera.CameraLocked && LODViewResource.IsFieldView(camera.GetLODByDistance(_goal));
        if (LODViewResource.IsVillageView(change.Current))
            ViewPictures.ExpectNearMap(camera.ViewPointOnField);
        else if (!staysNear)
            ViewPictures.ExpectMap(camera.ViewPointOnField, camera.WheelGoal ?? change.Distance);
    }

    /// <summary>A camera that sinks from this height may come to rest over the player's city.</summary>
    private static bool IsNearHome(float height) =>
        Vector2.Distance(CameraManager.Instance.ViewPointOnField, MathUtil.SwizzleXY(VillageManager.Instance.MyVillagePosition)) < height;
}
