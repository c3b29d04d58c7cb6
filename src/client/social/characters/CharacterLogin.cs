using Engine;

namespace Verdanth;

/// <summary>Ends the game and begins it anew as another character of the account.</summary>
public static class CharacterLogin
{
    public static void Change(long characterId, int serverId)
    {
        StaticNetworkInfo.CachedCharacterId = characterId;
        Restart(StaticNetworkInfo.ELoginType.ChangeCharacter, serverId);
    }

    public static void Create(int serverId) => Restart(StaticNetworkInfo.ELoginType.CreateCharacter, serverId);

    private static void Restart(StaticNetworkInfo.ELoginType type, int serverId)
    {
        var connection = NetworkRun.Current.ConnectionInfo;
        StaticNetworkInfo.LoginType = type;
        StaticNetworkInfo.CachedAccountId = connection.IdNameByPublisher;
        StaticNetworkInfo.CachedGatewayServerIP = connection.GatewayIp;
        StaticNetworkInfo.CachedSocialServerId = serverId;
        GameStarter.FlushGameState(FlushGameStateParam.Restart()).Forget();
    }
}
