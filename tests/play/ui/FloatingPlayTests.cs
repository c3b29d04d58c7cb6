/*
 * Drags the map at five camera heights and checks after each frame that the floating tags moved
 * along with their targets. Seen picks the tags on show, and FromTarget gives each one's offset
 * from its target on the screen, which has to stay nearly the same over a frame.
 */
using System.Numerics;
using Engine;
using NetworkMessage;
using Verdanth;
using Xunit;

namespace Tests.Play;

/// <summary>Tags and balloons over the city and the map, near and far.</summary>
public sealed class FloatingPlayTests : CityTestBase
{
    private static CameraManager Camera => CameraManager.Instance;

    [Fact]
    public void They_follow_a_dragged_map_in_the_same_frame()
    {
        Enter();
        Tap(PlaceOf(Of(EBuildingType.InfantryTraining)));
        foreach (var height in (float[])[90, 200, 600, 1500, 2700])
        {
            Camera.DistanceFromViewPoint = height;
            Wait(1);
            Picture($"floating/{height:00000}");
            // Level: names and buttons keep clear of the bars above and below.
            var (finger, place) = (new Vector2(330, 250), Camera.ViewPointOnField);
            // Without a tag in sight the checks below would pass with nothing compared.
            Assert.NotEmpty(Seen());
            Fingers.Down(finger);
            // The finger moves in frames 1 to 19, about 139 in all, and lifts in frame 20, which
            // leaves 30 frames of gliding.
            for (var i = 1; i < 50; i++)
            {
                if (i < 20)
                    Fingers.Move(finger += new Vector2(7.3f, 0));
                // It glides on.
                if (i == 20)
                    Fingers.Up();
                var before = Seen().ToDictionary(tag => tag, FromTarget);
                Runtime.Step();
                // Tags that appear in this very frame have no earlier offset and are passed over.
                foreach (var tag in Seen())
                    if (before.TryGetValue(tag, out var old))
                        Assert.True(Vector2.Distance(old, FromTarget(tag)) < 1.5f, $"{tag.FloatingId} swims at {height}");
            }
            Assert.NotEqual(place, Camera.ViewPointOnField);
        }
    }

    private static UIFloatingBase[] Seen() =>
        Array.FindAll(
            [.. Enum.GetValues<EFloatingId>().SelectMany(UIFloatingManager.Instance.GetFloatings)],
            tag => tag.Owner.ActiveInTree
        );

    private static Vector2 FromTarget(UIFloatingBase tag) =>
        new Vector2(tag.Owner.Position.X, tag.Owner.Position.Y) - Lens.Main!.ToScreen(tag.Target!.GetTargetTransform()!.Position);
}
