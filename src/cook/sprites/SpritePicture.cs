/*
 * Paints sprites to a PNG file from the command line. `Run` reads the arguments and chooses `One`
 * for a file or `Sheet` for a folder, and both return a bitmap that `Run` encodes and disposes.
 * Both find the sprite folder through `Root`, since shared files such as the colours are looked up
 * from there.
 */
using Cook.Sprites.Iso;
using SkiaSharp;

namespace Cook.Sprites;

/// <summary>
/// Draws sprites without the game. `Cook picture FILE.svg OUT.png [scale] [name=value...]` draws one, and `Cook picture FOLDER OUT.png
/// [scale] [part of a name]` draws all sprites of an atlas side by side with their names.
/// </summary>
public static class SpritePicture
{
    // Lengths on the sheet with all sprites of an atlas, in pixels.
    private const int Gap = 10;
    /// <summary>
    /// This strip below each bitmap holds its name, so it counts towards the height of a row.
    /// </summary>
    private const int LabelHeight = 14;
    private const int SheetWidth = 1600;
    private static readonly SKColor Background = new(0x8c, 0xa8, 0x7a);

    /// <summary>
    /// Returns the exit code: 0 when the picture is written, 1 when the sprites have faults, which
    /// go to the error stream, and 2 when arguments are missing.
    /// </summary>
    public static int Run(string[] arguments)
    {
        if (arguments.Length < 2)
        {
            Console.Error.WriteLine("picture FILE.svg|FOLDER OUT.png [scale] [name=value ...|part of a name]");
            return 2;
        }
        try
        {
            var source = Path.GetFullPath(arguments[0]);
            var scale = arguments.Length > 2 ? float.Parse(arguments[2], System.Globalization.CultureInfo.InvariantCulture) : 2;
            // `Math.Min` keeps the range valid when the scale is left out: two arguments give
            // `[2..]`, which is empty.
            using var picture = Directory.Exists(source)
                ? Sheet(source, scale, arguments.ElementAtOrDefault(3) ?? "")
                : One(source, scale, arguments[Math.Min(3, arguments.Length)..]);
            using var file = File.Create(arguments[1]);
            picture.Encode(file, SKEncodedImageFormat.Png, 100);
            return 0;
        }
        catch (Exception problem) when (problem is SpriteFault or AggregateException)
        {
            // The parallel query in `Sheet` wraps its failures in an `AggregateException`, so
            // several sprites can report the same finding; `Distinct` prints equal ones once.
            // `FindingsOf` throws any other kind of failure again.
            foreach (var finding in SpriteFault.FindingsOf(problem).Distinct())
                Console.Error.WriteLine(finding);
            return 1;
        }
    }

    private static SKBitmap One(string file, float scale, string[] settings)
    {
        var root = Root(file);
        var sources = new SpriteSources(root);
        var variables = SpriteRecipe.Colours(sources, Path.Combine(root, "colours.xml"));
        // Settings come after the colours and so replace them. Only the first `=` separates:
        // `a=b=c` sets `a` to `b=c`.
        foreach (var setting in settings)
            variables.Set(setting.Split('=')[0], setting[(setting.IndexOf('=') + 1)..]);
        return file.EndsWith(".iso.xml", StringComparison.Ordinal)
            ? IsoReader.Read(sources, "", file, variables).Paint(scale)
            : SpritePainter.Paint(SvgComposer.Compose(sources, file, variables), scale);
    }

    private static SKBitmap Sheet(string folder, float scale, string filter)
    {
        var atlas = new AtlasCook(Root(folder), folder);
        // The list is completed before the layout starts, because places depend on the painted
        // sizes. `AsOrdered` keeps the order of the orders despite the parallel work, and an empty
        // filter matches every name.
        var sprites = atlas
            .Orders()
            .Where(order => order.Name.Contains(filter))
            .AsParallel()
            .AsOrdered()
            .Select(order =>
                (order.Name, Bitmap: order.IsIsometric ? atlas.Draw(order).Paint(scale) : SpritePainter.Paint(atlas.Compose(order), scale))
            )
            .ToList();

        using var font = new SKFont(SKTypeface.Default, 11);
        var places = new List<SKPointI>();
        int x = Gap,
            y = Gap,
            row = 0;
        foreach (var (name, bitmap) in sprites)
        {
            var width = Math.Max(bitmap.Width, (int)font.MeasureText(name)) + Gap;
            // Starts a new row when the sprite would pass the right edge: at x 1500 a width of 200
            // reaches 1700, beyond 1600. A sprite that is already first in its row stays there,
            // since a new row would give it no more room.
            if (x + width > SheetWidth && x > Gap)
                (x, y, row) = (Gap, y + row, 0);
            places.Add(new(x, y));
            x += width;
            row = Math.Max(row, bitmap.Height + LabelHeight + Gap);
        }

        // `row` is still the height of the last row, which the loop has not added to `y`.
        var sheet = new SKBitmap(new SKImageInfo(SheetWidth, y + row, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(sheet);
        using var ink = new SKPaint { Color = SKColors.Black, IsAntialias = true };
        canvas.Clear(Background);
        foreach (var ((name, bitmap), place) in sprites.Zip(places))
        {
            canvas.DrawBitmap(bitmap, place.X, place.Y, SKSamplingOptions.Default);
            canvas.DrawText(name, place.X, place.Y + bitmap.Height + LabelHeight - 3, SKTextAlign.Left, font, ink);
            bitmap.Dispose();
        }
        return sheet;
    }

    // Returns the folder of all sprites, when `path` lies somewhere in it, or else the folder that `path` is in.
    private static string Root(string path)
    {
        // Starts with `path` itself, so the atlas folder may be the `sprites` folder, and the
        // nearest match upwards wins. `GetDirectoryName` returns null above the top folder, which
        // ends the search.
        for (var folder = path; folder is not null; folder = Path.GetDirectoryName(folder))
            if (Path.GetFileName(folder) == "sprites")
                return folder;
        return Path.GetDirectoryName(path)!;
    }
}
