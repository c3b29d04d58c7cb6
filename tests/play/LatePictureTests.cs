/*
 * Shows a flip book one picture that is loaded and then another that may not be, and checks what
 * stands on the screen before and after the second arrives. The steps run as a task inside the
 * engine's loop, and the assertions follow once the task has quit it.
 */
using System.Numerics;
using Engine;
using Xunit;

namespace Tests.Play;

/// <summary>While a figure's next picture is on its way it keeps the last one.</summary>
public class LatePictureTests()
    : PlayTest(start: static options => Runtime.Start(options with { Host = new WindowHost("Test"), HeldClock = false }))
{
    [Fact]
    public void Who_has_stopped_in_a_pose_still_takes_it_when_its_picture_is_there()
    {
        var root = new SceneObject("Canvas");
        root.Add<Canvas>();
        var shown = new SceneObject("Picture", root);
        var picture = shown.Add<Picture>();
        picture.Rect.Extra = new Vector2(400);
        var book = shown.Add<FlipBook>();
        book.Interval = 60;
        var (last, next) = (Assets.GetBare("icons").Value!.Sprite("food")!, Assets.GetBare("troops").Value!.Sprite("ogre-fall-2-0")!);
        var wasLate = false;
        root.Run(async token =>
        {
            book.Show([last]);
            await Engine.Wait.Until(() => last.IsThere, token);
            // Paused before the new picture is given, so the book must take it without running.
            book.IsPaused = true;
            book.Show([next]);
            // Read at once, before another frame can bring the picture.
            wasLate = picture.Sprite == last;
            // Waits at most 100 times 0.1, or 10 real seconds, then leaves the verdict to the last
            // assertion.
            for (var left = 100; left > 0 && !next.IsThere; left--)
                await Engine.Wait.RealSeconds(0.1, token);
            await Engine.Wait.Seconds(0.3f, token);
            Runtime.Quit();
        });
        Runtime.RunUntilQuit();
        Assert.True(wasLate);
        Assert.Same(next, picture.Sprite);
    }
}
