/*
 * Lays out the main screen at several window sizes and languages and checks that it still fits.
 * Each case starts its own runtime with a host of fixed size, previews the default scene without a
 * running game, and switches on by hand what the game would show. It then compares the panels'
 * areas on the screen and counts the lines of the button texts.
 */
using System.Numerics;
using DataCenter;
using Engine;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests that the main screen fits windows of all shapes, in each language.</summary>
public sealed class ScreenSizeTests : IDisposable
{
    /// <summary>
    /// Paths below the HUD, separated by spaces. Each must exist and have a rect, and is compared
    /// with all others.
    /// </summary>
    private const string Panels =
        "TopLeft/profile TopRightResource/resources/first TopRightResource/resources/fifth TopRight/ages BottomLeft/corner/construction BottomLeft/corner/coordinate BottomRight/menu/near/window/bar/buttons/deploy BottomRight/menu/near/window/bar/buttons/alliance BottomRight/menu/near/fold BottomRight/menu/near/adventure";

    private readonly string _data = Directory.CreateTempSubdirectory("sizes").FullName;

    /// <summary>
    /// xUnit calls this after each case, when the runtime using the folder has already been
    /// disposed.
    /// </summary>
    public void Dispose() => Directory.Delete(_data, recursive: true);

    private sealed class SizedHost(Vector2 size) : Host
    {
        public override void Poll(Runtime runtime) => SetSize(runtime, size);
    }

    [Theory]
    [InlineData(1024, 768, "ko"), InlineData(1280, 720, "en"), InlineData(1280, 720, "ko"), InlineData(2520, 1080, "en")]
    public void Panels_keep_apart_and_their_texts_fit(int width, int height, string language)
    {
        using var runtime = Runtime.Start(
            new RuntimeOptions
            {
                HeldClock = true,
                ContentFolder = Game.ContentFolder,
                DataFolder = _data,
                Host = new SizedHost(new Vector2(width, height)),
            }
        );
        // Set before the scene is shown, so that its texts come in this language. It is static and
        // would reach other tests, hence the reset in finally.
        DataContext.Language = language;
        try
        {
            Preview.Show("DefaultScene");
            runtime.Run(1, 1 / 60.0);
            var hud = UIManager.Instance.RootCanvas.Owner.FindBelow<UIHUD>()!.Owner;
            // In the game, the scene's row switches these on. There is none here.
            hud.ChildAt("TopRightResource/resources")!.Active = true;
            hud.ChildAt("TopRightResource/resources")!.Children.ForEach(chip => chip.Active = true);
            // This button is shown only in the city.
            hud.ChildAt("BottomLeft/corner/construction")!.Active = true;
            // Gives the layout time to take in what was just switched on before the areas are
            // read.
            runtime.Step(2);
            var panels = Panels.Split(' ').Select(path => (Path: path, Area: hud.ChildAt(path)!.Rect!.OnScreen)).ToArray();
            var screen = new Area(0, 0, width, height);
            foreach (var (path, area) in panels)
            {
                Assert.True(screen.Contains(area.Min) && screen.Contains(area.Max), $"{path} leaves the screen: {area}");
                Assert.All(
                    panels,
                    other => Assert.True(other.Path == path || !other.Area.Overlaps(area), $"{path} lies over {other.Path}")
                );
            }
            // A text too long for its button would wrap, so a second shown line means that it
            // doesn't fit.
            foreach (var button in hud.FindAllBelow<UIORVEKButton>())
                if (button.Owner.ActiveInTree && button.Owner.Child("text")?.Find<Label>() is { } label)
                    Assert.Single(label.ShownLines);
        }
        finally
        {
            DataContext.Language = null;
        }
    }
}
