/*
 * Checks the field camera: how it maps screen to ground, which levels and limits its distance
 * keeps, how wheel, drag and cities move it, and how flights run, wait and end. Tests steer it
 * through its methods or raw input, let frames pass with Runtime, and then read its state or the
 * events their listeners collected. Happened hands over those events and empties the list, so each
 * call covers what came since the last one. The constructor leaves the camera over Centre at 400
 * units, which is the start wherever a test does not look elsewhere first.
 */
using System.Numerics;
using Engine;
using R3;
using Xunit;
using static DataCenter.ELevelOfDetail;

namespace Verdanth.Tests;

public class CameraTests : FieldTest
{
    [Fact]
    public void The_screen_shows_the_map_upright_and_each_point_of_it_once()
    {
        Assert.Equal(Centre, Ground(Middle), Near);
        // The right and the upper edge of the screen must lie at larger X and Y on the map, which
        // rules out a mirrored or upside-down picture.
        var (right, up) = (Ground(new Vector2(1280, 360)), Ground(new Vector2(640, 720)));
        Assert.True(right.X > Centre.X + 30 && up.Y > Centre.Y + 20);
        // None of these points is the middle, where a wrong tilt or scale would not show.
        foreach (var point in (Vector2[])[new(0, 0), new(1000, 100), new(333, 700)])
            Assert.Equal(point, Seen(Ground(point)), Near);
        // The screen's far edge shows a wider piece of the map than its near edge.
        Assert.True(Ground(new Vector2(1280, 720)).X > Ground(new Vector2(1280, 0)).X);
        Assert.True(Camera.ViewBox2D.Contains(Centre) && Camera.InjectionBoundRect.Width > Camera.ViewBox2D.Width + 99);
    }

    /// <summary>
    /// A level begins exactly at its lower bound: 249.9 is still LOD3 and 250 is LOD4. The last row
    /// is the odd one: 5 lies nearer than the first level and gets LOD12, as 40000 does.
    /// </summary>
    [Theory]
    [
        InlineData(80, LOD1),
        InlineData(130, LOD2),
        InlineData(249.9f, LOD3),
        InlineData(250, LOD4),
        InlineData(1200, LOD7),
        InlineData(2800, LOD10),
        InlineData(40000, LOD12),
        InlineData(5, LOD12)
    ]
    public void A_distance_belongs_to_one_level(float distance, ELevelOfDetail level) =>
        Assert.Equal(level, Camera.GetLODByDistance(distance));

    [Theory]
    [InlineData(float.NaN)]
    [InlineData(1e9f)]
    [InlineData(float.PositiveInfinity)]
    public void The_camera_follows_nothing_out_of_all_worlds(float x)
    {
        // A place that is no number or far outside is ignored as a whole; the valid Y of 4000 does
        // not move the camera either.
        Camera.SetViewPointOnField(new Vector2(x, 4000), teleport: true);
        Assert.Equal(Centre, Ground(Middle), Near);
        var lost = Put("lost", Centre + new Vector2(50, 0));
        Camera.SetCameraTrackingTarget(lost);
        Runtime.Step(2);
        // The target is followed properly first and goes astray afterwards. The camera must then
        // stay at the last good place, X 4050, and neither jump back to Centre nor take over the
        // bad value.
        lost.Place = new Vector2(x, 4000);
        Runtime.Step(2);
        Assert.Equal(Centre + new Vector2(50, 0), Ground(Middle), Near);
    }

