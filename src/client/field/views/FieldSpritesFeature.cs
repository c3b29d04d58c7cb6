using System.Numerics;
using Engine;
using R3;

namespace Verdanth.Entries;

/// <summary>
/// Loads the map's drawings before they are seen. While the player is at home, those around the city stay loaded, so that zooming out never
/// waits, and farther ones take no memory. While the player is away, those of the city take none. They are loaded again when the camera
/// moves towards them.
/// </summary>
internal sealed class FieldSpritesFeature : GameFeature
{
    // Shorter than the time for which unused pictures are kept when memory is short.
    private const double SecondsBetweenLoads = 0.8;

    // While the logarithm of the camera's distance changes by more than this in a second, the camera only passes what it sees of the map.
    private const double PassingSpeed = 1;

    // For this long after its last quick change of distance, the camera still counts as passing.
    private const double PassingSeconds = 0.1;
    private double _passesUntil;

    // The camera's distance at the end of its last flight.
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

    // Keeps the land around the city loaded. Pictures that are missing now come first, and full-screen windows need the memory themselves.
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

    /// <summary>Whether a camera that comes down from this height may come to rest over the player's city.</summary>
    private static bool IsNearHome(float height) =>
        Vector2.Distance(CameraManager.Instance.ViewPointOnField, MathUtil.SwizzleXY(VillageManager.Instance.MyVillagePosition)) < height;
}
