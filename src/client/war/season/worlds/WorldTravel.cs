using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>The way to a place that a line of chat or a mail names.</summary>
public static class WorldTravel
{
    /// <summary>Closes all windows, and flies there or begins a visit of that world.</summary>
    public static void GoTo(int worldId, Vector2 place, CameraActionTargetType flight)
    {
        UIManager.Instance.CloseAll();
        var worlds = SocialServerManager.Instance;
        var isMine = MyCharacterContextManager.Instance.IsMyWorld(worldId);
        var isVisit = worlds.SocialState == SocialServerManager.ESocialState.Visit;
        if (worldId == worlds.CurrentWorldId.Value || isMine && !isVisit)
            CameraSettingResource
                .Instance.TryCameraAction(flight, CameraSettingResource.CameraActionAdditionalParam.Create(place))
                .Forget();
        else if (isMine)
            worlds.ReturnWorld(place);
        else
            worlds.StartVisitServer(worldId, place);
    }
}
