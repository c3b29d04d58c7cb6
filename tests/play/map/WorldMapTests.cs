/*
 * Zooms out from the city with the wheel and then by set distances, taking a picture at each
 * height. The canvases of the main screen are switched off in between, so that the later pictures
 * show the map alone.
 */
using System.Numerics;
using Engine;
using NetworkMessage;
using Verdanth;
using Xunit;

namespace Tests.Play;

/// <summary>The map around the player's city in a real window, from the city to the plan of the world.</summary>
public sealed class WorldMapTests : GameTest
{
    private static CameraManager Camera => CameraManager.Instance;

    [Fact]
    public void Around_the_city_lies_the_map()
    {
        Until(() => VillageManager.IsCreated && VillageManager.Instance.MyVillageInitialized, 60);
        var distance = Camera.DistanceFromViewPoint;
        Wheel(new Vector2(800, 300), -4);
        Wait(0.5);
        // The range is relative to the distance before the wheel turned, so the test does not
        // depend on the starting zoom.
        Assert.InRange(Camera.DistanceFromViewPoint, distance * 1.5f, distance * 3);
        Camera.DistanceFromViewPoint = 900;
        Wait(1);
        Picture("world/screen");
        // What the main screen shows lies over the map.
        foreach (
            var canvas in Runtime
                .Scenes.All.Append(Runtime.Scenes.Persistent)
                .SelectMany(scene => scene.Roots)
                .SelectMany(root => root.FindAllBelow<Canvas>())
        )
            if (!canvas.SortingLayerName.Contains("Floating"))
                canvas.Enabled = false;
        foreach (var height in (float[])[320, 600, 1150, 2000, 9000, 40_000])
        {
            Camera.DistanceFromViewPoint = height;
            Runtime.Run(2, 0.1);
            // Padding to five digits keeps the pictures in order of height: 320 becomes
            // world/00320.
            Picture($"world/{height:00000}");
            Console.WriteLine(
                $"{height}: {FieldObjectManager.Instance.FieldObjects.Count} views, {WorldView.Current.Shown} drawn, {FieldObjectContextManager.Instance.FieldObjects.Count()} known"
            );
        }
        // Checked after the last round, so views must still exist at a height of 40,000.
        Assert.NotEmpty(FieldObjectManager.Instance.FieldObjects);
    }
}
