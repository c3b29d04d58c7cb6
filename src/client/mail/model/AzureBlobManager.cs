using System.Net;
using System.Text;
using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

public enum EAzureRequestResult
{
    ESuccess,
    EFailed,
}

/// <summary>Downloads the long documents of mails, and keeps them by their address. An address opens a private letter: never log it.</summary>
public sealed class AzureBlobManager : VanillaSingleton<AzureBlobManager>
{
    private const int MostRedirections = 3;

    // Redirections are followed by hand, so that each address is checked.
    private static readonly HttpClient Http = new(new HttpClientHandler { AllowAutoRedirect = false })
    {
        MaxResponseContentBufferSize = 4 << 20,
        Timeout = TimeSpan.FromSeconds(15),
    };

    private readonly Dictionary<string, string> _downloadedData = [];
    private readonly Dictionary<string, Task<EAzureRequestResult>> _activeRequests = [];

    /// <summary>A download that is under way is shared; one that has failed is tried anew. The task is cancelled with the game.</summary>
    public Task<EAzureRequestResult> RequestData(string url)
    {
        if (_downloadedData.ContainsKey(url))
            return Task.FromResult(EAzureRequestResult.ESuccess);
        if (!Uri.TryCreate(url, UriKind.Absolute, out var address))
            return Task.FromResult(EAzureRequestResult.EFailed);
        if (_activeRequests.GetValueOrDefault(url) is not { IsCompleted: false })
            _activeRequests[url] = Download(url, address, Disposables.Token);
        return _activeRequests[url];
    }

    /// <summary>Empty for what has not been downloaded.</summary>
    public string GetJsonString(string url) => _downloadedData.GetValueOrDefault(url, "");

    /// <summary>Downloads and reads a document. Null when it does not come or cannot be read; it may be asked for again.</summary>
    public async Task<T?> GetDataFromJson<T>(string url)
        where T : SharedRecord
    {
        var token = Disposables.Token;
        await RequestData(url);
        var json = GetJsonString(url);
        var document = await FrameLoop.InBackground("a mail's document", () => MailJson.Read<T>(json));
        token.ThrowIfCancellationRequested();
        if (document is null)
            Forget(url);
        return document;
    }

    /// <summary>Drops a document that was of no use, so that the next request fetches it again.</summary>
    public void Forget(string url) => _downloadedData.Remove(url);

    private async Task<EAzureRequestResult> Download(string url, Uri address, CancellationToken token)
    {
        var text = await FrameLoop.InBackground("a mail's document", () => Fetch(address, token));
        token.ThrowIfCancellationRequested();
        _activeRequests.Remove(url);
        if (text is null)
            return EAzureRequestResult.EFailed;
        _downloadedData[url] = text;
        return EAzureRequestResult.ESuccess;
    }

    // Runs beside the frames. Null after any failure.
    private async Task<string?> Fetch(Uri address, CancellationToken token)
    {
        try
        {
            for (var hop = 0; hop <= MostRedirections && IsPrivateRoad(address); hop++)
            {
                using var reply = await Http.GetAsync(address, token).ConfigureAwait(false);
                if (reply.IsSuccessStatusCode)
                    return Encoding
                        .UTF8.GetString(await reply.Content.ReadAsByteArrayAsync(token).ConfigureAwait(false))
                        .TrimStart('\uFEFF');
                if (reply.StatusCode >= HttpStatusCode.BadRequest || !Uri.TryCreate(address, reply.Headers.Location, out var next))
                    return null;
                address = next;
            }
            return null;
        }
        catch (Exception e) when (e is HttpRequestException or OperationCanceledException or IOException)
        {
            return null;
        }
    }

    private static bool IsPrivateRoad(Uri address) => address is { Scheme: "https" } or { Scheme: "http", IsLoopback: true };
}
