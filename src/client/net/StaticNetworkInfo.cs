namespace ClientNetwork;

/// Carries the choice of another character across the restart that it needs.
public static class StaticNetworkInfo
{
    public enum ELoginType
    {
        Default,
        /// To another character of the account.
        ChangeCharacter,
        /// To a new character on a chosen server.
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
