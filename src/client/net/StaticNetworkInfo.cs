namespace ClientNetwork;

/// <summary>Keeps the player's choice of another character while the game restarts for it.</summary>
public static class StaticNetworkInfo
{
    public enum ELoginType
    {
        Default,

        /// <summary>Log in with another character of the account.</summary>
        ChangeCharacter,

        /// <summary>Log in with a new character on a chosen server.</summary>
        CreateCharacter,
    }

    public static ELoginType LoginType { get; set; }
    public static string CachedGatewayServerIP { get; set; } = "";
    public static long CachedCharacterId { get; set; }
    public static int CachedSocialServerId { get; set; }
    public static string CachedAccountId { get; set; } = "";

    public static void Reset()
    {
        LoginType = ELoginType.Default;
        CachedGatewayServerIP = CachedAccountId = "";
        CachedCharacterId = CachedSocialServerId = 0;
    }
}