    [Fact]
    public void Zoom_is_told_at_each_change_and_levels_once()
    {
        Camera.OnZoomChanged.Listen(zoom => Events.Add($"{zoom.Previous}>{zoom.Current}:{zoom.Distance:0}"));
        Camera.AddLODChangedListener(level => Events.Add($"{level}"));
        Camera.DistanceFromViewPoint = 430;
        Camera.DistanceFromViewPoint = 430;
        Camera.DistanceFromViewPoint = 500;
        Camera.DistanceFromViewPoint = 510;
        // The repeated 430 tells nothing. At 500 the level listener hears LOD5 before the zoom
        // listener does. At 510 the previous level is still LOD4, so it means the last different
        // level and not the level of the last distance.
        Assert.Equal("LOD5>LOD4:430 LOD5 LOD4>LOD5:500 LOD4>LOD5:510", Happened());
        Camera.DistanceFromViewPoint = 1;
        // Distances are held between 68 and 93000; a value beyond either end is cut to it without
        // an error.
        Assert.Equal(68, Camera.DistanceFromViewPoint);
        Camera.DistanceFromViewPoint = 1e9f;
        Assert.Equal((93000, ViewMode.Strategic, true), (Camera.DistanceFromViewPoint, WorldView.Current.Mode, Camera.IsFilterView));
    }

    [Fact]
    public void Listeners_hear_of_a_flight_only_where_it_ended()
    {
        Camera.AddLODChangedListener(level => Events.Add($"{level}"));
        using (Camera.LockCamera("test"))
        {
            // A second lock under the same name counts on its own. Disposing it twice must release
            // it once, or the outer lock would be lost and the listener would hear of the changes
            // too early.
            var second = Camera.LockCamera("test");
            Camera.DistanceFromViewPoint = 500;
            Camera.MoveWithoutMapSync(Centre + Vector2.One, 0.1f).Forget();
            Runtime.Run(0.3, 0.02);
            Camera.DistanceFromViewPoint = 900;
            second.Dispose();
            second.Dispose();
            Assert.Equal("", Happened());
        }
        // From LOD4 the camera went through LOD5 at 500 to LOD6 at 900. On release the listener
        // hears of the last one alone.
        Assert.Equal("LOD6", Happened());
        using (Camera.LockCamera("test"))
        {
            Camera.DistanceFromViewPoint = 100;
            Camera.DistanceFromViewPoint = 900;
        }
        // The camera went down to 100 and back to 900 under the lock, so the level at the end
        // equals the one last told and there is nothing to report.
        Assert.Equal("", Happened());
        // Entering a field ends all locks and flights that began before. When their owners end them later, nothing must change.
        var old = Camera.LockCamera("test");
        var flight = Camera.MoveToTarget(Centre, 1);
        Camera.ChangeField(new FieldChangeCameraDataBase(EClientFieldType.Kingdom, true, true));
        Runtime.Run(0.3, 0.02);
        // Entering the field puts the view point at zero. It is still there 0.3 seconds later,
        // which shows that the cancelled flight no longer moves the camera.
        Assert.Equal((false, true, Vector2.Zero), (Camera.CameraLocked, flight.IsCanceled, Camera.ViewPointOnField));
        var next = Camera.LockCamera("test");
        old.Dispose();
        // The old lock is released late, while a newer one under the same name is held. It must
        // not open the newer one.
        Assert.True(Camera.CameraLocked);
        next.Dispose();
    }

    [Fact]
    public void The_wheel_goes_to_what_lies_under_it()
    {
        // The place under the wheel is worked out before the zoom, because the same screen point
        // means another place once the camera has moved.
        var (point, place) = (new Vector2(900, 500), Ground(new Vector2(900, 500)));
        InputQueue.Current.Add(new RawInput(RawInputKind.Wheel) { Point = point, Amount = new Vector2(0, 2) });
        Runtime.Run(1, 1 / 60.0);
        Assert.InRange(Camera.DistanceFromViewPoint, 250, 300);
        Assert.True(Vector2.Distance(point, Seen(place)) < 1.5f);
        // Over open ground the camera comes no nearer than 250 units.
        for (var i = 0; i < 9; i++)
            Camera.OnWheel(point, 3);
        Runtime.Run(2, 1 / 60.0);
        Assert.Equal(250, Camera.DistanceFromViewPoint);
        // Held until the test ends. The wheel is now turned the other way, away from the ground,
        // so the limit of 250 cannot be what keeps the distance unchanged.
        using var zoomLock = Camera.ZoomLocks.Take(Camera.Life, "popup");
        Camera.OnWheel(point, -3);
        Runtime.Run(1, 1 / 60.0);
        Assert.Equal(250, Camera.DistanceFromViewPoint);
    }

