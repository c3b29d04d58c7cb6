/*
 * Packs random sizes and paints each place into a grid of its page, pixel by pixel, to prove that
 * the places are disjoint and within bounds.
 */
using Cook.Sprites;
using Xunit;

namespace Tests.Cook.Sprites;

public class AtlasPackerTests
{
    [Theory]
    [InlineData(40, 60, 1)]
    [InlineData(900, 150, 2)]
    public void Nothing_overlaps_or_leaves_its_page(int count, int largest, int fewestPages)
    {
        // A fixed seed gives the same sizes in each run, so a failure can be repeated.
        var random = new Random(7);
        var sizes = Enumerable.Range(0, count).Select(_ => (Width: random.Next(1, largest), Height: random.Next(1, largest))).ToArray();
        // One long, flat strip, 240 or 600 wide and 3 high, makes sure that a shape unlike the
        // others is packed too.
        sizes[0] = (Width: largest * 4, Height: 3);
        var (places, pages) = AtlasPacker.Pack(sizes);

        Assert.True(pages.Length >= fewestPages);
        var taken = pages.Select(page => new bool[page.Width, page.Height]).ToArray();
        for (var i = 0; i < count; i++)
        for (var x = 0; x < sizes[i].Width; x++)
        for (var y = 0; y < sizes[i].Height; y++)
        {
            // A reference, so setting it marks the page itself. A place that sticks out of its
            // page fails here with an index out of range.
            ref var pixel = ref taken[places[i].Page][places[i].X + x, places[i].Y + y];
            Assert.False(pixel);
            pixel = true;
        }
        // Less than a fifth of the first page is lost.
        Assert.True(taken[0].Cast<bool>().Count(pixel => pixel) > taken[0].Length * 0.8);
    }
}
