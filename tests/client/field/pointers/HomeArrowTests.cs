/*
 * Swings the camera a little to and fro around the home city and checks that the arrow pointing
 * home does not keep jumping between places on the screen.
 */
using System.Numerics;
using Engine;
using Xunit;

namespace Verdanth.Tests;

public sealed class HomeArrowTests : WarTest
{
    /// <summary>In these directions the main screen's panels and the city's neighbours are in the arrow's way.</summary>
    [Fact]
    public void The_arrow_home_keeps_its_place_while_its_direction_hardly_changes()
    {
        foreach (var degrees in new[] { 216, 340, 348, 356 })
        {
            LookFrom(degrees);
            Runtime.Run(1, 1 / 30.0);
            var arrow = UIManager.Instance.IndicatorCanvas.Owner.FindBelow<UIVillageIndicatorDataWidget>()!;
            var (place, leaps) = (arrow.Place, 0);
            for (var i = 0; i < 8; i++)
            {
                // For 216 degrees the view alternates between 217.5 and 214.5. A shift of more
                // than 70 between two looks counts as a leap, and 2 in 8 are allowed.
                LookFrom(degrees + (i % 2 == 0 ? 1.5f : -1.5f));
                Runtime.Run(0.6, 1 / 30.0);
                if (Vector2.Distance(arrow.Place, place) > 70)
                    leaps++;
                place = arrow.Place;
            }
            Assert.InRange(leaps, 0, 2);
        }
    }

    private static void LookFrom(float degrees)
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(degrees));
        CameraManager.Instance.DistanceFromViewPoint = 600;
        CameraManager.Instance.SetViewPointOnField(Home + 130 * new Vector2(cos, sin), teleport: true);
    }
}