    [Fact]
    public void Over_a_city_the_camera_comes_nearer_and_beside_it_is_lifted()
    {
        var view = PutCity(outer: 20, inner: 10);
        Look(Centre, 90);
        Runtime.Step();
        // At the city's middle 90 is allowed, although over open ground the wheel stops at 250.
        Assert.Equal((90, view), (Camera.DistanceFromViewPoint, Camera.CurrentViewCity.CurrentValue));
        Assert.True(Camera.IsCurrentViewCityMine);
        Look(Centre + new Vector2(15, 0), 90);
        Runtime.Step();
        // Fifteen units out is halfway between the radii 10 and 20, and 159 is halfway between 68,
        // the least distance of all, and 250, the least over open ground: (68 + 250) / 2.
        Assert.Equal(159, Camera.DistanceFromViewPoint, 0.5f);
        Assert.Same(view, Camera.CurrentViewCity.CurrentValue);
        Look(Centre + new Vector2(21, 0), 90);
        Runtime.Step();
        Assert.Null(Camera.CurrentViewCity.CurrentValue);
    }

    [Fact]
    public void A_drag_over_the_city_s_edge_and_back_ends_as_near_as_it_began()
    {
        PutCity(outer: 14, inner: 4);
        Look(Centre, 90);
        Fingers.Down(Middle);
        Runtime.Step();
        // The finger goes left, so the view glides right and out of the city, where the camera is
        // lifted above the 90 it had.
        Drag(Middle, Middle - new Vector2(600, 0), 30);
        Runtime.Step();
        Assert.True(Camera.DistanceFromViewPoint > 120);
        Drag(Middle - new Vector2(600, 0), Middle, 30);
        Runtime.Step(2);
        // The finger was never lifted, so this is one drag. The camera has to keep the distance
        // from before the lift, as it could not find its way back to 90 from the lifted one.
        Assert.Equal(90, Camera.DistanceFromViewPoint, 0.01f);
    }

    [Fact]
    public void The_server_is_asked_when_the_view_comes_to_another_cell()
    {
        Camera.OnSyncChunk.Listen(cell => Events.Add($"{cell.X},{cell.Y}"));
        Look(new Vector2(4099.5f, 4050), 400);
        // Throws away what the first look reported, so that only the steps across and beyond the
        // border count.
        Happened();
        Look(new Vector2(4100.5f, 4050), 400);
        Look(new Vector2(4150, 4090), 400);
        // Going from 4099.5 to 4100.5 crosses into another cell and is reported. Going on to 4150,
        // 4090 stays inside it and is not.
        Assert.Equal("4100,4050", Happened());
        var glide = Camera.MoveWithoutMapSync(new Vector2(4700, 4700), 0.5f);
        Runtime.Run(0.4, 0.05);
        Assert.Equal("", Happened());
        Runtime.Run(0.4, 0.05);
        Assert.True(glide.IsCompletedSuccessfully);
        // The glide passes several cells but asks once, for the place where it ended.
        Assert.Equal("4700,4700", Happened());
        Look(new Vector2(100, 100), 20000);
        // From 20000 units away nothing is asked, although the view has come to another cell.
        Assert.Equal("", Happened());
    }

