/*
 * Takes pictures of the map at noon unless a test changes the hour, with the fog cleared in the
 * constructor before each test. Show moves the camera through the base class's Look and saves the
 * picture. Fixed coordinates serve for scenery, while camps, troops and fights are searched among
 * the live field objects, nearest to the city first.
 */
using System.Numerics;
using Engine;
using NetworkMessage;
using Verdanth;
using Xunit;

namespace Tests.Play;

/// <summary>
/// The map as a player sees it, without fog: the same places each time, to judge its look by. They go to `pictures/land`.
/// </summary>
public sealed class LandPictures : MapPictures
{
    public LandPictures()
    {
        Cheat("FogAllClear");
        SetHour(Noon);
        // Until the area's name has faded.
        Look(Home, 520, seconds: 3);
    }

    /// <summary>
    /// Both properties are read anew on each use, so a wait on Fighters notices troops that join a
    /// fight later.
    /// </summary>
    private static IEnumerable<FieldObjectCommon> Known => FieldObjectContextManager.Instance.FieldObjects;
    private static List<FieldObjectUserTroop> Fighters =>
        Known.OfType<FieldObjectUserTroop>().ToList().FindAll(static one => one.IsInBattle);

    [Fact]
    public void From_the_city_to_the_whole_world()
    {
        Show("near", Home, 520);
        var camp = Known.OfType<FieldObjectGatherable>().MinBy(DistanceFromHome)!;
        // Looks 14 units beside the camp, so it is tapped off centre; its screen point is worked
        // out only after the camera has moved.
        Look(camp.GetWorldPosition() + new Vector2(14, 0), 450);
        Tap(Lens.Main!.ToScreen(new Vector3(camp.GetWorldPosition(), 0)));
        Wait(0.6);
        Picture("land/map_selected");
        // Drops the selection, which would otherwise show in the pictures that follow.
        Press(Key.Escape);
        Show("middle", Home, 1100);
        Show("alliance", new Vector2(4310, 3950), 1100);
        Show("icons", Home, 2000);
        Show("far", Home, 4500);
        Show("farther", Home, 14_000);
        Show("plan", new Vector2(4000, 4000), 93_000);
    }

    [Fact]
    public void Waters_mountains_and_lands()
    {
        Show("river_bridge", new Vector2(4128, 4452), 480);
        Show("coast", new Vector2(0, 4950), 950);
        Show("ridge_pass", new Vector2(3907, 2305), 1000);
        Show("forest", new Vector2(7300, 5100), 800);
        Show("desert", new Vector2(6960, 1800), 1100);
        Show("snow", new Vector2(1500, 7350), 1100);
    }

    [Fact]
    public void Night_battle_and_fire()
    {
        SetHour(Midnight);
        Show("night", Home, 520);
        SetHour(Noon);
        Cheat("CityRaid");
        Look(Home, 380);
        Wait(2);
        Picture("land/map_burning_city");
        Cheat("BattleStage", "1");
        // Waits for a fight within 90 units of the city, because MinBy below gives null when
        // nobody fights.
        Until(() => Fighters.Exists(static one => DistanceFromHome(one) < 90), 30);
        Show("battle", Fighters.MinBy(DistanceFromHome)!.GetWorldPosition(), 300);
        Show(
            "armies",
            Known
                .OfType<FieldObjectUserTroop>()
                .ToList()
                .FindAll(static one => one.IsMovingState)
                .MinBy(DistanceFromHome)!
                .GetWorldPosition(),
            450
        );
        Show("camp", Known.OfType<FieldObjectNpcTroop>().MinBy(DistanceFromHome)!.GetWorldPosition(), 320);
    }

    private void Show(string name, Vector2 place, float distance)
    {
        // Three seconds instead of the default two.
        Look(place, distance, seconds: 3);
        Picture($"land/map_{name}");
    }
}
