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

    // While the logarithm of its distance changes faster than this in a second, the camera only passes what it sees of the map, and for a moment after.
    private const double PassingPace = 1;
    private const double PassingSeconds = 0.1;
    private double _passesUntil;

    // The distance to which the last flight led.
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
                if (Math.Abs(Math.Log(change.Distance / distance)) > PassingPace * GameClock.RealDelta)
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
            .Interval(TimeSpan.FromSeconds(SecondsBetweenLooks))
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
