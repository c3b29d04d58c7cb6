namespace Cook.Sprites;

/// <summary>
/// Places rectangles on pages of at most 2048 × 2048 pixels, or a few more where `SideFor` rounds up. An instance is one page. It remembers
/// how far down each stretch of its width is taken, its skyline.
/// </summary>
public sealed class AtlasPacker
{
    public const int LargestPage = 2048;

    // If everything fits on one page, widths in steps of this many pixels are tried, and the smallest page is kept.
    private const int WidthStep = 32;

    /// <summary>
    /// Places rectangles on pages, so that no page has rectangles of two groups. `groups` names the group of each rectangle.
    /// </summary>
    public static ((int Page, int X, int Y)[] Places, (int Width, int Height)[] Pages) Pack(
        IReadOnlyList<(int Width, int Height)> sizes,
        IReadOnlyList<string> groups
    )
    {
        var places = new (int Page, int X, int Y)[sizes.Count];
        var pages = new List<(int, int)>();
        foreach (var group in Enumerable.Range(0, sizes.Count).GroupBy(i => groups[i]))
        {
            var members = group.ToArray();
            var packed = Pack(Array.ConvertAll(members, i => sizes[i]));
            foreach (var (place, i) in packed.Places.Zip(members))
                places[i] = place with { Page = pages.Count + place.Page };
            pages.AddRange(packed.Pages);
        }
        return (places, [.. pages]);
    }

    /// <summary>Returns the place of each rectangle, in the order given, and the size of each page.</summary>
    public static ((int Page, int X, int Y)[] Places, (int Width, int Height)[] Pages) Pack(IReadOnlyList<(int Width, int Height)> sizes)
    {
        ((int Page, int X, int Y)[] Places, (int Width, int Height)[] Pages)? best = null;
        for (var width = WidthStep; width <= LargestPage; width += WidthStep)
            if (TryPack(sizes, width, onePage: true) is { } one && !(AreaOf(best) <= AreaOf(one)))
                best = one;
        return best ?? TryPack(sizes, LargestPage, onePage: false)!.Value;

        static int? AreaOf(((int, int, int)[], (int Width, int Height)[] Pages)? packed) =>
            packed?.Pages.Sum(static page => page.Width * page.Height);
    }

    private static ((int Page, int X, int Y)[] Places, (int Width, int Height)[] Pages)? TryPack(
        IReadOnlyList<(int Width, int Height)> sizes,
        int pageWidth,
        bool onePage
    )
    {
        var places = new (int, int, int)[sizes.Count];
        var pages = new List<AtlasPacker>();
        foreach (var i in Enumerable.Range(0, sizes.Count).OrderByDescending(i => sizes[i].Height).ThenByDescending(i => sizes[i].Width))
        {
            var (width, height) = sizes[i];
            var page = 0;
            (int X, int Y)? place = null;
            for (; page < pages.Count && place is null; page++)
                place = pages[page].Place(width, height);
            if (place is null)
            {
                if (onePage && page > 0)
                    return null;
                pages.Add(new(pageWidth));
                place = pages[page++].Place(width, height);
                if (place is null)
                    return null;
            }
            places[i] = (page - 1, place.Value.X, place.Value.Y);
        }
        return (places, [.. pages.Select(page => page.UsedSize)]);
    }

    private readonly int _width;
    private readonly List<(int X, int Width, int Top)> _skyline;
    private int _right,
        _bottom;

    private AtlasPacker(int width) => (_width, _skyline) = (width, [(0, width, 0)]);

    private (int, int) UsedSize => (SideFor(_right), SideFor(_bottom));

    // Returns the side of a page that holds `length` pixels. It is a multiple of four, so that the page's smaller mip levels have whole
    // sides too. It is never a power of two, since a renderer without a graphics card would compile further shaders for such pages.
    private static int SideFor(int length)
    {
        var side = (length + 3) & ~3;
        return int.IsPow2(side) ? side + 4 : side;
    }

    private (int X, int Y)? Place(int width, int height)
    {
        int best = -1,
            bestY = int.MaxValue;
        for (var i = 0; i < _skyline.Count; i++)
            if (Top(i, width) is { } y && y + height <= LargestPage && y < bestY)
                (best, bestY) = (i, y);
        if (best < 0)
            return null;

        var x = _skyline[best].X;
        _skyline.Insert(best, (x, width, bestY + height));
        for (var i = best + 1; i < _skyline.Count; )
        {
            var (start, length, top) = _skyline[i];
            var covered = x + width - start;
            if (covered <= 0)
                break;
            if (covered < length)
            {
                _skyline[i] = (start + covered, length - covered, top);
                break;
            }
            _skyline.RemoveAt(i);
        }
        _right = Math.Max(_right, x + width);
        _bottom = Math.Max(_bottom, bestY + height);
        return (x, bestY);
    }

    private int? Top(int from, int width)
    {
        if (_skyline[from].X + width > _width)
            return null;
        var top = 0;
        for (var i = from; width > 0; i++)
        {
            top = Math.Max(top, _skyline[i].Top);
            width -= _skyline[i].Width;
        }
        return top;
    }
}
