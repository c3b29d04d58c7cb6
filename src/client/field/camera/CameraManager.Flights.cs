using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// Flights to a place and a distance at once. What is seen at their end is asked for as they begin; one that leads to another kind of view
/// keeps the first until the pictures of the other have come, and one over the map comes into sight of its goal when all that stands there has.
/// Where the way is so long that it would be seen from afar, clouds close instead, and part over the goal.
/// </summary>
public sealed partial class CameraManager
{
    // Seconds for each unit of a flight's length.
    private const float SecondsOfLength = 0.17f;

    // So long a flight waits for pictures, and longer where clouds hide its way or close over the city that it leaves; on so much of its time before the
    // border it slows down for them.
    private const float LongestWait = 2;
    private const float LongestInClouds = 6;
    private const float Braking = 0.25f;

    // At 1 a flight sets off as softly as it arrives; below, the sooner.
    private const float Haste = 0.7f;

    // A single frame that takes longer makes the flight later, not faster.
    private const float LongestStep = 0.1f;

    // So much of the clouds is left over the goal when the flight has ended.
    private const float LastClouds = 0.5f;

    // Points of a flight that are looked at to find where the view changes.
    private const int Looks = 64;

    // Units of the way of which the server tells at each place where it is asked.
    private const float Told = 200;

    // From this many times the last distance on, nothing new appears to a camera that dives down.
    private const float FarAbove = 6;

    /// <summary>A flight begins that leads to this view.</summary>
    public Signal<CameraView> OnFlight { get; } = new();

    /// <summary>Asks for the pictures of a view, and answers whether some have yet to come. Until the login nothing is worth waiting for.</summary>
    public Func<CameraView, bool> ArePicturesComing { get; set; } = static _ => false;

    /// <summary>Makes what hides the land on a long way. Until the login there is nothing, and the camera flies all of it.</summary>
    public Func<CloudCurtain?> MakeClouds { get; set; } = static () => null;

    /// <summary>A flight leads into the player's city, which is shown in place of its picture on all of the way.</summary>
    public bool IsLandingInCity { get; private set; }

    /// <summary>The camera is still in the city, but a flight or the wheel takes it out to the map.</summary>
    public bool IsLeavingCity => _fliesToMap || _wheel is var (_, distance) && !IsCityAt(distance);

    /// <summary>The camera is still over the map, but the wheel takes it into a city.</summary>
    public bool IsEnteringCity => _wheel is var (_, distance) && IsCityAt(distance);

    private bool _fliesToMap;

    private float? _flightsDistance;

    /// <summary>How far from the ground the camera will be once a flight or the wheel has brought it to its end.</summary>
    public float GoalDistance => _flightsDistance ?? WheelGoal ?? DistanceFromViewPoint;

    // What is seen at the end of a flight over the map: its objects are made on the way.
    private Area? _goal;

    // Counts the flights. The youngest one moves the camera; one before it only ends in its time.
    private int _flights;

    // Ground seen across the screen, for each unit of the distance.
    private float Breadth => 2 * MathF.Tan(FOV * MathF.PI / 360) * Screen.Size.X / Screen.Size.Y;

    /// <summary>The same to a place that may be far away, seen from as near as now.</summary>
    public Task FlyTo(Vector2 place, float seconds) => FlyTo(new CameraView(place, DistanceFromViewPoint), seconds);

