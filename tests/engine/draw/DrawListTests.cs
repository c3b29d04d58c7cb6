/*
 * Checks that DrawList shrinks again: after one picture of 100,000 quads, 3000 small ones must
 * bring its room down to a hundredth or less, and a large one must still fit afterwards.
 */
using System.Numerics;
using Engine;
using Xunit;

namespace Tests.Engine;

public class DrawListTests
{
    [Fact]
    public void The_room_of_a_rare_large_picture_goes_back()
    {
        var list = new DrawList();
        Draw(list, 100_000);
        var large = list.RoomBytes;
        for (var picture = 0; picture < 3000; picture++)
            Draw(list, 10);
        Assert.InRange(list.RoomBytes, 1, large / 100);
        Assert.Equal((40, 60), (list.VertexCount, list.IndexCount));
        Draw(list, 100_000);
        // 100,000 quads of 4 vertices end at index 399,999.
        Assert.Equal(399_999, list.Indices[^1]);
    }

    private static void Draw(DrawList list, int quads)
    {
        list.Begin(new Vector2(1280, 720));
        for (var i = 0; i < quads; i++)
            list.Quad(Texture.White, default, default, default, default, default, 0);
    }
}
