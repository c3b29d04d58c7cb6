using System.Numerics;
using R3;

namespace Verdanth.Entries;

/// <summary>
/// Loads the map's drawings before they are seen. While the camera is in the player's city, the drawings of the land around it stay loaded,
/// so that the player never waits when he zooms out. While the camera is away, the drawings of the city are unloaded until it moves towards
/// the city.
/// </summary>
internal sealed class FieldSpritesEntry : GameFeature
{
    // Seconds between two calls of `KeepNearMapReady`. When little memory is left, unused pictures are soon unloaded. The calls must come
    // sooner than that.
    private const double SecondsBetweenLoads = 0.8;

    // If the logarithm of the camera's distance changes by more than this in a second, the camera only passes over the map, and smaller
    // pictures are enough.
    private const double PassingSpeed = 1;

    // Smaller pictures are still used for this long after the camera's distance has last changed quickly.
    private const double PassingSeconds = 0.1;
    private double _passesUntil;

    // The camera's distance at the end of its latest flight, which may still be under way.
    private float _goal;

    public override void Arrived()
    {
        FieldSprites.SetPassed(false);
        _passesUntil = 0;
        var camera = CameraManager.Instance;
        var distance = camera.DistanceFromViewPoint;
        camera.OnZoomChanged.Listen(
            GameStarter.DisposablesOnGameExit,
            change =>
            {
                if (Math.Abs(Math.Log(change.Distance / distance)) > PassingSpeed * GameClock.RealDelta)
                    PassMap();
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
            .Interval(TimeSpan.FromSeconds(SecondsBetweenLoads))
            .Subscribe(GameStarter.DisposablesOnGameExit, static _ => KeepNearMapReady());
    }

    private void PassMap()
    {
        var isPassing = GameClock.RealTime < _passesUntil;
        _passesUntil = GameClock.RealTime + PassingSeconds;
        if (!isPassing)
            EndPassing().Forget();
    }

    private async Task EndPassing()
    {
        FieldSprites.SetPassed(true);
        await Wait.Until(() => GameClock.RealTime >= _passesUntil, GameStarter.CancellationTokenOnGameExit);
        FieldSprites.SetPassed(false);
    }

    // Keeps the land around the city loaded. Does nothing while pictures are missing that are needed at once, or while a full-screen window
    // needs the memory.
    private static void KeepNearMapReady()
    {
        if (CameraManager.Instance.IsCurrentViewCityMine && UISceneManager.Instance.CurrentUIScene is UIHUD && !Assets.ArePicturesMissing)
            ViewPictures.ExpectNearMap(CameraManager.Instance.ViewPointOnField, withOthers: false);
    }

    private void ExpectHigher(ZoomChange change)
    {
        var camera = CameraManager.Instance;
        // If the camera's flight ends near the ground, nothing is loaded that is only seen from farther away.
        var staysNear = camera.CameraLocked && LODViewResource.IsFieldView(camera.GetLODByDistance(_goal));
        if (LODViewResource.IsVillageView(change.Current))
            ViewPictures.ExpectNearMap(camera.ViewPointOnField);
        else if (!staysNear)
            ViewPictures.ExpectMap(camera.ViewPointOnField, camera.WheelGoal ?? change.Distance);
    }

    // Whether a camera that comes down from this height may come to rest over the player's city.
    private static bool IsNearHome(float height) =>
        Vector2.Distance(CameraManager.Instance.ViewPointOnField, MathUtil.SwizzleXY(VillageManager.Instance.MyVillagePosition)) < height;
}
