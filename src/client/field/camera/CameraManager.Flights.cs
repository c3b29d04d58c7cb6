using System.Numerics;

namespace Verdanth;

/// <summary>
/// Flights of the camera to another position and distance. When a flight begins, the pictures and objects at its goal are requested. If
/// they are not there in time, the camera waits on its way. If a flight between two positions near the ground would rise very high, clouds
/// cover the screen instead, and open over the goal.
/// </summary>
public sealed partial class CameraManager
{
    // Seconds that a flight takes for each unit of `FlightPath.Length`, which measures how much the view changes.
    private const float SecondsOfLength = 0.17f;

    // Seconds that a flight waits for pictures at most.
    private const float LongestWait = 2;

    // Seconds that a flight waits for pictures at most while clouds cover the screen, or while the camera is in a city.
    private const float LongestInClouds = 6;

    // Before a point where the flight has to wait, the camera slows down. This is the fraction of the flight's time in which it does so.
    private const float BrakingPart = 0.25f;

    // Decides how fast a flight starts: at 1 it starts as softly as it ends, and below 1 it starts faster.
    private const float StartExponent = 0.7f;

    // Seconds that one frame counts for at most: a slow frame delays the flight rather than making it jump.
    private const float LongestStep = 0.1f;

    // The fraction of the screen (0 to 1) that clouds may still cover when the player can move the camera again after a flight.
    private const float CoverAtEnd = 0.5f;

    // The number of points along a flight that are checked, for instance to find where the map changes to icons.
    private const int Samples = 64;

    // Map units along a flight's way after which the server is asked again for the objects below.
    private const float AskedEvery = 200;

    // During a flight, no new map objects are shown while the camera's distance is more than this many times its distance at the flight's
    // end.
    private const float DivingFactor = 6;

    /// <summary>Raised when a flight begins. The value is the camera's view at the end of the flight.</summary>
    public Signal<CameraView> OnFlight { get; } = new();

    /// <summary>
    /// Requests the pictures that a view of the camera needs, and returns whether some have yet to load. Before the login it returns false,
    /// so nothing waits.
    /// </summary>
    public Func<CameraView, bool> ArePicturesComing { get; set; } = static _ => false;

    /// <summary>Makes the clouds that hide a long flight. Before the login it returns null, and the player sees the whole flight.</summary>
    public Func<CloudCurtain?> MakeClouds { get; set; } = static () => null;

    /// <summary>
    /// Whether a flight ends in a city. The player's city is then drawn in full during the whole flight, not as its small picture on the
    /// map.
    /// </summary>
    public bool IsLandingInCity { get; private set; }

    /// <summary>
    /// Whether a zoom by the mouse's wheel, or a flight without the clouds of `MakeClouds`, ends over the map. While the camera is in the
    /// city, this means that it is leaving the city.
    /// </summary>
    public bool IsLeavingCity => _fliesToMap || _wheel is var (_, distance) && !IsCityAt(distance);

    /// <summary>
    /// Whether a zoom by the mouse's wheel ends in a city. While the camera is over the map, this means that it is entering the city.
    /// </summary>
    public bool IsEnteringCity => _wheel is var (_, distance) && IsCityAt(distance);

    // True during a flight that ends over the map, not in a city, unless the clouds of `MakeClouds` hide the flight.
    private bool _fliesToMap;

    // The camera's distance at the end of the current flight; null while there is no flight.
    private float? _flightGoalDistance;

    /// <summary>
    /// The camera's distance once the current flight or turn of the wheel has ended; the present one while neither moves it.
    /// </summary>
    public float GoalDistance => _flightGoalDistance ?? WheelGoal ?? DistanceFromViewPoint;

    // The ground seen at the end of a flight over the map. The objects there are created during the flight. Null without such a flight.
    private Area? _goal;

    // The number of flights so far. Only the latest flight moves the camera; an earlier one ends as soon as it finds that it isn't the
    // latest.
    private int _flightCount;

    // Map units seen across the screen for each unit of the camera's distance.
    private float Breadth => 2 * MathF.Tan(FOV * MathF.PI / 360) * Screen.Size.X / Screen.Size.Y;

    /// <summary>Flies to a position, and ends at the camera's present distance from the ground.</summary>
    public Task FlyTo(Vector2 place, float seconds) => FlyTo(new CameraView(place, DistanceFromViewPoint), seconds);

