/*
 * Follows an alliance's markers on the plan through the moment when the player leaves it. The
 * whole game runs beside a realm, the fog is cleared so that it hides no marker, and the camera
 * goes far out before the markers are read. The state before leaving is kept in local variables
 * and compared with the state after it.
 */
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests the plan of the world for a player who has an alliance.</summary>
public sealed class PlanAllianceTests : BootTest
{
    protected override bool Grown => true;

    private static IEnumerable<FilterMapFieldObjectBase> Markers => FilterViewManager.Instance.FilterMapObjectList;

    [Fact]
    public void After_leaving_the_alliance_its_cities_change_colour_and_its_forts_stay_marked()
    {
        StartGame();
        StartRealm();
        Enter();
        Cheat("FogAllClear");
        CameraManager.Instance.DistanceFromViewPoint = 40000;
        Runtime.Run(5, 1 / 30d);
        var ally = Markers.First(static marker => marker.FilterViewData is { Legend: EFilterViewLegend.Default } place && place.IsAlly());
        // The same sprite is read again after leaving, so its marker has to be recoloured in
        // place.
        var icon = ally!.Owner.FindBelow<WorldSprite>()!;
        var friendly = icon.Banner;
        var forts = CountForts();

        Cheat("AllianceLeave");
        Runtime.Run(3, 1 / 30d);

        Assert.NotEqual(friendly, icon.Banner);
        Assert.Equal(forts, CountForts());
    }

    /// <summary>
    /// Needs markers that carry data, and counts forts whoever owns them.
    /// </summary>
    private static int CountForts() =>
        Markers.Count(static marker => marker.FilterViewData!.GetObjectType() == EFieldObjectType.AllianceBuilding);
}
