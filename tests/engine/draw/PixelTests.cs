/*
 * Checks against numbers worked by hand that halving a picture averages each block of two by two
 * pixels per channel, into another array and in place.
 */
using Engine;
using Xunit;

namespace Tests.Engine;

public sealed class PixelTests
{
    [Fact]
    public void Half_a_picture_is_the_mean_of_its_neighbours_without_odd_edges()
    {
        // Three by three pixels of four bytes. The nines are the odd column and row, which must
        // not count: the second channel gives (0 + 0 + 4 + 0) / 4 = 1, the fourth 1017 / 4, kept
        // as 254.
        byte[] colours =
        [
            255,
            0,
            10,
            255,
            255,
            0,
            20,
            255,
            9,
            9,
            9,
            9,
            255,
            4,
            30,
            255,
            255,
            0,
            40,
            252,
            9,
            9,
            9,
            9,
            9,
            9,
            9,
            9,
            9,
            9,
            9,
            9,
            9,
            9,
            9,
            9,
        ];
        var half = new byte[4];
        Pixels.Halve(colours, 3, 3, 4, half);
        Assert.Equal([255, 1, 25, 254], half);

        // In place, as the ever smaller copies are made.
        byte[] cover = [0, 2, 100, 100, 4, 6, 100, 104];
        // Here 0, 2, 4 and 6 give 3.
        Pixels.Halve(cover, 4, 2, 1, cover);
        Assert.Equal([3, 101], cover[..2]);
    }
}