    [Fact]
    public void A_chain_of_moves_leads_to_its_target_and_frees_the_camera_whatever_happens()
    {
        Look(Centre, 100);
        var going = CameraSettingResource.Instance.TryCameraAction(
            CameraActionTargetType.CoordinateSearch,
            CameraSettingResource.CameraActionAdditionalParam.Create(new Vector2(4500, 4200))
        );
        // The lock is taken at once, before any frame has run, so no input can come between the
        // call and the first move.
        Assert.True(Camera.CameraLocked);
        Runtime.Run(3, 0.05);
        Assert.True(going.IsCompletedSuccessfully && !Camera.CameraLocked);
        Assert.Equal((new Vector2(4500, 4200), 400), (Camera.ViewPointOnField, Camera.DistanceFromViewPoint));
        CameraSettingResource
            .Instance.TryCameraAction(
                CameraActionTargetType.ForceZoomByDistance,
                CameraSettingResource.CameraActionAdditionalParam.Create(700)
            )
            .Forget();
        Runtime.Run(1, 0.05);
        Assert.Equal(700, Camera.DistanceFromViewPoint);

        var failing = CameraSettingResource.Instance.TryCameraAction(new Fleeting());
        Runtime.Run(1, 0.05);
        // The target throws as soon as it is asked for its place. The lock must still be released,
        // and the error must reach the caller through the task and not vanish.
        Assert.False(Camera.CameraLocked);
        Assert.Equal("meant", failing.Exception?.InnerException?.Message);
    }

    /// <summary>
    /// The columns are the distance at the start, the way, the distance at the end and the height
    /// expected. The peak may lie between 0.3 and 1.01 times that height, so the long flight with
    /// 30,000 may peak anywhere from 9000 to 30,300.
    /// </summary>
    [Theory]
    // A mere zoom, a flight to a neighbour, one to the far end of the world, and one home from the plan of the world.
    [InlineData(108, 0, 700, 700), InlineData(400, 40, 400, 430), InlineData(400, 5000, 400, 30_000), InlineData(30_000, 300, 108, 30_000)]
    public void A_flight_rises_as_its_way_asks_and_sweeps_evenly(float from, float way, float to, float highest)
    {
        const float breadth = 0.2f;
        var path = new FlightPath(new CameraView(Centre, from), new CameraView(Centre + new Vector2(way, 0), to), breadth);
        var views = Enumerable.Range(0, 101).Select(part => path.At(part / 100f)).ToList();
        Assert.Equal((Centre.X, from, Centre.X + way, to), (views[0].Place.X, views[0].Distance, views[^1].Place.X, views[^1].Distance));
        Assert.InRange(views.Max(static view => view.Distance), highest * 0.3f, highest * 1.01f);
        foreach (var (one, next) in views.Zip(views.Skip(1)))
        {
            Assert.True(next.Place.X >= one.Place.X - 0.01f);
            // A step is measured against the width in view, distance times breadth. At 400 units a
            // hundredth of the flight may cover 0.12 * 80 = 9.6 units, at 30,000 it may cover 720,
            // and both look equally fast on the screen.
            Assert.InRange(Vector2.Distance(one.Place, next.Place) / (one.Distance * breadth), 0, 0.12f);
            // The distance changes by a ratio per step, at most about an eighth either way, so
            // zooming looks as even from far away as from close by.
            Assert.InRange(next.Distance / one.Distance, 0.88f, 1.13f);
        }
    }

