/*
 * Drives the fog in a running field by handing server messages straight to FogManager, or by
 * placing vision groups, and then reads the drawn cover after a number of frames. Chunk 9 serves
 * as the stage, and its first cell is the origin for CoverAt and ClearSquare. Cleared land stays
 * open, whereas a vision group opens fog only while it exists and only around its position, so
 * tests dispose of the groups they make.
 */
using System.Numerics;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>
/// Tests that the drawn fog follows the grid, and that scouts explore only where the player's vision leads from the city.
/// </summary>
public sealed class FogViewTests : ViewTest
{
    // A chunk far from all cities.
    private const short Chunk = 9;

    // The chunk's first cell in the fog's grid.
    private static readonly Vector2Int Corner = new(50, 50);

    private static FogManager Fog => FogManager.Instance;

    /// <summary>
    /// A cover of 1 is closed fog and 0 is open land; values between them occur while it fades.
    /// </summary>
    private static float CoverAt(int x, int y) => Fog.View!.Cover[Corner.X + x, Corner.Y + y];

    /// <summary>
    /// A row of the chunk has 50 units, so with a size of 9 the index i = 10 gives 1 + 1 * 50 = 51,
    /// the second cell of the second row. The size must not exceed 50, or rows would run into one
    /// another.
    /// </summary>
    private static void ClearSquare(int size, EFogClearReason reason) =>
        Fog.OnSC_FOG_CLEAR_UNIT(
            new()
            {
                clearReason = reason,
                clearUnits =
                [
                    .. Enumerable
                        .Range(0, size * size)
                        .Select(i => new FogUnitInfo { chunkIndex = Chunk, unitIndex = (short)(i % size + i / size * 50) }),
                ],
            }
        );

    [Fact]
    public void Land_from_a_mail_opens_from_its_middle_and_then_gives_the_input_back()
    {
        var ended = 0;
        Fog.OnFogBlendEnded.Listen(() => ended++);
        ClearSquare(9, EFogClearReason.Mail);
        Runtime.Step(20);
        // Cell (4, 4) is the middle of the nine by nine square and (0, 4) lies on its edge, which
        // must still be closed at this moment.
        Assert.True(CoverAt(4, 4) < 0.9f);
        Assert.Equal(1, CoverAt(0, 4));
        Assert.Contains(nameof(Fog), UIManager.Instance.InputBlockReasons);

        Runtime.Step(150);
        Assert.Equal(0, CoverAt(0, 4));
        Assert.DoesNotContain(nameof(Fog), UIManager.Instance.InputBlockReasons);
        Assert.Equal(1, ended);
    }

    [Fact]
    public void The_depth_of_a_place_is_its_way_to_the_edge()
    {
        ClearSquare(10, EFogClearReason.Scout);
        Runtime.Step(70);
        var cover = Fog.View!.Cover;
        var left = new Vector2(Corner.X, Corner.Y + 5) * FogData.FogSize;
        // Depth is positive in the fog and negative on open land: 40 units to the left of the edge
        // give 40, and 40 units to the right give -40. The upper and lower edges are 100 units
        // away and don't interfere.
        foreach (var way in (ReadOnlySpan<float>)[-300, -40, 0, 40])
            Assert.Equal(-way, cover.GetDepth(left + new Vector2(way, 0)), 3f);
        // The area's shallowest side is 100 units deep in the fog, so it is hidden at 70 but not
        // at 130.
        Assert.True(cover.Hides(new Area(left.X - 200, left.Y, 100, 20), 70));
        Assert.False(cover.Hides(new Area(left.X - 200, left.Y, 100, 20), 130));
        // This area begins at a depth of -20, which is above -50. The next one begins at -60,
        // which is below -30.
        Assert.True(cover.Reaches(new Area(left.X + 20, left.Y, 20, 20), -50));
        Assert.False(cover.Reaches(new Area(left.X + 60, left.Y, 20, 20), -30));
    }

    [Fact]
    public void A_layer_that_is_switched_off_holds_no_input()
    {
        ClearSquare(9, EFogClearReason.Mail);
        // Switching the field off in the middle of the fade must release the input at once, since
        // no frame runs before the check.
        FieldTransformManager.Instance.MainField.SetActive(false);
        Assert.DoesNotContain(nameof(Fog), UIManager.Instance.InputBlockReasons);

        // Nor may a clearing that arrives while the field is off block it again.
        ClearSquare(12, EFogClearReason.Mail);
        Assert.DoesNotContain(nameof(Fog), UIManager.Instance.InputBlockReasons);
    }

