/*
 * Checks that the picture kept by `Screen.KeepsPicture` fades out over the new one. A panel is red
 * in the upper half while the picture is kept, then turns blue and moves to the lower half. One
 * point in each half is read, first during the fade and then after it.
 */
using Engine;
using SkiaSharp;
using Xunit;

namespace Tests.Play;

/// <summary>What was seen before a change of screen.</summary>
public class StillPictureTests()
    : PlayTest(start: static options =>
        Runtime.Start(
            new RuntimeOptions
            {
                Host = new WindowHost("Test"),
                HeldClock = true,
                ContentFolder = options.ContentFolder,
                DataFolder = options.DataFolder,
            }
        )
    )
{
    // The fade must end after many short frames (40 of 1/60 s, about 0.67 s) as well as after
    // three long ones (1.5 s).
    [Theory]
    [InlineData(40, 1 / 60d)]
    [InlineData(3, 0.5)]
    public void The_kept_picture_fades_away_before_the_next(int frames, double secondsOfEach)
    {
        // Offsets count upwards from the middle: 200 puts the panel's centre at row 360 - 200 =
        // 160, and -200 puts it at row 560, the two rows that `Look` reads.
        var panel = new SceneObject("Panel", new SceneObject("Canvas").Add<Canvas>().Owner).Add<Picture>();
        (panel.Solid, panel.Color, panel.Rect.Offset, panel.Rect.Extra) = (true, new Color(1, 0, 0), new(0, 200), new(1280, 200));
        Runtime.Step(2);
        Screen.KeepsPicture = true;
        Runtime.Step();
        (panel.Color, panel.Rect.Offset) = (new Color(0, 0, 1), new(0, -200));
        Runtime.Step(2);
        Screen.KeepsPicture = false;
        Runtime.Step();
        var (up, down) = Look("fading");
        Assert.True(up is { Red: > 20, Blue: 0 }, $"Above there is {up}");
        Assert.True(down is { Red: 0, Blue: > 0 and < 255 }, $"Below there is {down}");
        Runtime.Run(frames * secondsOfEach, secondsOfEach);
        Assert.Equal((SKColors.Black, SKColors.Blue), Look("faded"));
    }

    private (SKColor Up, SKColor Down) Look(string name)
    {
        using var picture = SKBitmap.Decode(Picture(name));
        return (picture.GetPixel(640, 160), picture.GetPixel(640, 560));
    }
}
