/*
 * Checks the arithmetic of the fog's grid without a running game: 400 by 400 cells of 20 units
 * each, which the server addresses as 8 by 8 chunks of 50 by 50 cells. xUnit builds a new instance
 * of the class for each case, so _fog starts fresh and no test sees what another uncovered. The
 * remaining tests call static methods of FogData or turn a FogScale.
 */
using System.Numerics;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

public class FogTests
{
    private readonly FogData _fog = new();

    /// <summary>
    /// Both numbers count along x first: chunk 9 is column 1 of row 1, and so is unit 51 within it,
    /// which gives 50 + 1 = 51 on both axes.
    /// </summary>
    [Theory]
    [InlineData(9, 51, 51, 51), InlineData(63, 2499, 399, 399), InlineData(7, 0, 350, 0)]
    public void The_servers_units_are_cells(int chunk, int unit, int x, int y) =>
        Assert.Equal(new Vector2Int(x, y), FogData.GetUnitIndex(chunk, unit));

    [Fact]
    public void A_full_message_says_all_that_is_clear()
    {
        // Uncovered beforehand, so that the last assertion proves that a full message replaces the
        // grid and doesn't add to it.
        _fog.Uncover(new(399, 399));
        _fog.InitializeData(
            new SC_FOG_FULL_DATA
            {
                chunkClearInfo = new() { bitSize = 8, rawValue = [0x80, 0xFF] },
                // The second entry names units of the first chunk, which is already clear as a whole.
                leftChunkDetail =
                [
                    new()
                    {
                        // Bits count from the highest of each byte: 0x80 in byte 0 is unit 0, cell
                        // (50, 50), and 0x10 in byte 6 is unit 48 + 3 = 51, cell (51, 51).
                        chunkIndex = 9,
                        unitClearData = new() { bitSize = 56, rawValue = [0x80, 0, 0, 0, 0, 0, 0x10] },
                    },
                    new()
                    {
                        chunkIndex = 0,
                        unitClearData = new() { bitSize = 8, rawValue = [0xFF] },
                    },
                ],
            }
        );
        // Chunk 0 gives 2500 cells and chunk 9 two. The 0xFF of chunkClearInfo lies beyond its
        // bitSize of 8 and must not count.
        Assert.Equal(2502, _fog.PermanentVisionFogCount);
        Assert.True(_fog.IsIndexVisible(new(49, 49)) && _fog.IsIndexVisible(new(50, 50)) && _fog.IsIndexVisible(new(51, 51)));
        Assert.False(_fog.IsIndexVisible(new(399, 399)));
    }

    [Theory]
    [
        InlineData(10, 10, true),
        InlineData(9, 10, true),
        InlineData(10, 9, true),
        InlineData(9, 9, true),
        InlineData(11, 10, false),
        InlineData(10, 11, false)
    ]
    public void Who_stands_at_the_lights_upper_right_edge_is_seen(int x, int y, bool isSeen)
    {
        _fog.See(new(x, y), true);
        // The area runs from 200 to 210 on both axes. It lies in cell 10 and just touches the edge
        // of cell 9, while cell 11 begins at 220.
        Assert.Equal(isSeen, _fog.IsAreaVisible(new Vector2(205, 205), 5));
        _fog.See(new(x, y), false);
        Assert.False(_fog.IsAreaVisible(new Vector2(205, 205), 5));
    }

    [Theory]
    [InlineData(5, true), InlineData(4, false)]
    public void What_stands_near_changing_fog_is_seen(float radius, bool isSeen)
    {
        // The place is 10 units left of the changing area, so a radius of 5 is enough although it
        // ends at 195.
        _fog.Changing = new Area(200, 200, 20, 20);
        Assert.Equal(isSeen, _fog.IsAreaVisible(new Vector2(190, 210), radius));
    }

    [Fact]
    public void The_nearest_fog_is_found_beside_what_others_explore()
    {
        var here = new Vector2(4010, 4010);
        Assert.Equal(new Vector2Int(200, 200), _fog.FindNearestFogIndex(here, new HashSet<Vector2Int>()));
        _fog.Uncover(new(200, 200));
        // Cell (200, 201) is as near but is taken by others, so the search must pass it over.
        Assert.Equal(new Vector2Int(201, 200), _fog.FindNearestFogIndex(here, new HashSet<Vector2Int> { new(200, 201) }));
        _fog.IsChronicleFogClear = true;
        Assert.Null(_fog.FindNearestFogIndex(here, new HashSet<Vector2Int>()));
    }

    /// <summary>
    /// At x = 7990 the cell is 399, and its aligned block of 30 begins at 390. The world ends after
    /// 399, which leaves 10 columns of 30 cells. A place at 8000 is already outside.
    /// </summary>
    [Theory]
    [InlineData(2465, 905, 10, 100), InlineData(7990, 5, 30, 300), InlineData(100, 100, 0, 0), InlineData(8000, 0, 10, 0)]
    public void An_exploration_uncovers_an_aligned_block(float x, float y, int range, int cells) =>
        Assert.Equal(cells, FogData.GetExplorationBlock(new Vector2(x, y), range).Count());

    [Fact]
    public void Around_a_block_lies_a_ring_without_corners()
    {
        // Cells with negative indices are left out, as is the corner (2, 2).
        Assert.Equal(
            [new(0, 2), new(1, 2), new(2, 0), new(2, 1)],
            FogData.GetNeighbouringIndexList([new(0, 0), new(0, 1), new(1, 0), new(1, 1)])
        );
        Assert.Equal(8, FogData.GetNeighbouringIndexList([.. FogData.GetExplorationBlock(new Vector2(105, 105), 2)]).Count());
    }

    /// <summary>
    /// Clouds of two sizes over one another would cover more of the land, so the sky would change with each turn of the wheel.
    /// </summary>
    [Fact]
    public void Wherever_the_camera_rests_over_the_plan_its_clouds_have_one_size()
    {
        var (shown, sizes) = (default(FogScale), new HashSet<float>());
        for (var width = 1000f; width < 16_000; width *= 1.07f)
        {
            // The scale carries over from one width to the next, and five turns must be enough to
            // finish any change of size.
            for (var i = 0; i < 5; i++)
                shown = shown.TurnTo(width, 0.3f);
            Assert.Equal(0, shown.Next);
            Assert.InRange(shown.Size, width / 1.7f, width * 1.3f);
            sizes.Add(shown.Size);
        }
        Assert.InRange(sizes.Count, 4, 5);
    }
}
