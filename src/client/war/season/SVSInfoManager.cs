namespace Verdanth;

/// <summary>The season in which kingdoms fight one another. None runs yet.</summary>
public sealed class SVSInfoManager : VanillaSingleton<SVSInfoManager>
{
    public int SeasonNumber => 0;

    public static NetworkMessage.EWorldType GetWorldType(int serverId) => NetworkMessage.EWorldType.Kingdom;

    public bool IsSvsServerColorSettingFinished(int serverId) => TerrainManager.Instance.KingdomColorIndices.ContainsKey(serverId);
}
