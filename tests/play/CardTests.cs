using System.Runtime.InteropServices;
using Engine;
using SkiaSharp;
using Verdanth;
using Xunit;

namespace Tests.Play;

/// <summary>
/// Where there is a graphics card the game draws in another way than for a renderer in software, which takes that way too once it goes by
/// another name. Both must show the same.
/// </summary>
public sealed partial class CardTests
{
    // Parts of the picture that are compared by their mean colours, and how far these may lie apart: people and clouds have moved.
    private const int Columns = 32;
    private const int Rows = 18;
    private const int MostApart = 30;
    private const int MostDifferent = Columns * Rows / 50;

    [Fact]
    public void A_graphics_card_shows_what_a_renderer_in_software_shows()
    {
        var expected = Walk("software");
        _ = SetVariable("force_gl_renderer", "Test Card", 1);
        try
        {
            foreach (var (sight, shown) in Walk("card"))
            {
                var different = shown.Zip(expected[sight]).Count(static pair => Distance(pair.First, pair.Second) > MostApart);
                Assert.True(different <= MostDifferent, $"{different} of {shown.Length} parts of '{sight}' differ");
            }
        }
        finally
        {
            _ = RemoveVariable("force_gl_renderer");
        }
    }

    private static Dictionary<string, SKColor[]> Walk(string way)
    {
        using var game = new Player();
        return game.Walk(way);
    }

    private static int Distance(SKColor one, SKColor other) =>
        Math.Abs(one.Red - other.Red) + Math.Abs(one.Green - other.Green) + Math.Abs(one.Blue - other.Blue);

    // The runtime keeps variables of its own, which drivers don't see.
    [LibraryImport("libc", EntryPoint = "setenv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int SetVariable(string name, string value, int replaces);

    [LibraryImport("libc", EntryPoint = "unsetenv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int RemoveVariable(string name);

    private sealed class Player : MapPictures
    {
        public Dictionary<string, SKColor[]> Walk(string way)
        {
            Assert.Equal(way == "card", Runtime.Host.Graphics.Contains("Test Card"));
            Until(IsInGame, 60);
            SetHour(Midnight);
            Wait(3);
            var sights = new Dictionary<string, SKColor[]> { ["city by night"] = Look("city-night") };
            SetHour(Noon);
            Wait(3);
            sights["city"] = Look("city");
            UIManager.Instance.OpenPopupAsync<UIPopupBase>("UIGameSettingPopup", static _ => { });
            Wait(1);
            sights["window"] = Look("window");
            UIManager.Instance.ClosePopupAll();
            foreach (var distance in (float[])[400, 1500, 3000, 20_000])
            {
                CameraManager.Instance.DistanceFromViewPoint = distance;
                // Tests draw one frame a second, and only that asks for the pages that it lacks.
                Wait(3);
                sights[$"{distance}"] = Look($"{distance}");
            }
            CameraManager.Instance.DistanceFromViewPoint = 1150;
            SetHour(Midnight);
            Wait(3);
            sights["map by night"] = Look("map-night");
            return sights;

            SKColor[] Look(string sight)
            {
                using var picture = SKBitmap.Decode(Picture($"{way}-{sight}"));
                using var small = picture.Resize(
                    new SKSizeI(Columns, Rows),
                    new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear)
                );
                return small.Pixels;
            }
        }
    }
}
