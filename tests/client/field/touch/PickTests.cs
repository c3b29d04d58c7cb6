/*
 * Checks what a finger on the map does to the things lying there: select, grab, drag, drop, or
 * leave them alone and move the map. Put and Troop place things that write what happens to them
 * into a shared event list. Press, DragTo and Release move a simulated finger and step the runtime
 * so that the touch is handled. Happened returns the events since it was last called and empties
 * the list, so each call also sets the starting point for the next check.
 */
using System.Numerics;
using Engine;
using Xunit;

namespace Verdanth.Tests;

public class PickTests : FieldTest
{
    /// <summary>
    /// Centre is at (4000, 4000), which puts Left at (3985, 4000), Right at (4015, 4000) and Above
    /// at (4000, 4014). Expected events name such coordinates.
    /// </summary>
    private static readonly Vector2 Left = Centre - new Vector2(15, 0);
    private static readonly Vector2 Right = Centre + new Vector2(15, 0);
    private static readonly Vector2 Above = Centre + new Vector2(0, 14);

    /// <summary>
    /// The two steps let the touch arrive before the extra holding time begins, so a press lasts
    /// slightly longer than the given seconds.
    /// </summary>
    private void Press(Vector2 place, double seconds = 0)
    {
        Fingers.Down(Seen(place));
        Runtime.Step(2);
        Runtime.Run(seconds, 1 / 60.0);
    }

    private void Release()
    {
        Fingers.Up();
        Runtime.Step(3);
    }

    private void Tap(Vector2 place)
    {
        Press(place);
        Release();
        // Waits, so that the next tap is not the second of a double tap.
        Runtime.Run(0.3, 0.05);
    }

    private void DragTo(Vector2 from, Vector2 to) => Drag(Seen(from), Seen(to));

    private Thing Troop(string name, Vector2 place) => new(this, name, place, true, 4) { GrabbableAtBeginTouch = true, Droppable = true };

    [Fact]
    public void Taps_select_one_thing_after_another()
    {
        Put("a", Left);
        // With this off, a second tap on the selected thing selects it anew, where a second tap on
        // the first thing only deselects it.
        Put("b", Right).CancelSelectionOnDblTouch = false;
        Touches.OnTouchEndWithoutMove.Listen(() => Events.Add("ground"));
        Tap(Left);
        Assert.Equal("a.select", Happened());
        Tap(Left);
        Assert.Equal("a.deselect", Happened());
        Tap(Left);
        Tap(Right);
        Assert.Equal("a.select a.deselect b.select", Happened());
        Tap(Right);
        Assert.Equal("b.deselect b.select", Happened());
        Tap(Above);
        Assert.Equal("b.deselect ground", Happened());
        // A drag that begins on a thing moves the map.
        Press(Left);
        DragTo(Left, Above);
        Release();
        Assert.Equal("", Happened());
        Assert.NotEqual(Centre, Camera.ViewPointOnField);
    }

    [Fact]
    public void The_same_spot_gives_one_after_another_of_those_that_lie_there()
    {
        // Put down in an order that differs from their distance, so the expected order can come
        // only from the distance to the tap: 0.5, 1, 2. The fourth tap starts again at the
        // nearest.
        foreach (var (name, shift) in new[] { ("far", 2f), ("near", 0.5f), ("middle", 1f) })
            Put(name, Left + new Vector2(shift, 0)).CancelSelectionOnDblTouch = false;
        for (var i = 0; i < 4; i++)
            Tap(Left);
        Assert.Equal("near.select near.deselect middle.select middle.deselect far.select far.deselect near.select", Happened());
    }

    [Fact]
    public void A_troop_is_dragged_over_things_and_dropped()
    {
        var troop = Troop("troop", Left);
        Put("camp", Right);
        Press(Left);
        Assert.Equal("troop.grab", Happened());
        DragTo(Left, Right);
        Assert.Equal("camp.in", Happened());
        // While a troop is held the drag belongs to it, so the map must stay still.
        Assert.Equal(Centre, Camera.ViewPointOnField);
        DragTo(Right, Above);
        Assert.Equal("camp.in camp.out", Happened());
        Release();
        Assert.Equal($"troop.release troop.to({Above.X:0},{Above.Y:0})", Happened());
        Press(Left);
        DragTo(Left, Right);
        Release();
        // Let go over the camp, the troop is handed to the camp, and no order to a position
        // follows.
        Assert.Equal("troop.grab camp.in troop.release camp.out camp.takes1", Happened());
        // Fog lies over the ground and is no target, so the troop is sent to the position below it.
        Put("fog", Above).IsGround = true;
        Press(Left);
        DragTo(Left, Above);
        Release();
        Assert.Equal($"troop.grab troop.release troop.to({Above.X:0},{Above.Y:0})", Happened());

        Tap(Left);
        Assert.Equal("troop.grab troop.release troop.release troop.deselect troop.select troop.grab", Happened());
        // A troop that is reported as having stayed keeps its selection; only the second call,
        // without that, deselects and releases it.
        Touches.OnDespawned(troop, hasStayed: true);
        Assert.Equal("", Happened());
        Touches.OnDespawned(troop, hasStayed: false);
        Assert.StartsWith("troop.deselect troop.release", Happened());
        Assert.Null(Touches.LatestSelected);
    }