    [Fact]
    public void Fog_opens_around_what_sees_and_closes_when_the_last_has_left()
    {
        var place = FogData.CentreOf(Corner);
        var first = new FieldObjectVisionGroupData(Fog.FogData, EFieldObjectType.UserTroop, place);
        using var second = new FieldObjectVisionGroupData(Fog.FogData, EFieldObjectType.UserTroop, place);
        // The second group still sees the same cell, so the fog may not close yet.
        first.Dispose();
        Runtime.Step(70);
        Assert.Equal(0, CoverAt(0, 0));

        // 400 units are 20 cells, far enough for the first cell to leave the group's sight.
        second.UpdatePosition(place + new Vector2(400, 0));
        Runtime.Step(20);
        Assert.InRange(CoverAt(0, 0), 0.1f, 0.9f);
        Runtime.Step(50);
        Assert.Equal([1, 0], [CoverAt(0, 0), CoverAt(20, 0)]);
    }

    [Fact]
    public void What_comes_out_of_the_fog_beside_the_view_is_there_when_the_camera_comes_back()
    {
        var place = FogData.CentreOf(Corner);
        Look(place, 400);
        Objects.CreateFieldObject(Records.Gather(900_000, place), isFieldSpawnInView: false);
        Runtime.Step(30);
        Assert.Null(Views.GetFieldObject(900_000));
        // The fog lifts while the camera looks elsewhere, so the object's view has to be made
        // later, on the way back.
        Look(place + new Vector2(300, 0), 400);
        using var vision = new FieldObjectVisionGroupData(Fog.FogData, EFieldObjectType.UserTroop, place);
        Runtime.Step(90);
        Look(place, 400);
        Assert.NotNull(Views.GetFieldObject(900_000));
    }

    [Fact]
    public void After_a_lifting_the_next_full_message_draws_the_fog_again_and_a_damaged_one_changes_nothing()
    {
        Fog.FogClearFromChronicle();
        Assert.Equal(EVisionType.Permanent, Fog.FogData.GetVision(Corner));
        // One byte can't hold the 64 bits that are announced, so the message is refused and the
        // cover stays open.
        Fog.OnSC_FOG_FULL_DATA(
            new()
            {
                chunkClearInfo = new() { bitSize = 64, rawValue = [0] },
                leftChunkDetail = [],
            }
        );
        Assert.Equal(0, CoverAt(0, 0));

        // Eight zero bytes are a valid message in which no chunk is clear. The cover is read
        // without a step, so it must be redrawn at once.
        Fog.OnSC_FOG_FULL_DATA(
            new()
            {
                chunkClearInfo = new() { bitSize = 64, rawValue = new byte[8] },
                leftChunkDetail = [],
            }
        );
        Assert.Equal(1, CoverAt(0, 0));
    }

    [Fact]
    public void A_block_can_be_explored_while_vision_leads_from_it_to_the_city_wherever_that_stands()
    {
        ClearSquare(10, EFogClearReason.System);
        var city = FogData.CentreOf(Corner);
        // The city is in cell 50 and this target in cell 60, so the block covers columns 60 to 69
        // and borders on the cleared columns 50 to 59.
        var beside = new SelectFogIndexData(city + new Vector2(200, 0), 10);
        // This block begins at column 70, with ten closed columns before it.
        var beyond = new SelectFogIndexData(city + new Vector2(400, 0), 5);
        Assert.True(Fog.FogData.CanExploration(beside, city));
        Assert.False(Fog.FogData.CanExploration(beside, Me.CityPosition));
        Assert.False(Fog.FogData.CanExploration(beyond, city));

        // The two groups stand in columns 62 and 67, and together their sight bridges the gap.
        // Temporary vision therefore counts as a way too.
        using var near = new FieldObjectVisionGroupData(Fog.FogData, EFieldObjectType.UserTroop, city + new Vector2(240, 0));
        using var far = new FieldObjectVisionGroupData(Fog.FogData, EFieldObjectType.UserTroop, city + new Vector2(340, 0));
        Assert.True(Fog.FogData.CanExploration(beyond, city));
    }
}