    /// <summary>
    /// Flies to another view in one movement, during which the player cannot move the camera. If `target` moves during the flight, the
    /// position where the flight ends moves with `target`.
    /// </summary>
    public async Task FlyTo(CameraView view, float seconds, ICameraFocusable? target = null)
    {
        var from = new CameraView(ViewPointOnField, DistanceFromViewPoint);
        var path = new FlightPath(from, view with { Distance = Math.Clamp(view.Distance, _minDistance, _maxDistance) }, Breadth);
        var isInCity = IsCityAt(from.Distance) && IsCityAt(view.Distance);
        var highest = isInCity ? MathF.Max(from.Distance, view.Distance) : _maxDistance;
        var (border, plansEnd) = (FindBorder(path), FindPlansEnd(path));
        seconds = MathF.Max(seconds, path.Length * SecondsOfLength);

        var aim = target?.GetViewPoint() ?? default;

        using var _ = LockCamera("Flight");
        using var pause = _mapSyncPauses.Take(_stay, "Flight");
        StopAutoSmoothMove();
        _wheel = null;
        var number = ++_flightCount;
        var clouds = IsSeenFromAfar(path) ? MakeClouds() : null;
        IsLandingInCity = IsCityAt(view.Distance);
        _fliesToMap = !IsLandingInCity && clouds is null;
        _flightGoalDistance = Math.Clamp(view.Distance, _minDistance, _maxDistance);
        var isOverMap = !IsCityAt(from.Distance) && KindAt(view.Distance) == NearMap;
        _goal = isOverMap ? Area.Around(view.Place, ViewBox2D.Size * (view.Distance / from.Distance)) : null;
        AskAlong(clouds is null ? path : new FlightPath(view, view, Breadth), view.Place);
        OnFlight.Raise(view);
        var (done, waited) = (0f, 0f);
        try
        {
            if (clouds is not null)
                await PassInClouds(clouds, view, target, number);
            while (clouds is null && done < 1)
            {
                await Wait.NextFrame(_stay.Token);
                var step = (float)GameClock.GetEvenDelta(LongestStep);
                var (pace, latest) = (1f, 1f);
                if (waited < LongestWaitHere && FindStop(done, plansEnd, border, view) is { } stop)
                {
                    pace = Math.Clamp((stop - done) / BrakingPart, 0, 1);
                    waited += step * (1 - pace);
                    // Even a very long frame must not carry the flight past the point where it has to wait.
                    latest = MathF.BitDecrement(stop);
                }
                var isOverPlan = done < plansEnd;
                done = seconds > 0 ? MathF.Min(done + step * pace / seconds, latest) : 1;
                if (isOverPlan && done >= plansEnd)
                    waited = 0;
                if (_flightCount != number)
                    continue;
                var now = path.At(WayAt(done));
                CameraActionZoomIn = now.Distance > view.Distance * DivingFactor;
                var ahead = target is null ? default : target.GetViewPoint() - aim;
                SetViewPointOnField(now.Place + ahead * done);
                DistanceFromViewPoint = MathF.Min(now.Distance, highest);
            }
        }
        finally
        {
            if (_flightCount == number)
                (CameraActionZoomIn, IsLandingInCity, _fliesToMap, _flightGoalDistance, _goal) = (false, false, false, null, null);
        }
        GameStarter.CancellationTokenOnGameExit.ThrowIfCancellationRequested();
    }

    // Moves the camera to the view while clouds cover the screen. Returns when the clouds have opened far enough for the player to go on;
    // they open fully after that.
    private async Task PassInClouds(CloudCurtain clouds, CameraView view, ICameraFocusable? target, int number)
    {
        var scenes = UISceneManager.Instance;
        try
        {
            await clouds.Close(_stay.Token);
            if (_flightCount != number)
                return;
            scenes.IsCovered = true;
            SetViewPointOnField(view.Place);
            SetCameraTrackingTarget(target);
            DistanceFromViewPoint = view.Distance;
            await Wait.NextFrame(_stay.Token);
            VillageManager.Instance.Tiler.OrNull()?.EndChange();
            for (
                var waited = 0f;
                _flightCount == number && waited < LongestInClouds && IsComing(view);
                waited += (float)GameClock.GetEvenDelta(LongestStep)
            )
                await Wait.NextFrame(_stay.Token);
            await clouds.AwaitView(_stay.Token);
        }
        finally
        {
            scenes.IsCovered = false;
            Part(clouds).Forget();
        }
        await Wait.Until(() => clouds.Cover <= CoverAtEnd, _stay.Token);
        if (_flightCount == number)
            StopTracking();
    }

    // Opens the clouds, then removes them.
    private static async Task Part(CloudCurtain clouds)
    {
        await clouds.OpenTo(0, GameStarter.CancellationTokenOnGameExit);
        clouds.Owner.Destroy();
    }

