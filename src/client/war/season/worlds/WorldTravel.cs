using System.Numerics;

namespace Verdanth;

/// <summary>Leads the player to a position that a chat message or a mail names, in any world.</summary>
public static class WorldTravel
{
    /// <summary>
    /// Closes all windows. Then moves the camera to the position if its world is on the screen, and otherwise visits that world or returns
    /// home.
    /// </summary>
    public static void GoTo(int worldId, Vector2 place, CameraActionTargetType flight)
    {
        UIManager.Instance.CloseAll();
        var worlds = SocialServerManager.Instance;
        var isMine = MyCharacterContextManager.Instance.IsMyWorld(worldId);
        var isVisit = worlds.SocialState == SocialServerManager.ESocialState.Visit;
        if (worldId == worlds.CurrentWorldId.Value || isMine && !isVisit)
            FlyTo(place, flight).Forget();
        else if (isMine)
            worlds.ReturnWorld(place);
        else
            worlds.StartVisitServer(worldId, place);
    }

    /// <summary>Moves the camera to a position in the world on the screen. A full-screen interface that hides the map closes first.</summary>
    public static async Task FlyTo(Vector2 place, CameraActionTargetType flight)
    {
        await UISceneManager.Instance.ShowLand();
        await CameraSettingResource.Instance.TryCameraAction(flight, CameraSettingResource.CameraActionAdditionalParam.Create(place));
    }
}
