using System.Text.Json;
using System.Text.Json.Nodes;

namespace Verdanth;

/// <summary>The server configuration for this version of the game: the gateway's address and the content's version.</summary>
public static class ClientData
{
    public enum EServerType
    {
        Test,
        Review,
        Live,
    }

    /// <summary>Versions of the program, its content, the network protocol and the shared types.</summary>
    public sealed record RevisionInfo(int ClientRevision, int ResourceRevision, int NetworkRevision, int SharedTypeRevision);

    private const string ConfigFolder = "com.brenwick.verdanth/server_config/";
    private const double DownloadLimitSeconds = 5;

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

    /// <summary>What has happened to the file that holds the player's city; null when all is well.</summary>
    public static KeepingNotice? Keeping => Current.Keeping;

    /// <summary>The web address below which the server configurations lie: the build's own, unless another was set.</summary>
    public static string ConfigBase
    {
        get => Current.ConfigBase ?? BuiltInResource.Instance.ConfigAddress;
        set => Current.ConfigBase = value;
    }

    /// <summary>The gateway's port on this computer, if the local servers could not take the usual one; else null.</summary>
    public static ushort? LocalPort { get; set; }

    /// <summary>True when the servers run on this computer.</summary>
    public static bool IsLocal => Uri.TryCreate(ConfigBase, UriKind.Absolute, out var address) && address.IsLoopback;

    /// <summary>
    /// Sets `LocalPort` as the local gateway's port, and the next one as the server configuration's. Does nothing in a build for other
    /// servers.
    /// </summary>
    public static void FindLocalServers()
    {
        if (LocalPort is not { } port || !IsLocal)
            return;
        ConfigBase = $"http://127.0.0.1:{port + 1}";
        NetworkManager.ConnectionInfo.GatewayPort = port;
    }

    /// <summary>From this size on, the player is asked before a download.</summary>
    public const int NeedAlertMB = 12;

    /// <summary>From this size on, a film is shown during a download.</summary>
    public const int NeedDownloadVideoPlayMB = 12;

    public static string GetConfigAddress() => $"{ConfigBase.TrimEnd('/')}/{ConfigFolder}{Device.Version}.json";

    /// <summary>Starts to fetch the configuration, for the next `DownloadServerConfig`.</summary>
    public static void ExpectServerConfig()
    {
        var address = GetConfigAddress();
        Current.ExpectedConfig = (address, Fetch(address).MayBeLeft());
    }

    /// <summary>
    /// Fetches the configuration and applies it. Returns false, and changes nothing, when that fails or takes longer than five seconds.
    /// </summary>
    public static async Task<bool> DownloadServerConfig()
    {
        var address = GetConfigAddress();
        try
        {
            var config = Current.ExpectedConfig is { } coming && coming.Address == address ? coming.Config : Fetch(address);
            Current.ExpectedConfig = null;
            ParseConfigJson(await config);
            Current.Fault = null;
            return true;
        }
        catch (Exception e) when (e is HttpRequestException or OperationCanceledException or JsonException or InvalidOperationException)
        {
            var fault = $"No server configuration from {address}: {e.Message}";
            // The start repeats the download until it works, so the same fault is logged only once.
            if (fault != Current.Fault)
                Log.Error(fault);
            Current.Fault = fault;
            return false;
        }
    }

    private static async Task<string> Fetch(string address)
    {
        // Only https or this computer can be trusted: the configuration decides where the account's token is sent.
        if (
            !Uri.TryCreate(address, UriKind.Absolute, out var uri)
            || !(uri.Scheme == "https" || uri is { Scheme: "http", IsLoopback: true })
        )
            throw new InvalidOperationException("its address must begin with https");
        using var limit = new CancellationTokenSource(TimeSpan.FromSeconds(DownloadLimitSeconds), GameClock.Provider);
        return await FrameLoop.InBackground("server configuration", () => Http.GetStringAsync(uri, limit.Token));
    }

    /// <summary>
    /// Reads the program's own versions. The content's version is newer when content has been downloaded since the build.
    /// </summary>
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

    /// <summary>Removes the notice about the saved city, and tells the server that the player has read it.</summary>
    public static async Task ForgetKeeping()
    {
        Current.Keeping = null;
        try
        {
            using var limit = new CancellationTokenSource(TimeSpan.FromSeconds(DownloadLimitSeconds), GameClock.Provider);
            var address = ConfigBase.TrimEnd('/') + KeepingNotice.ReadPath;
            await FrameLoop.InBackground("the notice was read", () => Http.GetStringAsync(address, limit.Token));
        }
        // If this request fails, the server sends the notice again at the next start.
        catch (Exception e) when (e is HttpRequestException or OperationCanceledException)
        {
            Log.Error($"{KeepingNotice.ReadPath}: {e.Message}");
        }
    }

    /// <summary>
    /// Applies the values of the configuration. Keys that are missing keep their old values, but `Keeping` becomes null without its key. A
    /// text that is no valid JSON changes nothing, and throws.
    /// </summary>
    public static void ParseConfigJson(string json)
    {
        if (JsonSerializer.Deserialize<Dictionary<string, JsonElement>>(json) is not { } file)
            return;
        var keeping = file.TryGetValue(KeepingNotice.Key, out var notice) ? notice.Deserialize<KeepingNotice>() : null;
        // Numbers are accepted with and without quotes.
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

        /// <summary>The download that `ExpectServerConfig` has started; null when there is none.</summary>
        public (string Address, Task<string> Config)? ExpectedConfig;

        /// <summary>Why the last download failed; null after a success.</summary>
        public string? Fault;
        public string GateWayServerIp = "127.0.0.1";
        public string BundleVersion = "0",
            BundleNumber = "0";
        public EServerType ServerType;
        public KeepingNotice? Keeping;
        public RevisionInfo Revision = new(0, 0, 0, 0);
    }
}
