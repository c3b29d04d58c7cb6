/*
 * Plays one long session on the gallery scene, where each step starts from the state the last one
 * left. It zooms, selects, holds a finger down, drags a troop to a target, and finally pans and
 * zooms with the wheel.
 */
using System.Numerics;
using Verdanth;
using Xunit;

namespace Tests.Play;

/// <summary>Camera and touches on the gallery's map, with pictures of every zoom level.</summary>
public class MapTests() : PlayTest("MapGallery")
{
    private static readonly Vector2 Middle = new(640, 360);

    private static CameraManager Camera => CameraManager.Instance;

    [Fact]
    public void The_map_is_zoomed_panned_and_touched()
    {
        Until(() => CameraManager.IsCreated && Camera.IsInField && Seen("infantry") is not null);
        // The distance is padded to five digits, 150 becoming zoom-00150, so the pictures sort by
        // zoom.
        foreach (var distance in (float[])[150, 350, 1000, 3000, 17000])
        {
            Camera.DistanceFromViewPoint = distance;
            Wait(0.1);
            Picture($"map/zoom-{distance:00000}");
        }
        Camera.DistanceFromViewPoint = 600;
        Wait(0.2);

        Press("quarry");
        Wait(0.3);
        Picture("map/selected");
        // One finger stays down for both pictures, taken after 0.35 and 0.75 seconds.
        Engine.Fingers.Down(new Vector2(800, 560));
        Wait(0.35);
        Picture("map/long-press");
        Wait(0.4);
        Picture("map/picked-place");
        Engine.Fingers.Up();
        Wait(0.1);
        var troop = Find("infantry");
        var from = PlaceOf(troop);
        Engine.Fingers.Down(from);
        Runtime.Step(2);
        // Looks up the quarry's place at each of the 20 steps, so the drag ends on it even if it
        // shifts on screen.
        for (var i = 1; i <= 20; i++)
        {
            Engine.Fingers.Move(Vector2.Lerp(from, PlaceOf(Find("quarry")), i / 20f));
            Runtime.Step();
        }
        Wait(0.3);
        Picture("map/dragged");
        Engine.Fingers.Up();
        var before = troop.Position;
        Wait(1);
        Picture("map/sent");
        Assert.True(Vector3.Distance(before, troop.Position) > 5);

        var place = Camera.ViewPointOnField;
        Drag(new Vector2(700, 200), new Vector2(-200, 60));
        Wait(1);
        // Dragging the map left moves the view point towards greater X.
        Assert.True(Camera.ViewPointOnField.X > place.X + 10);
        Wheel(Middle, 3);
        Wait(0.5);
        Assert.True(Camera.DistanceFromViewPoint < 450);
    }
}