    /// <summary>
    /// Brings the camera to another view in one sweep, and keeps the player's fingers off meanwhile. A target that goes on is met where it is
    /// by then.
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
        var number = ++_flights;
        var clouds = IsSeenFromAfar(path) ? MakeClouds() : null;
        IsLandingInCity = IsCityAt(view.Distance);
        _fliesToMap = !IsLandingInCity && clouds is null;
        _flightsDistance = Math.Clamp(view.Distance, _minDistance, _maxDistance);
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
                    pace = Math.Clamp((stop - done) / Braking, 0, 1);
                    waited += step * (1 - pace);
                    // However long a frame takes, it does not skip the stop.
                    latest = MathF.BitDecrement(stop);
                }
                var isOverPlan = done < plansEnd;
                done = seconds > 0 ? MathF.Min(done + step * pace / seconds, latest) : 1;
                if (isOverPlan && done >= plansEnd)
                    waited = 0;
                if (_flights != number)
                    continue;
                var now = path.At(WayAt(done));
                CameraActionZoomIn = now.Distance > view.Distance * FarAbove;
                var ahead = target is null ? default : target.GetViewPoint() - aim;
                SetViewPointOnField(now.Place + ahead * done);
                DistanceFromViewPoint = MathF.Min(now.Distance, highest);
            }
        }
        finally
        {
            if (_flights == number)
                (CameraActionZoomIn, IsLandingInCity, _fliesToMap, _flightsDistance, _goal) = (false, false, false, null, null);
        }
        GameStarter.CancellationTokenOnGameExit.ThrowIfCancellationRequested();
    }

    // Nothing is seen of the way. The last clouds part when the flight has ended.
    private async Task PassInClouds(CloudCurtain clouds, CameraView view, ICameraFocusable? target, int number)
    {
        var scenes = UISceneManager.Instance;
        try
        {
            await clouds.Close(_stay.Token);
            if (_flights != number)
                return;
            scenes.IsCovered = true;
            SetViewPointOnField(view.Place);
            SetCameraTrackingTarget(target);
            DistanceFromViewPoint = view.Distance;
            await Wait.NextFrame(_stay.Token);
            VillageManager.Instance.Tiler.OrNull()?.EndChange();
            for (
                var waited = 0f;
                _flights == number && waited < LongestInClouds && IsComing(view);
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
        await Wait.Until(() => clouds.Cover <= LastClouds, _stay.Token);
        if (_flights == number)
            StopTracking();
    }

    private static async Task Part(CloudCurtain clouds)
    {
        await clouds.OpenTo(0, GameStarter.CancellationTokenOnGameExit);
        clouds.Owner.Destroy();
    }

    // Sets off at once, so that a click is answered even where frames are slow, and arrives softly.
    private static float WayAt(float time) => (1 - MathF.Cos(MathF.Pow(time, Haste) * MathF.PI)) / 2;

    private bool IsCityAt(float distance) => LODViewResource.IsVillageView(GetLODByDistance(distance));

    private float LongestWaitHere => IsCityAt(DistanceFromViewPoint) ? LongestInClouds : LongestWait;

    // Both are asked: the pictures are hurried meanwhile.
    private bool IsComing(CameraView view) => ArePicturesComing(view) | FieldObjectContextManager.Instance.IsAwaitingWord;

    // Where, in its time, the flight has to wait for what is still on its way, or for clouds to close over the map; null while it need not.
    private float? FindStop(float done, float plansEnd, float border, CameraView view)
    {
        if (done < plansEnd && MapPlan.Current is { AwaitsWoods: true })
            return plansEnd;
        var isWayInSeen = VillageManager.Instance.Tiler.OrNull()?.IsWayInSeen == true;
        return done < border && (IsComing(view) || isWayInSeen) ? border : null;
    }

    // Where, in its time, the flight comes down from the plan of the world, whose woods stand for those of the map until then; 0 where it does not.
    private static float FindPlansEnd(FlightPath path)
    {
        var last = Looks;
        while (last > 0 && path.At(WayAt(last / (float)Looks)).Distance < MapPlan.HeldDistance)
            last--;
        return last == Looks ? 0 : last / (float)Looks;
    }

    // Where, in its time, the flight comes to another kind of view, or over the map into sight of its goal; 0 where all of it looks alike.
    private float FindBorder(FlightPath path)
    {
        var (first, goal) = (KindAt(path.At(0).Distance), path.At(1).Place);
        float? sight = null;
        for (var i = 1; i <= Looks; i++)
        {
            var (place, distance) = path.At(WayAt(i / (float)Looks));
            if (KindAt(distance) != first)
                return (i - 1f) / Looks;
            if (first == NearMap && Vector2.Distance(place, goal) < distance * Breadth / 2)
                sight ??= (i - 1f) / Looks;
        }
        return sight ?? 0;
    }

    // Between two places near the ground, the way leads so high that the map would show icons or its plan.
    private bool IsSeenFromAfar(FlightPath path)
    {
        if (KindAt(path.At(0).Distance) == FarMap || KindAt(path.At(1).Distance) == FarMap)
            return false;
        for (var i = 1; i < Looks; i++)
            if (KindAt(path.At(i / (float)Looks).Distance) == FarMap)
                return true;
        return false;
    }

    private const int NearMap = 1;
    private const int FarMap = 2;

    private int KindAt(float distance)
    {
        var level = GetLODByDistance(distance);
        if (LODViewResource.IsVillageView(level))
            return 0;
        return LODViewResource.IsFieldView(level) ? NearMap : FarMap;
    }

    // The server is asked what stands below the flight and around its goal, so that it is there when the camera comes. The plan of the world shows
    // nothing of it.
    private void AskAlong(FlightPath path, Vector2 goal)
    {
        if (_field is not { UseMapSync: true })
            return;
        var last = path.At(0).Place;
        for (var i = 1; i < Looks; i++)
        {
            var (place, distance) = path.At(i / (float)Looks);
            if (Vector2.Distance(last, place) < Told || LODViewResource.IsFilterView(GetLODByDistance(distance)))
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
