/*
 * Checks how cells of land pass to alliances, get lost, are previewed and are drawn. Most tests
 * claim squares straight through `AllianceBoundaryManager` with `Hold` and then read single cells
 * back from `TerrainManager` with `At`. The test of distant land instead plays the realm's answers
 * about what stands near a place, and the last one looks at the meshes in the scene. Both managers
 * are shared instances, so the order of calls within a test decides what a cell holds.
 */
using System.Numerics;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests that the land of alliances follows their buildings.</summary>
public sealed class TerritoryTests : ViewTest
{
    private static TerrainManager Terrain => TerrainManager.Instance;

    /// <summary>
    /// Claims a square that starts at x and y and runs toward higher coordinates. Each bit of
    /// `flags` stands for one cell, so the default of -1, with all bits set, claims the full
    /// square.
    /// </summary>
    private static void Hold(long building, long alliance, int x, int y, byte size, int flags = -1) =>
        AllianceBoundaryManager.Instance.AddTerritory(
            new OccupationFlags
            {
                baseIndex = new(x, y),
                size = size,
                flags = flags,
            },
            alliance,
            building,
            ETerritoryState.Activate,
            EConstructState.Complete,
            Color.White,
            1,
            1
        );

    private static Territory At(int x, int y) => Terrain.GetOriginTerritory(new TerritoryIndex(x, y))!.Value;

    /// <summary>
    /// Each row also fits a later state, which shows the order of the checks. With neither alliance
    /// nor building the cell is None although it is complete and active, and a building without an
    /// alliance is Neutral even while under construction.
    /// </summary>
    [Theory]
    [InlineData(0, 0, EConstructState.Complete, ETerritoryState.Activate, EClientTerritoryMainState.None)]
    [InlineData(0, 7, EConstructState.Construction, ETerritoryState.Activate, EClientTerritoryMainState.Neutral)]
    [InlineData(3, 7, EConstructState.ConstructionPending, ETerritoryState.Deactivate, EClientTerritoryMainState.Constructing)]
    [InlineData(3, 7, EConstructState.Complete, ETerritoryState.Deactivate, EClientTerritoryMainState.Deactive)]
    [InlineData(3, 7, EConstructState.None, ETerritoryState.Activate, EClientTerritoryMainState.Active)]
    public void A_cell_has_the_first_state_that_fits(
        long alliance,
        long building,
        EConstructState construct,
        ETerritoryState state,
        EClientTerritoryMainState expected
    ) => Assert.Equal(expected, Territory.GetClientTerritoryMainState(alliance, building, construct, state));

    [Fact]
    public void A_building_gives_up_what_its_new_square_leaves_out_also_under_a_new_alliance()
    {
        Hold(7, alliance: 1, 10, 20, size: 3);
        // Bits 0, 3 and 6 are set. With three bits to a row they are the first column, x = 10 with
        // y from 20 to 22, so x = 11 and 12 must be given up.
        Hold(7, alliance: 2, 10, 20, size: 3, flags: 0b001_001_001);

        Assert.Equal(2, At(10, 22).OwnAllianceId);
        Assert.Equal(EClientTerritoryMainState.None, At(11, 20).TerritoryMainState);
    }

    [Fact]
    public void A_fallen_building_takes_only_its_own_cells_along()
    {
        Hold(7, alliance: 1, 10, 20, size: 3);
        Hold(8, alliance: 2, 12, 20, size: 3);
        Hold(9, alliance: 0, 14, 20, size: 3);

        AllianceBoundaryManager.Instance.RemoveOccupationFlags(8);

        // The squares overlap at x = 12 (buildings 7 and 8) and at x = 14 (8 and 9). Once 8 is
        // gone, 13 is free, while the shared columns belong to the neighbours.
        Assert.Equal([7L, 0, 9], [At(12, 20).OwnAllianceBuildingId, At(13, 20).OwnAllianceBuildingId, At(14, 20).OwnAllianceBuildingId]);
        Assert.True(At(14, 20).IsNeutral);
    }

    /// <summary>When a building is far away, the client knows only its land.</summary>
    [Fact]
    public void Land_stays_when_its_building_is_out_of_reach_until_it_is_known_to_be_gone()
    {
        var (here, beyond) = (new Vector2(1010, 1010), new Vector2(1010, 2010));
        Answer(here, Records.Fort(77_000_000, here));
        Assert.Equal(7, Terrain.GetOriginTerritory(here)!.Value.OwnAllianceId);
        // An empty answer about a place 1000 units away drops the fort as an object, but says
        // nothing about the land at `here`.
        Answer(beyond);
        Assert.Null(FieldObjectContextManager.Instance.GetFieldObject(77_000_000));
        Assert.Equal(7, Terrain.GetOriginTerritory(here)!.Value.OwnAllianceId);
        // This time the empty answer is about the fort's own place, which proves that it is gone.
        Answer(here);
        Assert.Equal(0, Terrain.GetOriginTerritory(here)!.Value.OwnAllianceId);

        void Answer(Vector2 place, params List<FieldObjectData> near)
        {
            // The list of neighbours names no place, so the resync has to come first to tell which
            // surroundings the answer is about.
            FieldObjectContextManager.Instance.ResyncObject((int)place.X, (int)place.Y);
            FieldObjectContextManager.Instance.SC_LOAD_NEIGHBORS(near);
            Runtime.Step(5);
        }
    }

    [Fact]
    public void A_preview_covers_only_free_cells_and_leaves_no_trace()
    {
        Hold(7, alliance: 1, 10, 20, size: 3);
        Terrain.CreateTemporaryTerritory(
            AllianceUtil.CreateTempoaryTerritory(new(13, 21), 3, 2, -1, ETerritoryState.Activate, EConstructState.None, Color.White, 1)
        );
        // Building 7 holds x from 10 to 12, so the preview must leave this cell alone.
        Assert.False(At(12, 21).IsTemporal);
        Assert.True(At(13, 21).IsTemporal);

        Terrain.ClearTemporaryTerritory();
        Assert.Equal(new Territory(new(13, 21)), At(13, 21));
        Assert.Equal(1, At(12, 21).OwnAllianceId);
    }

    /// <summary>
    /// Around 110 a radius of 10 spans 100 to 120 and stays in one cell; around 115 it spans 105 to
    /// 125 and reaches a second. A point that is not a number gives an empty list.
    /// </summary>
    [Theory]
    [InlineData(110, 110, 0, 1)]
    [InlineData(110, 110, 10, 1)]
    [InlineData(115, 110, 10, 2)]
    [InlineData(110, 110, 90, 9)]
    [InlineData(5, 5, 30, 4)]
    [InlineData(float.NaN, 5, 30, 0)]
    public void The_cells_near_a_point_are_those_that_it_reaches_into(float x, float y, float radius, int count) =>
        Assert.Equal(count, Terrain.GetTerritories(new Vector2(x, y), radius).Count);

    [Fact]
    public void Land_is_drawn_to_the_last_cell_of_the_world_and_again_after_the_plan()
    {
        var corner = new Vector2(7990);
        Look(corner, 9000);
        // The fort arrives while the view is far out, so its land has to appear when the view
        // comes back to 600.
        FieldObjectContextManager.Instance.SC_LOAD_NEIGHBORS([Records.Fort(77_000_000, corner)]);
        Look(corner, 600);

        var parent = FieldTransformManager.Instance.MainField.Get(FieldTransform.EFlag.Territory)!.Owner;
        Assert.Contains(parent.FindAllBelow<WorldMesh>(), mesh => mesh.Bounds.Contains(corner));
    }
}
