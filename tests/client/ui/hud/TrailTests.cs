/*
 * Pins where the number of flying pieces steps up: 200 still gives 1 but 201 gives 2, and nine
 * billion give no more than 20.
 */
using Xunit;

namespace Verdanth.Tests;

public class TrailTests
{
    [Theory]
    [
        InlineData(0, 0),
        InlineData(1, 1),
        InlineData(200, 1),
        InlineData(201, 2),
        InlineData(1_000, 5),
        InlineData(1_001, 6),
        InlineData(10_000, 14),
        InlineData(10_001, 15),
        InlineData(30_000, 15),
        InlineData(9_000_000_000, 20)
    ]
    public void More_flies_for_more(long amount, int pieces) => Assert.Equal(pieces, TrailEffectManager.PiecesFor(amount));
}
