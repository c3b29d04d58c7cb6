using System.Text.Json;
using System.Text.Json.Nodes;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// What the server configuration says of this version of the game: where its gateway is, and which content belongs to it.
/// </summary>
public static class ClientData
{
    public enum EServerType
    {
        Test,
        Review,
        Live,
    }

    /// <summary>Of the program, its content and the protocol.</summary>
    public sealed record RevisionInfo(int ClientRevision, int ResourceRevision, int NetworkRevision, int SharedTypeRevision);

    private const string ConfigFolder = "com.brenwick.verdanth/server_config/";
    private const double LimitSeconds = 5;

    private static readonly HttpClient Http = new() { Timeout = Timeout.InfiniteTimeSpan, MaxResponseContentBufferSize = 1 << 16 };

    private static Values Current => Runtime.Part<Values>();

    public static string GateWayServerIp => Current.GateWayServerIp;
    public static string BundleVersion => Current.BundleVersion;

    [Listed]
    public static string BundleNumber => Current.BundleNumber;
    public static EServerType ServerType => Current.ServerType;

    public static RevisionInfo Revision
    {
        get => Current.Revision;
        internal set => Current.Revision = value;
    }

    /// <summary>What has happened to the file that keeps the player's city; null when all is well.</summary>
    public static KeepingNotice? Keeping => Current.Keeping;

    /// <summary>Below the address of this build, or of whoever starts the game.</summary>
    public static string ConfigBase
    {
        get => Current.ConfigBase ?? BuiltInResource.Instance.ConfigAddress;
        set => Current.ConfigBase = value;
    }

    /// <summary>The gateway's port on this computer, where the local servers have not taken the usual one.</summary>
    public static ushort? LocalPort { get; set; }

    /// <summary>The servers are those that run beside the game.</summary>
    public static bool IsLocal => Uri.TryCreate(ConfigBase, UriKind.Absolute, out var address) && address.IsLoopback;

    /// <summary>Looks for the local servers at their port. A build for other servers is left alone.</summary>
    public static void FindLocalServers()
    {
        if (LocalPort is not { } port || !IsLocal)
            return;
        ConfigBase = $"http://127.0.0.1:{port + 1}";
        NetworkManager.ConnectionInfo.GatewayPort = port;
    }

    /// <summary>From so many megabytes on, the player is asked before a download.</summary>
    public const int NeedAlertMB = 12;

    /// <summary>From so many megabytes on, a film shortens the wait for a download.</summary>
    public const int NeedDownloadVideoPlayMB = 12;

    public static string GetConfigAddress() => $"{ConfigBase.TrimEnd('/')}/{ConfigFolder}{Device.Version}.json";

    /// <summary>The configuration is asked for now, and taken over by the next `DownloadServerConfig`.</summary>
    public static void ExpectServerConfig()
    {
        var address = GetConfigAddress();
        Current.Coming = (address, Fetch(address).MayBeLeft());
    }

    /// <summary>
    /// Fetches the configuration and takes it over. False, with everything as it was, when it is not to be had within five seconds.
    /// </summary>
    public static async Task<bool> DownloadServerConfig()
    {
        var address = GetConfigAddress();
        try
        {
            var config = Current.Coming is { } coming && coming.Address == address ? coming.Config : Fetch(address);
            Current.Coming = null;
            ParseConfigJson(await config);
            Current.Fault = null;
            return true;
        }
        catch (Exception e) when (e is HttpRequestException or OperationCanceledException or JsonException or InvalidOperationException)
        {
            var fault = $"No server configuration from {address}: {e.Message}";
            // It is tried again and again.
            if (fault != Current.Fault)
                Log.Error(fault);
            Current.Fault = fault;
            return false;
        }
    }

    private static async Task<string> Fetch(string address)
    {
        // The answer decides where the account's token is sent.
        if (
            !Uri.TryCreate(address, UriKind.Absolute, out var uri)
            || !(uri.Scheme == "https" || uri is { Scheme: "http", IsLoopback: true })
        )
            throw new InvalidOperationException("its address must begin with https");
        using var limit = new CancellationTokenSource(TimeSpan.FromSeconds(LimitSeconds), GameClock.Provider);
        return await FrameLoop.InBackground("server configuration", () => Http.GetStringAsync(uri, limit.Token));
    }

    /// <summary>The program's own revisions. That of the content is newer where content has been fetched since.</summary>
    public static void UpdateRevision()
    {
        var resources = RevisionProvider.ResourceRevision;
        var file = Path.Combine(ORVEKApplication.persistentDataPath, "DeployConfig.json");
        try
        {
            if (File.Exists(file) && JsonNode.Parse(File.ReadAllText(file))?["resourceRevision"] is JsonValue told)
                resources = told.GetValue<int>();
        }
        catch (Exception e)
            when (e is IOException or UnauthorizedAccessException or JsonException or InvalidOperationException or FormatException)
        {
            Log.Error($"The content's revision cannot be read: {e.Message}");
        }
        Revision = new(RevisionProvider.ClientRevision, resources, RevisionProvider.NetworkRevision, RevisionProvider.SharedTypeRevision);
    }

    /// <summary>The player has read what has happened to the file.</summary>
    public static async Task ForgetKeeping()
    {
        Current.Keeping = null;
        try
        {
            using var limit = new CancellationTokenSource(TimeSpan.FromSeconds(LimitSeconds), GameClock.Provider);
            var address = ConfigBase.TrimEnd('/') + KeepingNotice.ReadPath;
            await FrameLoop.InBackground("the notice was read", () => Http.GetStringAsync(address, limit.Token));
        }
        // It is told once more, then.
        catch (Exception e) when (e is HttpRequestException or OperationCanceledException)
        {
            Log.Error($"{KeepingNotice.ReadPath}: {e.Message}");
        }
    }

    /// <summary>Takes over the keys that are there, all of them or none.</summary>
    public static void ParseConfigJson(string json)
    {
        if (JsonSerializer.Deserialize<Dictionary<string, JsonElement>>(json) is not { } file)
            return;
        var keeping = file.TryGetValue(KeepingNotice.Key, out var notice) ? notice.Deserialize<KeepingNotice>() : null;
        // A number counts like the same digits in quotes.
        var config = file.Where(static pair => pair.Value.ValueKind is JsonValueKind.String or JsonValueKind.Number)
            .ToDictionary(static pair => pair.Key, static pair => pair.Value.ToString());
        var values = Current;
        values.Keeping = keeping;
        values.GateWayServerIp = config.GetValueOrDefault("serverip") ?? values.GateWayServerIp;
        values.BundleVersion = config.GetValueOrDefault("patchversion") ?? values.BundleVersion;
        values.BundleNumber = config.GetValueOrDefault("patchnumber") ?? values.BundleNumber;
        if (config.TryGetValue("servertype", out var type))
            values.ServerType = Enum.TryParse<EServerType>(type, true, out var known) && Enum.IsDefined(known) ? known : EServerType.Test;
    }

    private sealed class Values : RuntimePart
    {
        public string? ConfigBase;

        /// <summary>Asked for ahead of the step that needs it.</summary>
        public (string Address, Task<string> Config)? Coming;

        /// <summary>Why the configuration was not to be had the last time.</summary>
        public string? Fault;
        public string GateWayServerIp = "127.0.0.1";
        public string BundleVersion = "0",
            BundleNumber = "0";
        public EServerType ServerType;
        public KeepingNotice? Keeping;
        public RevisionInfo Revision = new(0, 0, 0, 0);
    }
}
