/*
 * Checks how assets are found, loaded, shared, freed and refreshed, using a content folder that
 * each test fills itself. Most tests write their files first and then read Runtime, which starts
 * the engine over that folder. Load answers through a callback in a later Runtime.Step, while Get
 * delivers within the call. Each handle holds its asset until it is disposed, and several tests
 * compare object identity to see whether an asset was kept or loaded anew.
 */
using System.Numerics;
using Engine;
using Xunit;

namespace Tests.Engine.Content;

public class AssetTests : ContentTest
{
    /// <summary>
    /// Writes an atlas of one 64 by 8 page with the sprites side by side, 10 pixels apart and 8
    /// wide, so at most six fit.
    /// </summary>
    private void Atlas(string name, params string[] sprites)
    {
        var file = new AtlasFile
        {
            Sprites =
            [
                .. sprites.Select(
                    (sprite, i) =>
                        new AtlasSprite(sprite, 0, i * 10, 0, 8, 6, 2, new Vector2(10, 5), new Vector2(1, 1), new Vector2(5, 5), default)
                ),
            ],
        };
        var stored = new MemoryStream();
        file.Write(stored, [(64, 8, new byte[64 * 8 * 4])]);
        Write($"atlas/{name}.atlas", "");
        // Write creates the folder and returns the full path; the binary atlas then takes the
        // place of the empty text.
        File.WriteAllBytes(Write($"atlas/{name}.atlas", ""), stored.ToArray());
    }

    [Fact]
    public void A_page_of_drawings_is_read_without_the_pages_after_it()
    {
        // Random bytes hardly compress, so the second page stays about 1 MiB long in the stream.
        // Reading it by mistake would carry the position beyond the half allowed below.
        var next = new byte[1 << 20];
        new Random(1).NextBytes(next);
        var stored = new MemoryStream();
        new AtlasFile { IsDrawn = true }.Write(stored, [(8, 8, AtlasDrawing.Store([])), (8, 8, next)]);
        stored.Position = 0;
        AtlasFile.Read(stored).ReadPixels(stored, 0, new byte[8 * 8 * 4]);
        Assert.InRange(stored.Position, 1, next.Length / 2);
    }

    [Fact]
    public void A_load_never_ends_inside_the_asking_call_and_the_last_release_frees()
    {
        Atlas("icons", "food", "wood");
        _ = Runtime;
        var told = new List<string>();
        var first = Assets.Load<Sprite>("icons/food", sprite => told.Add("1 " + sprite!.Name));
        Runtime.Step(2);
        Assert.Equal(["1 food"], told);
        // The longer path names the same sprite. Although that is already loaded, the callback and
        // the value still wait for the next step, so a caller can rely on one order of events.
        var second = Assets.Load<Sprite>("sprites/icons/food", sprite => told.Add("2 " + sprite!.Name));
        Assert.False(second.IsOver);
        Assert.Null(second.Value);
        Runtime.Step();
        Assert.Equal(["1 food", "2 food"], told);
        Assert.Same(first.Value, second.Value);
        // The 8 by 6 pixels measure 4 by 3 units at a scale of 2.
        Assert.Equal(new Area(1, 1, 4, 3), first.Value!.Drawn);

        var atlas = Assets.Get<Atlas>("icons").Value!;
        first.Dispose();
        // A handle gives up its hold only once; a second release must not take away the hold of
        // the other handle.
        first.Dispose();
        Runtime.Step();
        Assert.Same(atlas.Sprite("food"), second.Value);
        Assert.Null(atlas.Sprite("gold"));
    }

    [Fact]
    public void A_slot_frees_what_it_held_before()
    {
        Atlas("icons", "food", "wood");
        Atlas("signs", "gate");
        _ = Runtime;
        using var shown = new Lifetime();
        var slot = new AssetSlot<Sprite>();
        var food = slot.Get("icons/food", shown)!;
        Assert.Same(food, slot.Get("icons/food", shown));
        var gate = slot.Get("signs/gate", shown)!;
        Runtime.Step();
        // The slot has served two assets but takes up one entry in the lifetime, so changing
        // pictures often does not make it grow.
        Assert.Equal(1, shown.Count);
        // Being a new object shows that the old sprite was really freed when the slot moved on.
        Assert.NotSame(food, Assets.Get<Sprite>("icons/food").Value);

        shown.Clear();
        Runtime.Step();
        // Clearing the lifetime emptied the slot, so the same path has to be loaded again.
        Assert.NotSame(gate, slot.Get("signs/gate", shown));
        Assert.Equal("gate", slot.Get("signs/gate", shown)!.Name);
    }

    [Fact]
    public void A_failure_is_logged_once_and_the_next_request_tries_anew()
    {
        _ = Runtime;
        var told = new List<bool>();
        var early = Assets.Load<Template>("Late", template => told.Add(template is not null));
        Runtime.Step(2);
        Assert.Equal([false], told);
        // The range cuts off the leading "Error: ", which is 7 characters long.
        Assert.Equal("Error: Template 'Late' was not loaded: There is no Template 'Late'"[7..], Errors());

        Template("Late", "<Object />");
        Assets.Refresh("templates/Late.xml");
        using var late = Assets.Load<Template>("Late", template => told.Add(template is not null));
        Runtime.Step(2);
        Assert.Equal([false, true], told);
        // The failed handle stays empty even after the file has appeared. Disposing it must not
        // free what the later handle holds.
        Assert.Null(early.Value);
        early.Dispose();
        Runtime.Step();
        Assert.NotNull(late.Value);
    }

