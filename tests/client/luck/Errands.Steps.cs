using System.Numerics;
using Engine;
using NetworkMessage;
using OBase.Network;

namespace Verdanth.Luck;

/// <summary>
/// The steps that errands are made of. A step does nothing when it does not find what it needs, since earlier random acts may have changed
/// the city and the map.
/// </summary>
internal sealed partial class Errands
{
    private IEnumerable<FieldObjectData> MapObjects => ground.World.Feature<Realm.MapFeature>().Objects;

    private Action Cheat(params string[] lines) => () => ground.Cheat(lines);

    private Action Rest(double seconds) => () => ground.Run(seconds);

    // Runs code of the game directly, for what would take a player too long to reach by buttons.
    private Action Call(Action action) => action + Rest(1);

    private Action Go(string shortcut) => Call(() => ShortcutManager.Instance.StartShortcut(shortcut)) + Rest(0.5);

    private Action Select(EBuildingType type) => Go($"SelectDesignatedBuilding({type})") + Rest(1);

    private Action Send(INetworkSerializable message) => () => ground.InRealm(player => player.Send(message));

    private Action Refuse<TRequest>(EResultCS reason) => () => ground.Refusal = (typeof(TRequest), reason);

    private Action ShowItem(string id, int amount = 3) =>
        Cheat($"ItemCreate {id} {amount}")
        + Call(() =>
        {
            if (Sight.IsLoggedIn && InventoryManager.Instance.GetItemListById(id) is [var stack, ..])
                UIInventoryPopup.Open(stack);
        });

    // Taps objects one after another. Each is named by a part of its name or by the end of its path. Scrolls lists to find them.
    private Action Press(params string[] names) =>
        () =>
        {
            foreach (var name in names)
            {
                if (Await(name) is { } target)
                    Fingers.Tap(target);
                else
                    Log.Info(
                        $"[Errand] no {name} in {Sight.Top}: {string.Join(' ', Sight.Reachable<ITakesClick>().Except(Sight.MainButtons).Select(ShortPath).Distinct())}"
                    );
                ground.Run(0.8);
            }
        };

    // Taps the rows of a list one after another until `button` appears, and then taps that. `back` is for rows that open a window: Escape
    // closes it before the next row.
    private Action PressBehind(string row, string button, bool back = false) =>
        () =>
        {
            for (var tries = 0; tries < 40 && Find(button) is null && Find(row) is { } next; tries++)
            {
                Fingers.Tap(next);
                ground.Run(0.5);
                if (back && Find(button) is null)
                    Keys.Press(Key.Escape);
                if (next.IsAlive() && next.FindAbove<ScrollView>() is { } list && tries % 3 == 2)
                    list.Place = new Vector2(random.NextSingle());
                ground.Run(0.3);
            }
            Press(button)();
        };

    private Action SlideToStart() =>
        Call(() =>
        {
            if (Sight.UI?.GetLastOpenedPopup()?.FindBelow<Slider>()?.Owner.Rect?.OnScreen is { } area)
                Fingers.Tap(area.Centre + new Vector2(1 - area.Size.X / 2, 0));
        });

    private static string ShortPath(SceneObject one) => $"{one.Parent?.Name}/{one.Name}";

    private Action Type(string text) => Call(() => Keys.Type(text));

    private Action Visit(EFieldObjectType type) => Visit(one => one.type == type);

    // Flies to one of the four nearest objects on the map that fit, and taps it.
    private Action Visit(Func<FieldObjectData, bool> fits) =>
        () =>
        {
            var home = MyCharacterContextManager.Instance.CityPosition;
            var near = MapObjects.Where(fits).OrderBy(one => Vector2.Distance(one.position, home)).Take(4).ToList();
            if (near.Count == 0)
                return;
            var aim = OneOf(near);
            ground.Cheat("FogAllClear");
            FlyTo(aim.position);
            if (Sight.IsLoggedIn && FieldObjectContextManager.Instance.GetFieldObject(aim.objectId) is { } found)
                TapGround(found.GetWorldPosition());
        };

    private Action Visit(Func<Vector2?> where) =>
        () =>
        {
            if (where() is not { } place)
                return;
            FlyTo(place);
            TapGround(place);
        };

    private void FlyTo(Vector2 place)
    {
        if (!Sight.IsLoggedIn)
            return;
        var where = new CameraSettingResource.CameraActionAdditionalParam(place, null);
        CameraSettingResource.Instance.TryCameraAction(CameraActionTargetType.CoordinateSearch, where).Forget();
        ground.Run(2.5);
    }

    private void TapGround(Vector2 place)
    {
        if (Lens.Main is { } lens)
            Fingers.Tap(lens.ToScreen(new Vector3(place, 0)));
        ground.Run(1);
    }

    // Waits a little for an object to appear, since a scene may still be changing or the camera still flying.
    private SceneObject? Await(string name)
    {
        var found = Find(name);
        for (var tries = 0; found is null && tries < 3; tries++)
        {
            ground.Run(0.8);
            found = Find(name);
        }
        return found;
    }

    private SceneObject? Find(string name)
    {
        var fitting = Sight
            .Shown<ITakesClick>()
            .FindAll(one => Names(one) || ShortPath(one).Contains(name, StringComparison.OrdinalIgnoreCase));
        foreach (var one in fitting.OrderBy(one => Names(one) ? random.Next(100) : 100 + random.Next(100)).Take(12).ToList())
        {
            if (one.IsAlive() && !Sight.IsReachable<ITakesClick>(one) && one.FindAbove<ScrollView>() is { } list)
            {
                list.ScrollToViewPosition(one);
                ground.Run(0.1);
            }
            if (one.IsAlive() && Sight.IsReachable<ITakesClick>(one))
                return one;
        }
        return null;

        bool Names(SceneObject one) => one.Path.EndsWith($"/{name}", StringComparison.OrdinalIgnoreCase);
    }

    private T OneOf<T>(IEnumerable<T> choices) => choices.ElementAt(random.Next(choices.Count()));
}
