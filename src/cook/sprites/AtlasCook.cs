using System.Collections.Concurrent;
using System.Numerics;
using Engine;

namespace Cook.Sprites;

/// Draws all sprites of one folder below `content/sprites` and packs them into one atlas file.
public sealed class AtlasCook(string root, string folder)
{
    private const float DefaultScale = 2;

    private readonly SpriteSources _sources = new(root);

    /// The files that the sprites were made of, as `SpriteSources.StateOf` found them.
    public IReadOnlyDictionary<string, string> Read => _sources.Read;

    private string Colours => Path.Combine(root, "colours.xml");

    /// The atlas file's content. Every `SpriteFault` found comes in one `AggregateException`.
    public byte[] Cook()
    {
        var (scale, filter) = ReadSettings();
        var (file, pages) = Arrange(Paint(Orders(), scale), filter);
        var content = new MemoryStream();
        file.Write(content, pages);
        return content.ToArray();
    }

    /// Everything that becomes a sprite: each drawing, and what the recipes order. Names that begin with an underscore
    /// are parts for others.
    public List<SpriteOrder> Orders()
    {
        var orders = new List<SpriteOrder>();
        var faults = new List<Exception>();
        foreach (var file in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
        {
            var name = Path.GetRelativePath(folder, file).Replace('\\', '/');
            if (name.StartsWith('_') || name.Contains("/_"))
                continue;
            try
            {
                if (name.EndsWith(".svg"))
                    orders.Add(new(name[..^4], Path.GetFullPath(file), SpriteRecipe.Colours(_sources, Colours), file, 1));
                else if (name.EndsWith(".sprites.xml"))
                    orders.AddRange(SpriteRecipe.Read(_sources, file, name[..(name.LastIndexOf('/') + 1)], Colours));
            }
            catch (SpriteFault fault)
            {
                faults.Add(fault);
            }
        }
        foreach (var twice in orders.GroupBy(order => order.Name).Where(group => group.Count() > 1).Select(group => group.Last()))
            faults.Add(new SpriteFault(twice.File, twice.Line, $"a second sprite is called '{twice.Name}'"));
        return faults.Count == 0 ? orders : throw new AggregateException(faults);
    }

    public ComposedSvg Compose(SpriteOrder order) =>
        _sources.Find(order.Drawing) is null
            ? throw new SpriteFault(order.File, order.Line, $"there is no drawing {Path.GetFileName(order.Drawing)}")
            : SvgComposer.Compose(_sources, order.Drawing, order.Variables);

    private (float Scale, TextureFilter Filter) ReadSettings()
    {
        var file = Path.Combine(folder, "atlas.xml");
        if (_sources.Find(file) is not { } settings)
            return (DefaultScale, TextureFilter.Smooth);
        var scale = DefaultScale;
        var filter = TextureFilter.Smooth;
        foreach (var attribute in settings.Attributes())
            if (!(attribute.Name.LocalName switch
            {
                "scale" => float.TryParse(attribute.Value, System.Globalization.CultureInfo.InvariantCulture, out scale) && scale is > 0 and <= 8,
                "filter" => Enum.TryParse(attribute.Value, ignoreCase: true, out filter) && Enum.IsDefined(filter),
                _ => false,
            }))
                throw new SpriteFault(file, ((System.Xml.IXmlLineInfo)attribute).LineNumber, $"{attribute.Name}=\"{attribute.Value}\" is no setting of an atlas");
        return (scale, filter);
    }

    private PaintedSprite[] Paint(List<SpriteOrder> orders, float scale)
    {
        var painted = new PaintedSprite[orders.Count];
        var faults = new ConcurrentBag<SpriteFault>();
        Parallel.For(0, orders.Count, i =>
        {
            var order = orders[i];
            try
            {
                var svg = Compose(order);
                var ownScale = svg.Scale ?? scale;
                var room = AtlasPacker.LargestPage - 2 * Padding(TextureFilter.Mipmapped);
                if (Math.Max(svg.Size.X, svg.Size.Y) * ownScale > room)
                    throw new SpriteFault(order.Drawing, 1, $"the drawing is larger than a page: {svg.Size.X} × {svg.Size.Y} at scale {ownScale}; set data-scale");
                using var bitmap = SpritePainter.Paint(svg, ownScale);
                painted[i] = SpritePainter.Cut(bitmap, order.Name, svg, ownScale);
            }
            catch (SpriteFault fault)
            {
                faults.Add(fault);
            }
            catch (Exception problem) when (problem is not OutOfMemoryException)
            {
                faults.Add(new(order.Drawing, 1, problem.Message));
            }
        });
        // One mistake in a shared part shows in every sprite that uses it.
        return faults.IsEmpty ? painted : throw new AggregateException(faults.DistinctBy(fault => fault.Finding));
    }

    private static (AtlasFile, List<(int, int, byte[])>) Arrange(PaintedSprite[] sprites, TextureFilter filter)
    {
        // Sprites that look the same share their pixels.
        var pictures = new Dictionary<(int, int, UInt128), int>();
        var pictureOf = new int[sprites.Length];
        var distinct = new List<PaintedSprite>();
        for (var i = 0; i < sprites.Length; i++)
        {
            var (sprite, pixels) = sprites[i];
            var key = (sprite.Width, sprite.Height, BitConverter.ToUInt128(System.Security.Cryptography.SHA256.HashData(pixels)));
            if (!pictures.TryGetValue(key, out pictureOf[i]))
            {
                pictures[key] = pictureOf[i] = distinct.Count;
                distinct.Add(sprites[i]);
            }
        }

        var padding = Padding(filter);
        var (places, sizes) = AtlasPacker.Pack([.. distinct.Select(one => (one.Sprite.Width + 2 * padding, one.Sprite.Height + 2 * padding))]);
        var pages = sizes.Select(size => (size.Width, size.Height, new byte[size.Width * size.Height * 4])).ToList();
        for (var i = 0; i < distinct.Count; i++)
            Copy(distinct[i], pages[places[i].Page], places[i].X, places[i].Y, padding);
        return (new()
        {
            Filter = filter,
            Sprites = [.. sprites.Select((one, i) =>
            {
                var (page, x, y) = places[pictureOf[i]];
                return one.Sprite with { Page = page, X = x + padding, Y = y + padding };
            })],
        }, pages);
    }

    // Smaller copies of a page mix pixels that lie further apart.
    private static int Padding(TextureFilter filter) => filter == TextureFilter.Mipmapped ? 4 : 2;

    // The outermost pixels are repeated into the padding, so that nothing of a neighbour shows at a stretched edge.
    private static void Copy(PaintedSprite sprite, (int Width, int Height, byte[] Pixels) page, int left, int top, int padding)
    {
        var (width, height) = (sprite.Sprite.Width, sprite.Sprite.Height);
        for (var y = -padding; y < height + padding; y++)
        {
            var from = sprite.Pixels.AsSpan(Math.Clamp(y, 0, height - 1) * width * 4, width * 4);
            var to = page.Pixels.AsSpan(((top + padding + y) * page.Width + left) * 4);
            for (var x = 0; x < padding; x++)
            {
                from[..4].CopyTo(to[(x * 4)..]);
                from[^4..].CopyTo(to[((padding + width + x) * 4)..]);
            }
            from.CopyTo(to[(padding * 4)..]);
        }
    }
}
