/*
 * Loads the data tables and the ground once from the default data folder, into static fields that
 * the tests share and only read. The tests then check one source against the other: spots against
 * blocked ground and areas, and the ways found by the ground against the passes that the tables
 * list for each area.
 */
using System.Numerics;
using DataCenter;
using NetworkMessage;
using Realm;
using Xunit;

namespace Tests.Realm;

/// <summary>Tests that the world's files fit together: spots, areas, ridges and passes are in different ones.</summary>
public sealed class GroundTests
{
    private static readonly string Folder = new RealmOptions().DataFolder;
    private static readonly DataTables Tables = DataTables.Load(Folder);
    private static readonly Ground Ground = new(Tables, Folder, 1);
    private static readonly Vector2 Middle = new(4000);

    [Fact]
    public void Spots_have_ids_of_their_own_and_stand_on_open_ground()
    {
        var kinds = Enum.GetValues<EFieldObjectType>();
        var ids = kinds.SelectMany(Ground.Spots).Select(spot => spot.TemplateId).ToList();
        // Ids must differ across all kinds together, not just within one: Distinct drops repeats,
        // so the two sequences match only if no id occurs twice.
        Assert.Equal(ids.Distinct(), ids);
        Assert.All(ids, id => Assert.InRange(id, 1, 999));
        foreach (var spot in kinds.Where(kind => kind != EFieldObjectType.Pass).SelectMany(Ground.Spots))
        {
            Assert.False(Ground.IsBlocked(Ground.PlaceOf(spot), 16), $"spot {spot.TemplateId}");
            Assert.NotNull(Ground.AreaAt(Ground.PlaceOf(spot)));
        }
        Assert.Equal(1, Ground.StageAt(Middle));
    }

    [Fact]
    public void With_all_passes_shut_a_way_leads_only_to_the_own_area()
    {
        var home = Ground.AreaAt(Middle);
        // Comparing two booleans tests both directions: a crack in the home area must have a way,
        // and a crack in another area must have none.
        foreach (var place in Ground.Spots(EFieldObjectType.Crack).Select(Ground.PlaceOf))
            Assert.Equal(Ground.AreaAt(place) == home, Ground.FindWay(Middle, place, _ => false) is not null);
    }

    [Fact]
    public void Each_pass_joins_the_two_areas_that_list_it()
    {
        var areas = Tables.FieldStage.GetDataNode(1)!.StageDataList.SelectMany(stage => stage.AreaDataList).ToList();
        var cracks = Ground.Spots(EFieldObjectType.Crack).Select(Ground.PlaceOf).ToList();
        foreach (var pass in Ground.Spots(EFieldObjectType.Pass))
        {
            var sides = areas.FindAll(area => area.GetPassDataNode(pass.TemplateId) is not null);
            // Takes one crack in each area that lists the pass. First throws if such an area has
            // no crack.
            var ends = sides.ConvertAll(side => cracks.First(place => Ground.AreaAt(place) == side));
            // Only this pass is open, so a way between the two areas must go through it.
            var way = Ground.FindWay(ends[0], ends[1], open => open == pass)!;
            Assert.Contains(Ground.PlaceOf(pass), way);
            Assert.InRange(way.Count, 3, 14);
            // A shut pass can be attacked from both sides.
            Assert.All(ends, end => Assert.Equal(Ground.PlaceOf(pass), Ground.FindWay(end, Ground.PlaceOf(pass), _ => false)![^1]));
        }
    }

    /// <summary>
    /// The cases are a point in the mountains, one outside the world and one that is not a number.
    /// NaN needs its own case because each ordered comparison with it is false, so a check such as
    /// x &lt; 0 does not catch it.
    /// </summary>
    [Theory]
    [InlineData(4750, 4690)]
    [InlineData(-5, 4000)]
    [InlineData(float.NaN, 4000)]
    public void No_way_leads_into_the_mountains_or_out_of_the_world(float x, float y) =>
        Assert.Null(Ground.FindWay(Middle, new Vector2(x, y)));
}
