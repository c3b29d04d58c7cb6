/*
 * Gives the social walks their common start and their steps on the map. The constructor waits
 * until the city's scene stands, so a test begins on a screen that can be pressed.
 */
using System.Numerics;
using Engine;
using NetworkMessage;
using Verdanth;

namespace Tests.Play;

/// <summary>What the walks through chat, titles and worlds share. They begin in the grown city.</summary>
public abstract class SocialWalk : GameTest
{
    protected SocialWalk()
        : base(grown: true) => Arrive();

    protected static MyCharacterContextManager Me => MyCharacterContextManager.Instance;

    protected void Arrive()
    {
        Until(() => Seen("DefaultScene") is not null && !UISceneManager.Instance.IsSceneChanging, 60);
        Runtime.Run(3, 0.1);
    }

    protected void Look(string window, string picture)
    {
        Until(() => Seen(window) is not null, what: $"{window} is open");
        Runtime.Run(0.6, 0.05);
        Picture($"social/{picture}");
    }

    protected void CloseAll()
    {
        UIManager.Instance.CloseAll();
        Runtime.Run(0.5, 0.05);
    }

    /// <summary>Opens the panel of the nearest such thing around a place.</summary>
    protected T TapOnMap<T>(Vector2 around, Predicate<T> isWanted)
        where T : FieldObjectCommon
    {
        // The view first goes to the place, so that the things around it become known, and then to
        // the nearest wanted one, so that the tap in the middle of the screen can hit it.
        var camera = CameraManager.Instance;
        camera.Zoom(600, 0).Forget();
        camera.SetViewPointOnField(around, teleport: true);
        Runtime.Run(1.5, 0.1);
        // At least one thing must match, since the nearest is used without a check.
        var target = FieldObjectContextManager
            .Instance.FieldObjects.OfType<T>()
            .ToList()
            .FindAll(isWanted)
            .MinBy(one => Vector2.Distance(one.GetWorldPosition(), around))!;
        camera.SetViewPointOnField(target.GetWorldPosition(), teleport: true);
        Runtime.Run(1.5, 0.1);
        Tap(Lens.Main!.ToScreen(new Vector3(target.GetWorldPosition(), 0)));
        // Panels differ in their buttons, so either of these two names shows that one is open.
        Until(() => Seen("more") is not null || Seen("facts") is not null);
        Runtime.Run(0.5, 0.05);
        return target;
    }
}
