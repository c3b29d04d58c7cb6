/*
 * Starts the engine on a content folder made for the test, with one whole atlas and one that lacks
 * its pixels, and shows a picture from each. The log is listened to from before the first picture
 * is made until the test ends, so that no message is missed. Folder runs before the test's body,
 * while the runtime starts.
 */
using System.Numerics;
using Engine;
using Verdanth;
using Xunit;

namespace Tests.Play;

/// <summary>The game goes on without a page of pictures that cannot be read.</summary>
public class BrokenPageTests() : PlayTest(start: static options => Runtime.Start(options with { ContentFolder = Folder() }))
{
    private const int Size = 1024;

    [Fact]
    public void A_page_that_failed_to_arrive_is_told_of_once_and_then_rests()
    {
        var errors = new List<string>();
        using var listening = Log.Written.Listen(line =>
        {
            if (line.Level >= LogLevel.Error)
                errors.Add(line.Text);
        });
        var root = new SceneObject("Canvas");
        root.Add<Canvas>();
        var broken = Add(root, "broken/one");
        Add(root, "whole/one");
        Wait(0.1);
        // The broken picture leaves the scene while the whole one stays, and the 10 seconds after
        // it give a repeated error time to show.
        broken.Owner.Active = false;
        Wait(10);
        // Single fails on no error as well as on a second one.
        Assert.StartsWith("A page of an atlas stays empty", Assert.Single(errors));
    }

    private static Picture Add(SceneObject root, string sprite)
    {
        var picture = new SceneObject("Picture", root).Add<Picture>();
        picture.Sprite = Assets.Get<Sprite>(sprite).Value;
        picture.Rect.Extra = new Vector2(400);
        return picture;
    }

    // The game's shaders, a whole atlas, and one without its pixels.
    private static string Folder()
    {
        var folder = Directory.CreateTempSubdirectory("pages").FullName;
        // The shaders are linked from the game's own content, as nothing could be drawn without
        // them.
        Directory.CreateSymbolicLink(Path.Combine(folder, "shaders"), Path.Combine(Game.ContentFolder, "shaders"));
        Directory.CreateDirectory(Path.Combine(folder, "atlas"));
        var sprite = new AtlasSprite("one", 0, 0, 0, Size, Size, 1, new Vector2(Size), default, default, default);
        var stored = new MemoryStream();
        new AtlasFile { Filter = TextureFilter.Mipmapped, Sprites = [sprite] }.Write(stored, [(Size, Size, new byte[Size * Size * 4])]);
        // Writing leaves the stream at its end, so it goes back to the start to be read.
        stored.Position = 0;
        // The page's length is taken from the file as read back, not reckoned from Size.
        var pixels = AtlasFile.Read(stored).Pages[0].Length;
        var all = stored.ToArray();
        File.WriteAllBytes(Path.Combine(folder, "atlas/whole.atlas"), all);
        // Only the tail is cut off, by the length of the one page, so the description of the atlas
        // stays in front.
        File.WriteAllBytes(Path.Combine(folder, "atlas/broken.atlas"), all[..^pixels]);
        return folder;
    }
}
