using System.Numerics;
using Engine;
using Xunit;

namespace Tests.Play;

/// <summary>While clouds hide the next scene, most frames go by without a picture.</summary>
public class UnseenPictureTests()
    : PlayTest(start: static options => Runtime.Start(options with { Host = new WindowHost("Test"), HeldClock = false }))
{
    [Fact]
    public void Each_frame_that_nobody_sees_tells_of_the_pictures_that_it_lacks()
    {
        (Assets.IsHurried, Assets.IsUnseen) = (true, true);
        var root = new SceneObject("Canvas");
        root.Add<Canvas>();
        var picture = new SceneObject("Picture", root).Add<Picture>();
        var sprite = Assets.GetBare("icons").Value!.Sprite("food")!;
        (picture.Sprite, picture.Rect.Extra) = (sprite, new Vector2(400));
        var (frames, untold) = (0, 0);
        root.Run(async token =>
        {
            await Engine.Wait.Until(static () => Assets.ArePicturesMissing, token);
            for (; !sprite.IsThere; frames++)
            {
                untold += Assets.ArePicturesMissing ? 0 : 1;
                // Frames hurry as long as other threads have news.
                await Task.Run(static () => Thread.Sleep(3), token);
            }
            Runtime.Quit();
        });
        Runtime.RunUntilQuit();
        // On a busy machine the picture may be there before the first look.
        Assert.True(untold == 0, $"In {untold} of {frames} frames the scene looked whole");
    }
}