    [Fact]
    public void At_the_screens_edge_the_map_moves_only_under_a_finger_that_rests_on_no_target()
    {
        var edge = new Vector2(Screen.Size.X - 20, Screen.Size.Y / 2);
        Troop("troop", Left);
        // The camp is put on the field point below the screen's edge, so the finger comes to rest
        // on a target there and the map must not move.
        Put("camp", MathUtil.SwizzleXY(Camera.ScreenToFieldPoint(edge)));
        Press(Left);
        Drag(Seen(Left), edge);
        Runtime.Run(1, 1 / 60.0);
        Assert.Equal(Centre, Camera.ViewPointOnField);

        edge.Y -= 200;
        Fingers.Move(edge);
        // Off the camp the map still waits: nothing has moved after 0.1 seconds, but it has after
        // 1.1.
        Runtime.Run(0.1, 1 / 60.0);
        Assert.Equal(Centre, Camera.ViewPointOnField);
        Runtime.Run(1, 1 / 60.0);
        Assert.True(Camera.ViewPointOnField.X > Centre.X);
        Release();
    }

    [Fact]
    public void Escape_lets_go_of_what_is_held_or_selected()
    {
        Put("a", Right);
        Troop("troop", Left);
        // False means there was nothing to let go of, so the back action is left for others to
        // handle.
        Assert.False(Touches.NavigationBack());
        Tap(Right);
        Assert.True(Touches.NavigationBack());
        Assert.Equal("a.select a.deselect", Happened());
        Assert.False(Touches.GiveUpDrag());
        Press(Left);
        DragTo(Left, Right);
        Assert.True(Touches.GiveUpDrag());
        // The map does not follow the finger either.
        DragTo(Right, Above);
        Release();
        Assert.DoesNotContain("to(", Happened());
        Assert.Equal(Centre, Camera.ViewPointOnField);
        Assert.False(Touches.NavigationBack());
    }

    /// <summary>
    /// A press of 0.3 seconds is too short and ends as a plain selection, while 0.7 seconds is long
    /// enough to grab.
    /// </summary>
    [Theory]
    [InlineData(0.3, "city.prepare city.release city.select"), InlineData(0.7, "city.prepare city.grab")]
    public void A_long_press_takes_hold_of_what_allows_it(double seconds, string events)
    {
        var city = Put("city", Left);
        (city.GrabbableAtLongpressed, city.Droppable) = (true, true);
        Put("camp", Right);
        Press(Left, seconds);
        // Only a grabbed city is dragged. After the short press a drag would move the map and
        // break the camera check below.
        if (seconds > 0.5)
            DragTo(Left, Right);
        Release();
        Assert.StartsWith(events, Happened());
        Assert.Equal(Centre, Camera.ViewPointOnField);
    }

    [Fact]
    public void A_finger_that_leaves_when_the_long_press_is_over_holds_nothing()
    {
        // Tries releases after 26 to 33 frames, about 0.43 to 0.55 seconds at 60 frames a second,
        // to hit the moments just before, at and after the end of the long press.
        for (var frames = 26; frames < 34; frames++)
        {
            var troop = new Thing(this, "troop", Left, true, 4) { GrabbableAtLongpressed = true, Droppable = true };
            Fingers.Down(Seen(Left));
            Runtime.Step(frames);
            Release();
            Happened();
            // A drag elsewhere must not send the troop.
            Press(Above);
            DragTo(Above, Right);
            Release();
            Assert.DoesNotContain("to(", Happened());
            // Each round needs a fresh start: the touch is let go, the troop removed, and the view
            // put back because the drag has moved the map.
            Touches.ReleaseFieldObjectTouch();
            troop.View.DestroyNow();
            Look(Centre, 400);
        }
    }

    [Fact]
    public void A_quick_second_touch_takes_all_troops()
    {
        var (first, second) = (Troop("a", Left), Troop("b", Right));
        first.DblTouch = true;
        first.Others = [first, second];
        Press(Left);
        Release();
        Happened();
        // Follows at once, without the wait that Tap adds, so it counts as the second touch of a
        // pair and takes hold of both troops.
        Press(Left);
        Release();
        Assert.EndsWith("a.select a.grab b.grab", Happened());
        Press(Left);
        DragTo(Left, Above);
        Release();
        var sent = Happened().Split(' ').Where(one => one.Contains("to(")).ToArray();
        // The first letter of an event is the troop's name. What follows holds the target, which
        // is compared without the name below.
        Assert.Equal(["a", "b"], sent.Select(one => one[..1]));
        // Each troop is sent to a spot of its own.
        Assert.NotEqual(sent[0][1..], sent[1][1..]);
    }