    [Fact]
    public void A_flight_keeps_the_first_kind_of_view_until_the_next_has_its_pictures_and_asks_for_its_goal_ahead()
    {
        Look(Centre, 100);
        var areComing = true;
        // The callback reads the local variable each time, so setting it later changes the answer
        // in the middle of a flight.
        Camera.ArePicturesComing = _ => areComing;
        Camera.OnSyncChunk.Listen(place => Events.Add($"{place} {Camera.CameraLocked}"));
        var goal = new CameraView(Centre + new Vector2(300, 0), 400);
        var flying = Camera.FlyTo(goal, 0.5f);
        Runtime.Run(0.9, 0.02);
        // The flight was to last 0.5 seconds and 0.9 have passed: it is waiting for the pictures.
        Assert.False(flying.IsCompleted);
        var waitedAt = Camera.DistanceFromViewPoint;
        areComing = false;
        Runtime.Run(1.5, 0.02);
        Assert.True(flying.IsCompletedSuccessfully);
        Assert.Equal(goal, new CameraView(Camera.ViewPointOnField, Camera.DistanceFromViewPoint));
        // Both places are asked for while the camera is still locked, so the goal is requested
        // before the flight has let go.
        Assert.Equal("(4201, 4000) True (4300, 4000) True", Happened());
        // While it waited the camera had already left its starting distance; the wait holds it on
        // the way, not at the beginning.
        Assert.True(waitedAt > 100);

        // The flight does not wait for the pictures for ever.
        areComing = true;
        flying = Camera.FlyTo(new CameraView(Centre, 100), 0.5f);
        // The pictures never come this time, so the flight must give up waiting within these six
        // seconds.
        Runtime.Run(6, 0.02);
        Assert.True(flying.IsCompletedSuccessfully);
    }

    [Fact]
    public void Clouds_hide_a_way_that_would_be_seen_from_afar_until_its_goal_has_its_pictures()
    {
        var areComing = true;
        Camera.ArePicturesComing = _ => areComing;
        CloudCurtain? clouds = null;
        // Keeps hold of the curtain the camera asks for; as long as this is null, no clouds were
        // made.
        Camera.MakeClouds = () => clouds = Assets.Make("FlightClouds")!.Find<CloudCurtain>();
        Camera.FlyTo(new CameraView(Centre + new Vector2(300, 0), 400), 0.5f).Forget();
        Runtime.Run(4, 0.02);
        Assert.Null(clouds);

        // Stays active for the rest of the test: no distance along the way may leave the field's
        // kinds of view, however far the goal is.
        Camera.OnZoomChanged.Listen(change => Assert.True(LODViewResource.IsFieldView(change.Current)));
        var goal = new CameraView(Centre + new Vector2(2000, 0), 450);
        var flying = Camera.FlyTo(goal, 0.5f);
        Runtime.Run(1, 0.02);
        // The flight's half second is over, yet the clouds cover everything and the flight is
        // open, because the pictures at the goal are missing.
        Assert.Equal((1, false), (clouds!.Cover, flying.IsCompleted));
        areComing = false;
        Runtime.Run(1, 0.02);
        Assert.True(flying.IsCompletedSuccessfully && !clouds.IsAlive());
        Assert.Equal(goal, new CameraView(Camera.ViewPointOnField, Camera.DistanceFromViewPoint));

        // When a second flight begins, the clouds no longer wait for the pictures at the first one's goal.
        areComing = true;
        Camera.FlyTo(new CameraView(Centre, 450), 0.5f).Forget();
        Runtime.Run(1, 0.02);
        Camera.FlyTo(new CameraView(Centre, 400), 0.5f).Forget();
        Runtime.Run(1.5, 0.02);
        // The pictures are still missing here. The clouds are gone and the camera is free because
        // the second flight ended the first one's wait.
        Assert.False(clouds.IsAlive() || Camera.CameraLocked);
    }

    [Fact]
    public void The_wheel_too_waits_for_the_pictures_of_another_kind_of_view_unless_a_finger_takes_the_map()
    {
        Look(Centre, 900);
        var areComing = true;
        Camera.ArePicturesComing = _ => areComing;
        Camera.OnWheel(Screen.Size / 2, -6);
        Runtime.Run(1, 0.02);
        // The wheel asks for more, but the camera halts below 1200 until the pictures are there,
        // and then goes on without a further turn.
        Assert.InRange(Camera.DistanceFromViewPoint, 900, 1200);
        areComing = false;
        Runtime.Run(1, 0.02);
        var far = Camera.DistanceFromViewPoint;
        Assert.True(far > 1300);

        areComing = true;
        Camera.OnWheel(Screen.Size / 2, 6);
        Runtime.Run(1, 0.02);
        // Stands for the finger that takes the map. It drops the rest of the wheel's way, so the
        // pictures arriving afterwards must not set the camera moving again.
        Camera.StopAutoSmoothMove();
        areComing = false;
        Runtime.Run(1, 0.02);
        Assert.InRange(Camera.DistanceFromViewPoint, 1200, far);
    }