    // Returns which fraction of its way (0 to 1) a flight has covered after the fraction `time` (0 to 1) of its seconds. The flight starts
    // fast, so that the player sees at once that a click has worked, and ends softly.
    private static float WayAt(float time) => (1 - MathF.Cos(MathF.Pow(time, StartExponent) * MathF.PI)) / 2;

    private bool IsCityAt(float distance) => LODViewResource.IsVillageView(GetLODByDistance(distance));

    // Seconds that the camera may wait for pictures where it is now.
    private float LongestWaitHere => IsCityAt(DistanceFromViewPoint) ? LongestInClouds : LongestWait;

    // Whether pictures or objects of the view have yet to come. Asking for the pictures also speeds up their loading.
    private bool IsComing(CameraView view) => ArePicturesComing(view) | FieldObjectContextManager.Instance.IsAwaitingWord;

    // Returns the fraction of the flight's time (0 to 1) at which it has to wait for pictures, objects or closing clouds; null while it can
    // go on.
    private float? FindStop(float done, float plansEnd, float border, CameraView view)
    {
        if (done < plansEnd && MapPlan.Current is { AwaitsWoods: true })
            return plansEnd;
        var isWayInSeen = VillageManager.Instance.Tiler.OrNull()?.IsWayInSeen == true;
        return done < border && (IsComing(view) || isWayInSeen) ? border : null;
    }

    // Returns the fraction of the flight's time (0 to 1) at which the camera comes down to `MapPlan.HeldDistance`; 0 if it doesn't. While
    // the drawings for the farthest zoom are shown, the camera waits at this point until the woods of the nearer map are ready.
    private static float FindPlansEnd(FlightPath path)
    {
        var last = Samples;
        while (last > 0 && path.At(WayAt(last / (float)Samples)).Distance < MapPlan.HeldDistance)
            last--;
        return last == Samples ? 0 : last / (float)Samples;
    }

    // Returns the fraction of the flight's time (0 to 1) at which the camera waits if pictures or objects are missing. That is just before
    // the city, the map's objects or the icons replace one another, or before the flight's end comes into sight. Returns 0 if neither
    // happens.
    private float FindBorder(FlightPath path)
    {
        var (first, goal) = (KindAt(path.At(0).Distance), path.At(1).Place);
        float? sight = null;
        for (var i = 1; i <= Samples; i++)
        {
            var (place, distance) = path.At(WayAt(i / (float)Samples));
            if (KindAt(distance) != first)
                return (i - 1f) / Samples;
            if (first == NearMap && Vector2.Distance(place, goal) < distance * Breadth / 2)
                sight ??= (i - 1f) / Samples;
        }
        return sight ?? 0;
    }

    // Whether a flight between two positions near the ground rises so high that the map would not show its objects, but icons or markers.
    private bool IsSeenFromAfar(FlightPath path)
    {
        if (KindAt(path.At(0).Distance) == FarMap || KindAt(path.At(1).Distance) == FarMap)
            return false;
        for (var i = 1; i < Samples; i++)
            if (KindAt(path.At(i / (float)Samples).Distance) == FarMap)
                return true;
        return false;
    }

    // What `KindAt` returns: 0 for the city, `NearMap` for the map with its objects, `FarMap` for the map with icons or at the farthest
    // zoom.
    private const int NearMap = 1;
    private const int FarMap = 2;

    private int KindAt(float distance)
    {
        var level = GetLODByDistance(distance);
        if (LODViewResource.IsVillageView(level))
            return 0;
        return LODViewResource.IsFieldView(level) ? NearMap : FarMap;
    }

    // Asks the server for the objects below the flight and around its end, so that they are there when the camera comes. Leaves out the
    // parts of the flight at the farthest zoom, where no objects are shown.
    private void AskAlong(FlightPath path, Vector2 goal)
    {
        if (_field is not { UseMapSync: true })
            return;
        var last = path.At(0).Place;
        for (var i = 1; i < Samples; i++)
        {
            var (place, distance) = path.At(i / (float)Samples);
            if (Vector2.Distance(last, place) < AskedEvery || LODViewResource.IsFilterView(GetLODByDistance(distance)))
                continue;
            last = _viewPointOnFieldPreviousTick = place;
            OnSyncChunk.Raise(((int)place.X, (int)place.Y));
        }
        if (GetChunkIndexFromWorldCoord(goal) == GetChunkIndexFromWorldCoord(_viewPointOnFieldPreviousTick))
            return;
        _viewPointOnFieldPreviousTick = goal;
        OnSyncChunk.Raise(((int)goal.X, (int)goal.Y));
    }
}
