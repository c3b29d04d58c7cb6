namespace Verdanth;

/// <summary>Restarts the game with another character of the account.</summary>
public static class CharacterLogin
{
    public static void Change(long characterId, int serverId)
    {
        StaticNetworkInfo.CachedCharacterId = characterId;
        Restart(StaticNetworkInfo.ELoginType.ChangeCharacter, serverId);
    }

    public static void Create(int serverId) => Restart(StaticNetworkInfo.ELoginType.CreateCharacter, serverId);

    /// <summary>Restarts the game with the character played before, since no new one has been created.</summary>
    public static void GoBack(string? toast = null)
    {
        StaticNetworkInfo.Reset();
        NetworkRun.Current.Game.ReturnHome(null, 0, toast);
    }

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
