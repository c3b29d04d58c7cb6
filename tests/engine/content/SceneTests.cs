/*
 * Loads scenes from two small files and steps the runtime by hand, so that the states between
 * request and activation can be checked. A load goes from pending to ready and then to completed,
 * where its Task holds the scene, or null if it was unloaded, cancelled or missing. The
 * constructor writes the files before it first reads Runtime.
 */
using Engine;
using Xunit;

namespace Tests.Engine.Content;

public class SceneTests : ContentTest
{
    public SceneTests()
    {
        Write("scenes/City.xml", """<Scene Ambient="#ffffff"><Gauge id="a" /><Tally id="b" _first="a"><Gauge /></Tally></Scene>""");
        Write("scenes/Stage.xml", "<Scene><Gauge id=\"stage\" /></Scene>");
        _ = Runtime;
    }

    [Fact]
    public void A_scene_appears_in_one_go_and_replaces_the_others()
    {
        var old = new SceneObject("old");
        var kept = new SceneObject("kept");
        kept.MakePersistent();
        // With activate false the load stops at IsReady: its Task stays open and the old scene's
        // objects live on until Activate and one more step.
        var load = Runtime.Scenes.LoadScene("City", activate: false);
        Runtime.Step(5);
        Assert.True(load.IsReady);
        Assert.False(load.Task.IsCompleted);
        Assert.True(old.IsAlive());
        Assert.False(load.Task.IsCompleted);

        load.Activate();
        Runtime.Step();
        var scene = load.Task.Result!;
        Assert.Same(scene, Runtime.Scenes.Active);
        Assert.Equal([scene], Runtime.Scenes.All);
        Assert.Equal("#ffffff", scene.Notes["Ambient"]);
        // Ids reach across the roots of a scene: the Tally is the second root, yet its _first
        // finds the Gauge "a" that is the first.
        Assert.Equal("a", scene.Roots[1].Find<Tally>()!.First!.Name);
        Assert.False(old.IsAlive());
        Assert.True(kept.IsAlive());
    }

    [Fact]
    public void Additive_scenes_are_unloaded_by_name_even_while_they_load()
    {
        var city = Runtime.Scenes.LoadScene("City");
        Runtime.Step(3);
        var stage = Runtime.Scenes.LoadScene("Stage", additive: true);
        var other = Runtime.Scenes.LoadScene("Stage", additive: true, activate: false);
        Runtime.Step(3);
        Assert.Equal("City", Runtime.Scenes.Active.Name);
        Assert.Equal([true, true, false], Runtime.Scenes.All.Select(scene => scene.IsLoaded));
        // Two scenes answer to "Stage" here. The one still waiting for activation goes and the
        // loaded one stays, so activating the former afterwards yields null and two scenes remain.
        Assert.True(Runtime.Scenes.Unload("Stage"));
        other.Activate();
        Runtime.Step();
        Assert.Null(other.Task.Result);
        Assert.True(stage.Task.Result!.IsLoaded);
        Assert.Equal(2, Runtime.Scenes.All.Count);
        Assert.NotNull(city.Task.Result);
    }

    [Fact]
    public void Whoever_awaits_an_asset_can_be_cancelled_at_once()
    {
        var scene = Runtime.Scenes.LoadScene("City", additive: true);
        var awaited = Assets.Load<SceneFile>("Stage").Task;
        var told = false;
        Assets.Load<SceneFile>("Stage", _ => told = true);
        // Cancelling reaches the scene load, which ends with null, and the awaited Task, which is
        // cancelled. The callback form is still told.
        Assets.CancelAwaited();
        Runtime.Step(5);
        Assert.Null(scene.Task.Result);
        Assert.True(awaited.IsCanceled);
        Assert.True(told);
        Assert.Equal("Start", Runtime.Scenes.Active.Name);
    }

    [Fact]
    public void A_missing_scene_ends_with_nothing()
    {
        var load = Runtime.Scenes.LoadScene("Nowhere");
        // Even a missing file is not reported within the call itself; the null arrives with a
        // later step, and the active scene is left as it was.
        Assert.False(load.Task.IsCompleted);
        Runtime.Step(2);
        Assert.Null(load.Task.Result);
        Assert.Equal("Start", Runtime.Scenes.Active.Name);
    }
}

public class Tally : Component
{
    /// <summary>
    /// No C# here assigns it: the City file fills it by its field name, underscore included.
    /// </summary>
    private Gauge? _first;
    public Gauge? First => _first;
}