    [Fact]
    public void Of_two_flights_the_younger_has_the_camera()
    {
        Look(Centre, 600);
        var older = Camera.FlyTo(new CameraView(Centre + new Vector2(900, 0), 500), 1);
        Runtime.Run(0.5, 0.02);
        var home = new CameraView(Centre, 100);
        var younger = Camera.FlyTo(home, 2);
        Assert.True(Runtime.RunUntil(() => older.IsCompleted, 1.5));
        // The older flight ends while the younger is under way. Its ending must not clear the
        // landing state, which now belongs to the younger.
        Assert.True(Camera.IsLandingInCity && !younger.IsCompleted);
        Assert.True(Runtime.RunUntil(() => younger.IsCompleted, 2));
        Assert.False(Camera.IsLandingInCity);
        Assert.Equal(home, new CameraView(Camera.ViewPointOnField, Camera.DistanceFromViewPoint));
    }

    /// <summary>
    /// At 0.7 seconds a frame the three seconds hold only about four frames, so the flight has to
    /// advance by the time that passed and not by a fixed step per frame.
    /// </summary>
    [Theory]
    [InlineData(1 / 60.0)]
    [InlineData(0.7)]
    public void A_flight_takes_no_longer_where_frames_are_slow(double frame)
    {
        Look(Centre, 600);
        var flying = Camera.FlyTo(new CameraView(Centre, 100), 1.4f);
        Runtime.Run(3, frame);
        Assert.True(flying.IsCompleted);
    }

    /// <summary>
    /// A target that fails when the camera asks where it is, to show how a chain of moves ends on
    /// an error.
    /// </summary>
    private sealed class Fleeting : ICameraFocusable
    {
        public long GetObjectId() => 1;

        public Vector2 GetWorldPosition() => throw new InvalidOperationException("meant");
    }

    [Fact]
    public void What_appears_late_is_still_selected_and_followed()
    {
        Thing? thing = null;
        // Finds nothing until the variable is filled below, as if the object had not yet reached
        // the client.
        Camera.FindTarget = _ => thing;
        var going = Camera.MoveToTargetFieldObjectAndSelect(
            new CameraShortcutByServerData(CameraActionTargetType.City, 7, new Vector2(4300, 4000), NetworkMessage.EFieldObjectType.City)
        );
        Runtime.Run(3, 0.05);
        // The camera has had three seconds to arrive, so what keeps the task open is the missing
        // object.
        Assert.False(going.IsCompleted);
        thing = Put("city", new Vector2(4300, 4000));
        Runtime.Step(3);
        Assert.True(going.IsCompletedSuccessfully && !Camera.CameraLocked);
        Assert.Equal("city.select", Happened());
        thing.Place = new Vector2(4310, 4010);
        // No frame runs after the object has moved, so the view point has to come from the
        // followed object at the moment it is read.
        Assert.Equal(thing.Place, Camera.ViewPointOnField);
    }

    [Fact]
    public void A_frame_without_touches_allocates_nothing()
    {
        Put("a", Centre);
        // Lets lists grow and code run for the first time before the count begins, as those
        // allocations happen once and not per frame.
        Runtime.Step(20);
        // Counts the bytes of this thread alone, so it measures the frames only as long as Step
        // runs them on the calling thread.
        var before = GC.GetAllocatedBytesForCurrentThread();
        Runtime.Step(20);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    /// <summary>
    /// Serves as the comparer for map places and for screen points alike, so 0.05 means units in
    /// one case and pixels in the other.
    /// </summary>
    private static bool Near(Vector2 a, Vector2 b) => Vector2.Distance(a, b) < 0.05f;
}
