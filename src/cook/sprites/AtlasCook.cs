using System.Collections.Concurrent;
using Cook.Sprites.Iso;
using Engine;

namespace Cook.Sprites;

/// <summary>Draws all sprites of one folder below `content/sprites` and packs them into atlas files.</summary>
public sealed class AtlasCook(string root, string folder)
{
    // Pixels for each unit of a drawing, if the folder's `atlas.xml` does not set a scale.
    private const float DefaultScale = 2;

    private readonly SpriteSources _sources = new(root);

    /// <summary>The files that the sprites were made from, each with its fingerprint.</summary>
    public IReadOnlyDictionary<string, string> Read => _sources.Read;

    private string Colours => Path.Combine(root, "colours.xml");

    /// <summary>
    /// Makes the folder's atlases, and returns the name and content of each. Usually there is one. With the setting `split`, sprites with
    /// the same text before the first slash of their names share an atlas, whose name ends with that text. Throws a `SpriteFault`, or an
    /// `AggregateException` that holds one or more.
    /// </summary>
    public IReadOnlyList<(string Name, byte[] Content)> Cook()
    {
        var settings = ReadSettings();
        var name = Path.GetFileName(folder);
        var orders = Orders();
        if (!settings.IsSplit)
            return [(name, Cook(orders, settings))];
        return
        [
            .. orders
                .GroupBy(order => order.Name[..Math.Max(order.Name.IndexOf('/'), 0)])
                // Each atlas is packed and compressed by a single thread, so several atlases are made at the same time.
                .AsParallel()
                .AsOrdered()
                .Select(part =>
                    (
                        part.Key == "" ? name : $"{name}-{part.Key}",
                        Cook([.. part.Select(order => order with { Name = order.Name[(order.Name.IndexOf('/') + 1)..] })], settings)
                    )
                ),
        ];
    }

    private byte[] Cook(List<SpriteOrder> orders, Settings settings)
    {
        var (file, pages) = settings.IsDrawn
            ? DrawnPages.Arrange(Draw(orders), settings.Scale, settings.Filter, Padding(settings.Filter), settings.Pages)
            : Arrange(Paint(orders, settings), settings);
        var content = new MemoryStream();
        file.Write(content, pages);
        return content.ToArray();
    }

