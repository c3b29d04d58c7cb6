/*
 * Checks how the renderer takes a `draw.frag` from the content folder, both when it changes during
 * the run and when it is broken from the start. Each test draws one white panel and judges by the
 * pixel in the middle of the 1280x720 window, while a log listener gathers the errors. Folders and
 * listeners that the start needs must exist before the base constructor runs, as that is what
 * starts the runtime.
 */
using Engine;
using SkiaSharp;
using Xunit;

namespace Tests.Play;

/// <summary>Shaders are content: they may be edited, and broken, while the game runs.</summary>
public class ShaderTests() : PlayTest(start: options => Runtime.Start(options with { ContentFolder = Content }))
{
    // Static, because the lambda given to the base constructor cannot reach fields of the
    // instance.
    private static readonly string Content = Directory.CreateTempSubdirectory("shaders").FullName;

    // Field initialisers run before the base constructor, so the `shaders` folder is there when
    // the runtime starts, though still without `draw.frag`.
    private readonly string _file = Path.Combine(Directory.CreateDirectory(Path.Combine(Content, "shaders")).FullName, "draw.frag");

    // With two dollar signs only double braces are filled in, so the shader's own braces stay as
    // they are.
    private static string Drawing(string result) =>
        $$"""
            #version 330
            out vec4 drawn;
            void main() { drawn = {{result}}; }
            """;

    [Fact]
    public void A_changed_shader_shows_and_a_broken_one_leaves_the_last_that_worked()
    {
        var faults = new List<string>();
        Log.Written.Listen(line =>
        {
            if (line.Level >= LogLevel.Error)
                faults.Add(line.Text);
        });
        var canvas = new SceneObject("Canvas");
        canvas.Add<Canvas>();
        canvas.Add<Picture>().Solid = true;
        Assert.Equal(SKColors.White, Shown("before"));

        Change("vec4(1, 0, 0, 1)");
        Assert.Equal(SKColors.Red, Shown("changed"));
        Assert.Empty(faults);

        Change("nonsense");
        Assert.Equal(SKColors.Red, Shown("broken"));
        // Ten more steps show that a broken shader is reported once and not again with each frame.
        Runtime.Step(10);
        Assert.Contains(_file, Assert.Single(faults));

        Change("vec4(0, 0, 1, 1)");
        Assert.Equal(SKColors.Blue, Shown("mended"));

        void Change(string result)
        {
            File.WriteAllText(_file, Drawing(result));
            Assets.Refresh("shaders/draw.frag");
        }

        SKColor Shown(string name)
        {
            using var picture = SKBitmap.Decode(Picture($"shader-{name}"));
            return picture.GetPixel(640, 360);
        }
    }

    public override void Dispose()
    {
        // The runtime closes first, and only then does its content folder go.
        base.Dispose();
        Directory.Delete(Content, recursive: true);
    }
}

/// <summary>A shader that was broken before the game began.</summary>
public class BrokenShaderTests() : PlayTest(start: StartBroken)
{
    private static readonly List<string> Faults = [];

    /// <summary>
    /// Listens before the start, so that faults told during it are counted too.
    /// </summary>
    private static Runtime StartBroken(RuntimeOptions options)
    {
        var folder = Directory.CreateDirectory(Path.Combine(options.DataFolder, "shaders")).FullName;
        File.WriteAllText(Path.Combine(folder, "draw.frag"), "#version 330\nvoid main() { nonsense; }");
        Log.Written.Listen(line =>
        {
            if (line.Level >= LogLevel.Error)
                Faults.Add(line.Text);
        });
        // Content lies in the data folder here, so the base class deletes both together.
        return Runtime.Start(options with { ContentFolder = options.DataFolder });
    }

    [Fact]
    public void The_game_is_drawn_all_the_same()
    {
        var canvas = new SceneObject("Canvas");
        canvas.Add<Canvas>();
        canvas.Add<Picture>().Solid = true;
        Runtime.Step(10);
        using var picture = SKBitmap.Decode(Picture("shader-built-in"));
        Assert.Equal(SKColors.White, picture.GetPixel(640, 360));
        Assert.Contains("draw.frag", Assert.Single(Faults));
    }
}
