using System.Net;
using System.Text;
using DataCenter;

namespace Verdanth;

public enum EAzureRequestResult
{
    ESuccess,
    EFailed,
}

/// <summary>
/// Downloads the details of mails, and keeps them by their address. Never log such an address: anyone who has it can read the private
/// letter.
/// </summary>
public sealed class AzureBlobManager : VanillaSingleton<AzureBlobManager>
{
    private const int MaxRedirections = 3;

    // Redirections are followed by hand, so that each address is checked.
    private static readonly HttpClient Http = new(new HttpClientHandler { AllowAutoRedirect = false })
    {
        MaxResponseContentBufferSize = 4 << 20,
        Timeout = TimeSpan.FromSeconds(15),
    };

    private readonly Dictionary<string, string> _downloadedData = [];
    private readonly Dictionary<string, Task<EAzureRequestResult>> _activeRequests = [];

    /// <summary>
    /// Downloads a document. A running download is shared, and a failed one is started again. The task is cancelled when the game ends.
    /// </summary>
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

    /// <summary>Returns an empty text for a document that has not been downloaded.</summary>
    public string GetJsonString(string url) => _downloadedData.GetValueOrDefault(url, "");

    /// <summary>Downloads and reads a document. Returns null when one of these fails; the document can then be requested again.</summary>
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

    /// <summary>Removes a document that could not be read, so that the next request downloads it again.</summary>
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

    // Downloads a text on a background thread. Returns null after any failure.
    private async Task<string?> Fetch(Uri address, CancellationToken token)
    {
        try
        {
            for (var hop = 0; hop <= MaxRedirections && IsSecure(address); hop++)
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

    private static bool IsSecure(Uri address) => address is { Scheme: "https" } or { Scheme: "http", IsLoopback: true };
}
