namespace ClientNetwork;

/// <summary>Carries the choice of another character across the restart that it needs.</summary>
public static class StaticNetworkInfo
{
    public enum ELoginType
    {
        Default,

        /// <summary>To another character of the account.</summary>
        ChangeCharacter,

        /// <summary>To a new character on a chosen server.</summary>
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
