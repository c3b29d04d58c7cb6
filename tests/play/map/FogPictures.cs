using System.Numerics;
using Engine;
using Verdanth;
using Xunit;

namespace Tests.Play;

/// <summary>Land that nobody has explored, at every zoom, to judge its look by. They go to `pictures/fog`.</summary>
public sealed class FogPictures() : GameTest(grown: true)
{
    // In the cycle of day and night.
    private const float Midnight = 0.9f;

    [Fact]
    public void From_its_edge_to_the_whole_world()
    {
        Until(() => VillageManager.IsCreated && VillageManager.Instance.MyVillageInitialized, 60);
        var home = MyCharacterContextManager.Instance.CityPosition;
        var fog = FogManager.Instance.FogData;
        var edge = home;
        while (fog.IsIndexVisible(FogData.IndexAt(edge)))
            edge.X += FogData.FogSize;
        Show("edge", edge, 520);
        Show("within", new Vector2(6900, 5600), 520);
        Show("middle", edge, 1500);
        Show("icons", edge, 3000);
        Show("far", home, 6000);
        Show("farther", home, 20_000);
        Show("plan", new Vector2(4000, 4000), 93_000);
        var sky = Runtime
            .Scenes.All.SelectMany(static scene => scene.Roots)
            .SelectMany(root => root.FindAllBelow<FieldEnvironment>())
            .First();
        (sky.SampleMode, sky.FixedSampleValue) = (FieldEnvironment.AmbientColorSampleMode.Fixed, Midnight);
        Show("night", edge, 700);
        Show("night_plan", new Vector2(4000, 4000), 93_000);
    }

    private void Show(string name, Vector2 place, float distance)
    {
        CameraManager.Instance.DistanceFromViewPoint = distance;
        CameraManager.Instance.SetViewPointOnField(place, teleport: true);
        Wait(2);
        Picture($"fog/{name}");
    }
}
