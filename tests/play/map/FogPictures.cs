/*
 * Finds where the unveiled ground around the city ends, then takes pictures there, at home and at
 * fixed points, from distances between 520 and 93,000, by day and by night.
 */
using System.Numerics;
using Engine;
using Verdanth;
using Xunit;

namespace Tests.Play;

/// <summary>Land that nobody has explored, at every zoom, to judge its look by. They go to `pictures/fog`.</summary>
public sealed class FogPictures : MapPictures
{
    [Fact]
    public void From_its_edge_to_the_whole_world()
    {
        var fog = FogManager.Instance.FogData;
        var edge = Home;
        // Steps one fog cell at a time along X, so the border found depends on where the city
        // stands.
        while (fog.IsIndexVisible(FogData.IndexAt(edge)))
            edge.X += FogData.FogSize;
        Show("edge", edge, 520);
        Show("within", new Vector2(6900, 5600), 520);
        Show("middle", edge, 1500);
        Show("icons", edge, 3000);
        Show("far", Home, 6000);
        Show("farther", Home, 20_000);
        Show("plan", new Vector2(4000, 4000), 93_000);
        SetHour(Midnight);
        Show("night", edge, 700);
        Show("night_plan", new Vector2(4000, 4000), 93_000);
    }

    private void Show(string name, Vector2 place, float distance)
    {
        Look(place, distance);
        Picture($"fog/{name}");
    }
}
