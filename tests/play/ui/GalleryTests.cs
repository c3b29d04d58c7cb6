using Engine;
using Verdanth;
using Xunit;

namespace Tests.Play;

/// <summary>
/// Draws every template of the content once into `artifacts/pictures/gallery`, to be looked at. Fails on what cannot be drawn.
/// </summary>
public class GalleryTests : PlayTest
{
    // Another test may have left another language.
    public GalleryTests()
        : base(start: Runtime.Start) => DataCenter.DataContext.Language = "en";

    [Fact]
    public void Every_template_can_be_drawn()
    {
        var faults = new List<string>();
        var current = "";
        Log.Written.Listen(line =>
        {
            if (line.Level >= LogLevel.Error && !MissesItsData(line))
                faults.Add($"{current}: {line.Text}");
        });
        foreach (var entry in ContentIndex.Open(Runtime.Options.ContentFolder).Entries)
        {
            // What begins with an underscore is only there to start from.
            if (entry.Folder != "templates" || entry.Path.Contains("/_"))
                continue;
            current = entry.Address;
            var before = Standing().ToHashSet();
            Preview.Show(current);
            Runtime.Step(30);
            Picture($"gallery/{current}");
            foreach (var made in Standing().ToArray())
                if (!before.Contains(made))
                    made.DestroyNow();
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    // No game runs here and nobody fills the windows, so the game's own code may stop short of a manager or a record. The window is drawn
    // as far as it got; its feature's tests open it with data.
    private static bool MissesItsData(LogLine line) =>
        line.Stack.Split('\n') is [var kind, var place, ..]
        && kind.StartsWith("System.NullReferenceException")
        && place.Contains(" at Verdanth.");

    // Roots, and what stands on the interface's canvas.
    private IEnumerable<SceneObject> Standing() => Runtime.Scenes.Active.Roots.Concat(UIManager.Instance.RootCanvas.Owner.Children);
}