    [Fact]
    public void Two_fingers_end_a_selection_by_touch_before_it_begins()
    {
        Put("a", Left);
        Fingers.Down(Seen(Left));
        Runtime.Step(2);
        Fingers.Down(Seen(Right), 1);
        Runtime.Step(2);
        // The second finger drags 60 pixels while the first still rests on the thing. That makes
        // it a gesture of two fingers, and lifting them must not select.
        Drag(Seen(Right), Seen(Right) + new Vector2(60, 0), 4, 1);
        Fingers.Up(1);
        Release();
        Assert.Equal("", Happened());
    }

    [Fact]
    public void Far_out_a_tap_selects_icons_and_a_tap_beside_them_goes_in()
    {
        Look(Centre, 2000);
        Put("icon", Centre + new Vector2(60, 0), radius: 20);
        Press(Centre + new Vector2(60, 0));
        // From far out nothing happens on touching down; the selection comes with the release.
        Assert.Equal("", Happened());
        Release();
        Assert.Equal("icon.select", Happened());
        Tap(Centre);
        Assert.Equal("icon.deselect", Happened());
        // The tap also deselects a troop that was selected from near.
        Touches.SelectFieldObject(Troop("troop", Left));
        Assert.Equal("troop.select troop.grab", Happened());
        Tap(Centre);
        Assert.StartsWith("troop.deselect", Happened());
        // This spot is 50 units from the icon's middle, well outside its radius of 20, and the
        // selection is already cleared. The camera must end 600 away, within half a unit of the
        // tapped spot.
        Tap(Centre + new Vector2(30, 40));
        Runtime.Run(2, 0.05);
        Assert.Equal(
            (600, true),
            (Camera.DistanceFromViewPoint, Vector2.Distance(Camera.ViewPointOnField, Centre + new Vector2(30, 40)) < 0.5f)
        );
    }

    [Fact]
    public void A_long_press_on_open_ground_opens_one_popup_at_a_time()
    {
        // Its task stands for an open popup and ends only when the test says so, which keeps the
        // first popup open during the next long press.
        var popup = new TaskCompletionSource();
        Touches.OpenEmptyField = place =>
        {
            Events.Add($"open({place.X:0},{place.Y:0})");
            return popup.Task;
        };
        Press(Above, 0.3);
        Release();
        Press(Above, 0.2);
        DragTo(Above, Centre);
        Release();
        Assert.Equal("", Happened());
        // The drag has moved the map, so the view is restored before places are pressed again.
        Look(Centre, 400);
        Press(Above, 0.6);
        Release();
        // The first popup is still open, so this long press must add no event; after SetResult the
        // same press opens one.
        Press(Left, 0.6);
        Release();
        Assert.Equal("open(4000,4014)", Happened());
        popup.SetResult();
        Press(Left, 0.6);
        Release();
        Assert.Equal("open(3985,4000)", Happened());
    }

    [Fact]
    public void While_something_is_placed_only_it_can_be_touched()
    {
        Put("other", Right);
        var preview = Put("preview", Left);
        Touches.PlacedObject = () => preview;
        // Gives the touch handling time to notice the placed object before the first tap, and
        // likewise after it is taken away.
        Runtime.Step(2);
        Tap(Right);
        Press(Left);
        DragTo(Left, Above);
        Release();
        Assert.True(Vector2.Distance(Above, preview.Place) < 0.1f);
        // The tap on the other thing leaves no event here, which shows that it was ignored.
        Assert.Equal($"preview.grab preview.release preview.to({Above.X:0},{Above.Y:0})", Happened());
        Touches.PlacedObject = null;
        Runtime.Step(2);
        Tap(Right);
        Assert.StartsWith("other.", Happened());
    }

    [Fact]
    public void In_the_own_city_a_selected_building_is_moved_and_others_pan_the_map()
    {
        PutCity(outer: 30, inner: 30);
        var (house, mill) = (Put("house", Centre - new Vector2(5, 0), radius: 1), Put("mill", Centre + new Vector2(5, 0), radius: 1));
        house.IgnoreSelectRotation = true;
        Look(Centre, 150);
        Runtime.Step(2);
        Tap(house.Place);
        Assert.Equal("house.select", Happened());
        var from = house.Place;
        Press(from);
        DragTo(from, Centre);
        Release();
        // The selected house moves 5 units to the centre without a long press, and is selected
        // again after the drop.
        Assert.Equal("house.to(4000,4000) house.select", Happened());
        Assert.Equal(Centre, Camera.ViewPointOnField);
        Tap(mill.Place);
        Assert.Equal("house.deselect mill.select", Happened());
        // Selecting by call takes the selection from the mill first, so one building is selected
        // at a time.
        Touches.SelectVillageBuilding(house);
        Touches.UnSelectVillageBuilding();
        Assert.Equal("mill.deselect house.select house.deselect", Happened());
        // Zooming out to the map deselects everything.
        Tap(mill.Place);
        Look(Centre, 400);
        Runtime.Step(2);
        Assert.Equal("mill.select mill.deselect", Happened());
    }
}