    [Fact]
    public void A_request_at_once_finishes_the_running_load_and_a_disposed_one_is_not_told()
    {
        Template("A", """<Object><Gauge id="a" /></Object>""");
        _ = Runtime;
        var told = 0;
        var waiting = Assets.Load<Template>("A", _ => told++);
        var given = Assets.Load<Template>("A", _ => told += 10);
        given.Dispose();
        Assert.Equal("A", Assets.Get<Template>("templates/A").Value!.Name);
        // Get has completed the load, but the waiting callback is still due only in the next step.
        Assert.Equal(0, told);
        Assert.True(given.Task.IsCanceled);
        Runtime.Step();
        // Exactly 1 shows that the disposed request, which would have added 10, was never told.
        Assert.Equal(1, told);
        Assert.NotNull(waiting.Value);
    }

    [Fact]
    public void A_template_keeps_the_sprites_that_it_names()
    {
        Atlas("icons", "food");
        // The template names itself twice, so loading what it refers to must not run in a circle.
        Template("Icon", """<Badge Picture="icons/food" Others="icons/food" Next="Icon" Later="Icon" />""");
        _ = Runtime;
        var badge = Make("Icon").Find<Badge>()!;
        Assert.Equal("food", badge.Picture!.Name);
        Assert.Equal("Icon", badge.Next!.Name);
        Assert.Equal("Icon", badge.Later.Get().Value!.Name);
        Atlas("icons", "wood", "food");
        Assets.Refresh("atlas/icons.atlas");
        // In the new atlas food is the second sprite and starts at pixel 10. The badge sees this
        // through the sprite it already has, as a refresh changes that object in place.
        Assert.Equal(10, badge.Picture.Pixels.X);
    }

    [Fact]
    public void Settings_are_filled_from_their_file_and_again_when_it_changes()
    {
        Write(
            "settings/ZoomSettings.xml",
            """<ZoomSettings labels="early" Most="12"><Value of="_names"><Item key="2" is="far" /><Item key="1" is="near" /></Value></ZoomSettings>"""
        );
        Write("settings/Empty.xml", "<EmptySettings />");
        _ = Runtime;
        using var early = Assets.LoadLabel<Settings>("early");
        using var all = Assets.LoadLabel<Settings>("settings");
        Runtime.Step(3);
        Assert.True(all.Task.IsCompleted);
        Assert.Equal(2, all.All.Count);
        var zoom = (ZoomSettings)early.All.Single().Value!;
        Assert.Equal((12, 0.5f), (zoom.Most, zoom.Speed));
        // Items keep the order of the file and are not sorted by key.
        Assert.Equal(["far", "near"], zoom.Names.Values);

        Write("settings/ZoomSettings.xml", """<ZoomSettings Speed="2" />""");
        Assets.Refresh("settings/ZoomSettings.xml");
        // The same object is filled again. What the new file leaves out goes back to its default,
        // so Most is 5 and the names are gone.
        Assert.Equal((5, 2f, 0, 1), (zoom.Most, zoom.Speed, zoom.Names.Count, zoom.Refills));
        Write("settings/ZoomSettings.xml", """<ZoomSettings Sped="3" />""");
        Assets.Refresh("settings/ZoomSettings.xml");
        // A file with a mistake changes nothing; the earlier values stay and the error names the
        // line and column.
        Assert.Equal(2, zoom.Speed);
        Assert.Contains("settings/ZoomSettings.xml:1:15: ZoomSettings has no 'Sped'", Errors());
    }

    [Fact]
    public void What_a_watching_cook_has_written_serves_the_next_making()
    {
        Template("_Frame", """<Gauge Amount="1" />""");
        Template("Window", """<Gauge from="_Frame" />""");
        // A line that is there before the engine starts is old news and must cause no reload and
        // no error.
        Write("changed.txt", "something/old\n");
        var first = Make("Window").Find<Gauge>()!;
        ObjectPool.Keep(first.Owner);
        Template("_Frame", """<Gauge Amount="2" />""");
        // The last line has no line break yet, as if the writer were halfway through, so it must
        // not be taken for a path.
        File.AppendAllText(Path.Combine(Runtime.Options.ContentFolder, "changed.txt"), "templates/_Frame.xml\ntempl");
        Runtime.Run(1);
        // Window is built from _Frame, so its kept object is out of date too and has to leave the
        // pool. Objects already in use keep their old values.
        Assert.False(ObjectPool.Has("Window"));
        Assert.Equal(2, Make("Window").Find<Gauge>()!.Amount);
        Assert.Equal(1, first.Amount);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void Built_in_content_is_there_at_once_and_may_be_missing()
    {
        Write("builtin/Notice.xml", "<Gauge />");
        _ = Runtime;
        // Made without a step in between. A missing name gives null and, unlike an ordinary load,
        // logs no error.
        Assert.Equal("Notice", Assets.BuiltIn<Template>("Notice")!.Make().Name);
        Assert.Null(Assets.BuiltIn<Template>("Nothing"));
        Assert.Equal("", Errors());
    }
}