    /// <summary>
    /// Returns everything that becomes a sprite: each SVG drawing, and what the recipes (`*.sprites.xml`) order. An isometric drawing
    /// becomes a sprite only if a recipe orders it. Files and folders whose names begin with an underscore hold parts for other drawings.
    /// </summary>
    public List<SpriteOrder> Orders()
    {
        var orders = new List<SpriteOrder>();
        var faults = new List<Exception>();
        var isometric = new List<string>();
        foreach (var file in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
        {
            var name = Path.GetRelativePath(folder, file).Replace('\\', '/');
            if (name.StartsWith('_') || name.Contains("/_"))
                continue;
            try
            {
                if (name.EndsWith(".svg", StringComparison.Ordinal))
                    orders.Add(new(name[..^4], Path.GetFullPath(file), SpriteRecipe.Colours(_sources, Colours), file, 1));
                else if (name.EndsWith(".sprites.xml", StringComparison.Ordinal))
                    orders.AddRange(SpriteRecipe.Read(_sources, file, name[..(name.LastIndexOf('/') + 1)], Colours));
                else if (name.EndsWith(".iso.xml", StringComparison.Ordinal))
                    isometric.Add(Path.GetFullPath(file));
            }
            catch (SpriteFault fault)
            {
                faults.Add(fault);
            }
        }
        // A recipe with a fault orders nothing, so its drawings would seem unused.
        if (faults.Count == 0)
            foreach (var unused in isometric.Except(orders.Select(order => order.Drawing)))
                faults.Add(
                    new SpriteFault(unused, 1, "no recipe (*.sprites.xml) orders this drawing; a part of other drawings begins with '_'")
                );
        foreach (var twice in orders.GroupBy(order => order.Name).Where(group => group.Count() > 1).Select(group => group.Last()))
            faults.Add(new SpriteFault(twice.File, twice.Line, $"a second sprite is called '{twice.Name}'"));
        return faults.Count == 0 ? orders : throw new AggregateException(faults);
    }

    public ComposedSvg Compose(SpriteOrder order) =>
        _sources.Find(order.Drawing) is null
            ? throw new SpriteFault(order.File, order.Line, $"there is no drawing {Path.GetFileName(order.Drawing)}")
            : SvgComposer.Compose(_sources, order.Drawing, order.Variables);

    private sealed record Settings
    {
        public float Scale { get; set; } = DefaultScale;
        public TextureFilter Filter { get; set; }
        public bool IsSplit { get; set; }
        public bool IsDrawn { get; set; }
        public bool Repeats { get; set; }

        /// <summary>Pixels per unit in the second copy of each isometric drawing, which is cut into pieces; 0 for no such copy.</summary>
        public float PieceScale { get; set; }
        public PageGroups Pages { get; set; } = new("");
    }

    private Settings ReadSettings()
    {
        var settings = new Settings();
        var file = Path.Combine(folder, "atlas.xml");
        foreach (var attribute in _sources.Find(file)?.Attributes() ?? [])
        {
            var (text, good) = (attribute.Value, true);
            switch (attribute.Name.LocalName)
            {
                case "scale":
                    good = float.TryParse(text, System.Globalization.CultureInfo.InvariantCulture, out var scale) && scale is > 0 and <= 8;
                    settings.Scale = scale;
                    break;
                case "pieces":
                    good =
                        float.TryParse(text, System.Globalization.CultureInfo.InvariantCulture, out var pieces) && pieces is > 0 and <= 16;
                    settings.PieceScale = pieces;
                    break;
                case "filter":
                    good = Enum.TryParse<TextureFilter>(text, ignoreCase: true, out var filter) && Enum.IsDefined(filter);
                    settings.Filter = filter;
                    break;
                case "split":
                    settings.IsSplit = text == "true";
                    break;
                case "drawn":
                    settings.IsDrawn = text == "true";
                    break;
                case "repeats":
                    settings.Repeats = text == "true";
                    break;
                case "pages":
                    settings.Pages = new PageGroups(text);
                    break;
                default:
                    good = false;
                    break;
            }
            if (!good)
                throw new SpriteFault(
                    file,
                    ((System.Xml.IXmlLineInfo)attribute).LineNumber,
                    $"{attribute.Name}=\"{text}\" is no setting of an atlas"
                );
        }
        return settings;
    }

    /// <summary>Returns an isometric drawing as a whole, which can be painted at any scale.</summary>
    public IsoPicture Draw(SpriteOrder order) => IsoReader.Read(_sources, order.Name, order.Drawing, order.Variables);

    private IsoPicture[] Draw(List<SpriteOrder> orders) =>
        ForEach(
            orders,
            order =>
                order.IsIsometric
                    ? Draw(order)
                    : throw new SpriteFault(
                        order.File,
                        order.Line,
                        "an atlas with drawn=\"true\" takes isometric drawings (*.iso.xml) only"
                    )
        );

    private PaintedSprite[] Paint(List<SpriteOrder> orders, Settings settings) =>
        [
            .. ForEach<PaintedSprite[]>(
                    orders,
                    order => order.IsIsometric ? PaintIsometric(order, settings) : [Paint(order, settings.Scale, settings.Repeats)]
                )
                .SelectMany(static painted => painted),
        ];

    private PaintedSprite[] PaintIsometric(SpriteOrder order, Settings settings)
    {
        var picture = Draw(order);
        var whole = SpritePainter.Paint(picture, order.Variables.Find("pixels") is { } own ? Node.Number(own) : settings.Scale);
        return settings.PieceScale == 0 ? [whole] : [whole, .. SpritePainter.Split(SpritePainter.Paint(picture, settings.PieceScale))];
    }

    private PaintedSprite Paint(SpriteOrder order, float scale, bool repeats)
    {
        var svg = Compose(order);
        var ownScale = svg.Scale ?? scale;
        var room = AtlasPacker.LargestPage - (repeats ? 0 : 2 * Padding(TextureFilter.Mipmapped));
        if (Math.Max(svg.Size.X, svg.Size.Y) * ownScale > room)
            throw new SpriteFault(
                order.Drawing,
                1,
                $"the drawing is larger than a page: {svg.Size.X} × {svg.Size.Y} at scale {ownScale}; set data-scale"
            );
        using var bitmap = SpritePainter.Paint(svg, ownScale);
        return SpritePainter.Cut(bitmap, order.Name, svg, ownScale, keepsRim: repeats);
    }

    private static T[] ForEach<T>(List<SpriteOrder> orders, Func<SpriteOrder, T> make)
    {
        var made = new T[orders.Count];
        var faults = new ConcurrentBag<SpriteFault>();
        Parallel.For(
            0,
            orders.Count,
            i =>
            {
                try
                {
                    made[i] = make(orders[i]);
                }
                catch (SpriteFault fault)
                {
                    faults.Add(fault);
                }
                catch (Exception problem) when (problem is not OutOfMemoryException)
                {
                    faults.Add(new(orders[i].Drawing, 1, problem.Message));
                }
            }
        );
        // A mistake in a shared part shows in every sprite that uses it, and is reported once.
        return faults.IsEmpty ? made : throw new AggregateException(faults.DistinctBy(fault => fault.Finding));
    }

    private static (AtlasFile, List<(int, int, byte[])>) Arrange(PaintedSprite[] sprites, Settings settings)
    {
        var filter = settings.Filter;
        if (settings.Repeats)
            return (
                new()
                {
                    Filter = filter,
                    Repeats = true,
                    Sprites = [.. sprites.Select(static (one, page) => one.Sprite with { Page = page })],
                },
                [.. sprites.Select(static one => (one.Sprite.Width, one.Sprite.Height, one.Pixels))]
            );
        // Sprites that look the same share one place on a page.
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
        var (places, sizes) = AtlasPacker.Pack(
            distinct.ConvertAll(one => (one.Sprite.Width + 2 * padding, one.Sprite.Height + 2 * padding)),
            distinct.ConvertAll(one => settings.Pages.Of(one.Sprite.Name))
        );
        var pages = sizes.Select(size => (size.Width, size.Height, new byte[size.Width * size.Height * 4])).ToList();
        for (var i = 0; i < distinct.Count; i++)
            Copy(distinct[i], pages[places[i].Page], places[i].X, places[i].Y, padding);
        return (
            new()
            {
                Filter = filter,
                Sprites =
                [
                    .. sprites.Select(
                        (one, i) =>
                        {
                            var (page, x, y) = places[pictureOf[i]];
                            return one.Sprite with { Page = page, X = x + padding, Y = y + padding };
                        }
                    ),
                ],
            },
            pages
        );
    }

    // Returns the free pixels around each sprite. A mipmapped page needs more, since its smaller mip levels mix pixels from farther apart.
    private static int Padding(TextureFilter filter) => filter == TextureFilter.Mipmapped ? 4 : 2;

    // Copies a sprite to its place on the page, and repeats its outermost pixels in the padding. Otherwise the sprites beside it would show
    // at its edge when it is stretched.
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
