using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// Flights to a place and a distance at once. What is seen at their end is asked for as they begin; one that leads to another kind of view
/// keeps the first until the pictures of the other have come.
/// </summary>
public sealed partial class CameraManager
{
    // Seconds for each unit of a flight's length.
    private const float SecondsOfLength = 0.17f;

    // So long a flight waits for pictures, and on so much of its time before the border it slows down for them.
    private const float LongestWait = 2,
        Braking = 0.25f;

    // At 1 a flight sets off as softly as it arrives; below, the sooner.
    private const float Haste = 0.7f;

    // A single frame that takes longer makes the flight later, not faster.
    private const float LongestStep = 0.1f;

    // Points of a flight that are looked at to find where the view changes.
    private const int Looks = 64;

    // Of a flight's time: by then nothing is left to be seen of where it began.
    private const float Midway = 0.5f;

    // From this many times the last distance on, nothing new appears to a camera that dives down.
    private const float FarAbove = 6;

    /// <summary>A flight begins that leads to this view.</summary>
    public Signal<CameraView> OnFlight { get; } = new();

    /// <summary>Asks for the pictures of a view, and answers whether some have yet to come. Until the login nothing is worth waiting for.</summary>
    public Func<CameraView, bool> ArePicturesComing { get; set; } = static _ => false;

    /// <summary>A flight leads into the player's city, which is shown in place of its picture on all of the way.</summary>
    public bool IsLandingInCity { get; private set; }

    /// <summary>The camera is still in the city, but a flight or the wheel takes it out to the map.</summary>
    public bool IsLeavingCity => _fliesToMap || _wheel is var (_, distance) && !IsCityAt(distance);

    private bool _fliesToMap;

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
        var border = FindBorder(path);
        seconds = MathF.Max(seconds, path.Length * SecondsOfLength);

        var aim = target?.GetViewPoint() ?? default;

        using var _ = LockCamera("Flight");
        using var pause = _mapSyncPauses.Take(_stay, "Flight");
        StopAutoSmoothMove();
        _wheel = null;
        var number = ++_flights;
        IsLandingInCity = IsCityAt(view.Distance);
        _fliesToMap = !IsLandingInCity;
        OnFlight.Raise(view);
        var (done, waited, hasAsked) = (0f, 0f, false);
        try
        {
            while (done < 1)
            {
                await Wait.NextFrame(_stay.Token);
                var step = (float)GameClock.GetEvenDelta(LongestStep);
                var (pace, latest) = (1f, 1f);
                if (done < border && waited < LongestWait && ArePicturesComing(view))
                {
                    pace = Math.Clamp((border - done) / Braking, 0, 1);
                    waited += step * (1 - pace);
                    // However long a frame takes, it does not skip the border.
                    latest = MathF.BitDecrement(border);
                }
                done = seconds > 0 ? MathF.Min(done + step * pace / seconds, latest) : 1;
                if (_flights != number)
                    continue;
                var now = path.At(WayAt(done));
                CameraActionZoomIn = now.Distance > view.Distance * FarAbove;
                var ahead = target is null ? default : target.GetViewPoint() - aim;
                SetViewPointOnField(now.Place + ahead * done);
                DistanceFromViewPoint = MathF.Min(now.Distance, highest);
                if (hasAsked || done < Midway)
                    continue;
                hasAsked = true;
                AskAround(view.Place);
            }
        }
        finally
        {
            if (_flights == number)
                CameraActionZoomIn = IsLandingInCity = _fliesToMap = false;
        }
        GameStarter.CancellationTokenOnGameExit.ThrowIfCancellationRequested();
    }

    // Sets off at once, so that a click is answered even where frames are slow, and arrives softly.
    private static float WayAt(float time) => (1 - MathF.Cos(MathF.Pow(time, Haste) * MathF.PI)) / 2;

    private bool IsCityAt(float distance) => LODViewResource.IsVillageView(GetLODByDistance(distance));

    // Where, in its time, the flight comes to another kind of view; 0 where all of it looks alike.
    private float FindBorder(FlightPath path)
    {
        var first = KindAt(path.At(0).Distance);
        for (var i = 1; i <= Looks; i++)
            if (KindAt(path.At(WayAt(i / (float)Looks)).Distance) != first)
                return (i - 1f) / Looks;
        return 0;
    }

    private int KindAt(float distance)
    {
        var level = GetLODByDistance(distance);
        if (LODViewResource.IsVillageView(level))
            return 0;
        return LODViewResource.IsFieldView(level) ? 1 : 2;
    }

    // The server is asked what stands around the goal, so that it is there when the camera comes.
    private void AskAround(Vector2 place)
    {
        if (
            _field is not { UseMapSync: true }
            || GetChunkIndexFromWorldCoord(place) == GetChunkIndexFromWorldCoord(_viewPointOnFieldPreviousTick)
        )
            return;
        _viewPointOnFieldPreviousTick = place;
        OnSyncChunk.Raise(((int)place.X, (int)place.Y));
    }
}
