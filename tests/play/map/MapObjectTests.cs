using System.Numerics;
using Engine;
using NetworkMessage;
using Verdanth;
using Xunit;

namespace Tests.Play;

/// <summary>Whatever a player taps on the map answers: with what it is, and with what can be done about it.</summary>
public sealed class MapObjectTests : GameTest
{
    private static CameraManager Camera => CameraManager.Instance;

    private static T? Nearest<T>(Func<T, bool> isWanted)
        where T : FieldObjectCommon =>
        Enumerable
            .Where(FieldObjectContextManager.Instance.FieldObjects.OfType<T>(), isWanted)
            .MinBy(one => Vector2.Distance(one.GetWorldPosition(), MyCharacterContextManager.Instance.CityPosition));

    // Taps the nearest of a kind, once there is one, and sees what comes up beside it.
    private void TapOne<T>(Func<T, bool> isWanted, string answer)
        where T : FieldObjectCommon
    {
        T? one = null;
        Until(() => (one = Nearest(isWanted)) is not null, 120, $"a {typeof(T).Name} to tap");
        Camera.SetViewPointOnField(one!.GetWorldPosition() + new Vector2(20, 5), teleport: true);
        Wait(1);
        // Who marches goes around what is in his way, and is tapped where he is seen.
        Tap(Lens.Main!.ToScreen(new Vector3(one.GetViewPoint(), 0)));
        Until(() => Seen(answer) is not null, what: $"{answer} beside {one.GetName()}");
        Wait(0.3);
        Picture($"map-objects/{answer}");
    }

    // A drag of the map closes a panel, and the next tap opens it again.
    private void TapTwice<T>(Func<T, bool> isWanted, string answer)
        where T : FieldObjectCommon
    {
        TapOne(isWanted, answer);
        Drag(new Vector2(300, 560), new Vector2(-60, 0));
        Until(() => Seen(answer) is null);
        TapOne(isWanted, answer);
    }

    private void TapMarch(string button)
    {
        Press(button);
        AwaitAnswer();
    }

    // Where it is about to enter a city, a tap means the city; and nobody attacks the beaten.
    private static bool IsOnOpenRoad(FieldObjectUserTroop troop) =>
        troop is { IsStay: false, CurrentTroopState: TroopState.Moving }
        && FieldObjectContextManager
            .Instance.FieldObjects.OfType<FieldObjectCity>()
            .Min(city => Vector2.Distance(city.GetWorldPosition(), troop.GetWorldPosition())) > 60;

    // A troop can be formed, or the player is told why not.
    private void AwaitAnswer()
    {
        Until(() => (Seen("Toast") ?? Seen("organize")) is not null || UIManager.Instance.GetLastOpenedPopup() is not null);
        if (Seen("organize") is not null)
            Press(Key.Escape);
        UIManager.Instance.CloseAll();
        Wait(3);
    }

    // The city is held, and a line shows where its troops would go.
    private void DragHomeToMonster()
    {
        var home = MyCharacterContextManager.Instance.CityPosition;
        var monster = FieldObjectContextManager
            .Instance.FieldObjects.OfType<FieldObjectNpcTroop>()
            .MinBy(one => Vector2.Distance(one.GetWorldPosition(), home))!;
        Camera.SetViewPointOnField((home + monster.GetWorldPosition()) / 2, teleport: true);
        Wait(1);
        var (from, to) = (Lens.Main!.ToScreen(new Vector3(home, 0)), Lens.Main!.ToScreen(new Vector3(monster.GetWorldPosition(), 0)));
        Fingers.Down(from);
        Wait(1);
        for (var i = 1; i <= 20; i++)
        {
            Fingers.Move(Vector2.Lerp(from, to, i / 20f));
            Runtime.Step();
        }
        Wait(0.3);
        Picture("map-objects/march");
        Fingers.Up();
        AwaitAnswer();
    }

    // A finger that rests on open ground marks the place. Escape closes the panel there, and only then asks whether to quit.
    private void RestOnOpenGround()
    {
        Cheat("FogAllClear");
        Camera.SetViewPointOnField(new Vector2(120, 4000), teleport: true);
        Wait(1);
        // A camp may have been pitched there.
        var place = new Vector2(80, 4000);
        while (Enumerable.Any(FieldObjectContextManager.Instance.FieldObjects, one => Vector2.Distance(one.GetWorldPosition(), place) < 25))
            place.X += 10;
        Fingers.Down(Lens.Main!.ToScreen(new Vector3(place, 0)));
        Wait(0.8);
        Fingers.Up();
        Until(() => Seen("UIEmptyFieldLayerPopup") is not null);
        Wait(0.3);
        Picture("map-objects/open-ground");
        Press(Key.Escape);
        Until(() => Seen("UIEmptyFieldLayerPopup") is null);
        Assert.Null(UIManager.Instance.GetLastOpenedPopup());
    }

    [Fact]
    public void Everything_on_the_map_answers_to_a_tap()
    {
        Until(() => VillageManager.IsCreated && VillageManager.Instance.MyVillageInitialized, 60);
        Camera.DistanceFromViewPoint = 600;
        Runtime.Run(2, 0.1);
        TapTwice<FieldObjectCity>(city => !city.IsMyCity, "UIFieldObjectCityLayerPopup");
        TapMarch("attack");
        TapTwice<FieldObjectGatherable>(_ => true, "UIFieldObjectGatherLayerPopup");
        TapMarch("gather");
        TapTwice<FieldObjectNpcTroop>(_ => true, "UIFieldObjectNpcTroopLayerPopup");
        TapMarch("attack");
        TapOne<FieldObjectUserTroop>(IsOnOpenRoad, "TroopBalloon");
        TapMarch("Attack");
        DragHomeToMonster();
        RestOnOpenGround();
        TapOne<FieldObjectCity>(city => city.IsMyCity, "UIFieldObjectCityLayerPopup");
        Press("enter");
        Until(() => LODViewResource.IsVillageView(Camera.CurrentLod));
    }
}
