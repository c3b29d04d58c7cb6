using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Realm;

/// <summary>A request over HTTP. The path is without its query.</summary>
public sealed record WebRequest(string Path, string Body);

/// <summary>Answers what is asked over HTTP, in JSON or with a page: the server configuration, and whatever features add.</summary>
public sealed class WebServer : IDisposable
{
    private const string Config = """{"serverip":"127.0.0.1","patchversion":"0","patchnumber":"0","servertype":"Test"}""";
    private const string LengthHeader = "Content-Length:";
    private const int LongestBody = 64 * 1024;

    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(5);

    private readonly ConcurrentDictionary<string, Func<WebRequest, string?>> _routes = [];
    private readonly RealmHost _realm;
    private TcpListener? _listener;
    private volatile bool _isOver;

    internal WebServer(RealmHost realm) => _realm = realm;

    /// <summary>0 for a realm that serves nothing over HTTP.</summary>
    public int Port { get; private set; }

    /// <summary>Answers all paths that begin so, on the realm's thread. Null is "not found".</summary>
    public void On(string beginning, Func<WebRequest, string?> answer) => _routes[beginning] = answer;

    public void Dispose()
    {
        _isOver = true;
        _listener?.Dispose();
    }

    internal void Listen(int port)
    {
        _listener = new TcpListener(IPAddress.Loopback, port);
        _listener.Start();
        Port = ((IPEndPoint)_listener.LocalEndpoint).Port;
        Run(_listener);
    }

    private async void Run(TcpListener listener)
    {
        while (!_isOver)
        {
            try
            {
                Serve(await listener.AcceptTcpClientAsync().ConfigureAwait(false));
            }
            catch (Exception e) when (e is SocketException or ObjectDisposedException)
            {
                if (!_isOver)
                    await Task.Delay(100).ConfigureAwait(false);
            }
        }
    }

    private async void Serve(TcpClient client)
    {
        using (client)
        using (var limit = new CancellationTokenSource(Patience))
        {
            try
            {
                var stream = client.GetStream();
                var request = await Read(stream, limit.Token).ConfigureAwait(false);
                var json = request is null ? null : await Answer(request).WaitAsync(limit.Token).ConfigureAwait(false);
                var status = json is null ? "404 Not Found" : "200 OK";
                var kind = json is ['<', ..] ? "text/html; charset=utf-8" : "application/json";
                var length = Encoding.UTF8.GetByteCount(json ?? "");
                var answer = $"HTTP/1.1 {status}\r\nContent-Type: {kind}\r\n{LengthHeader} {length}\r\nConnection: close\r\n\r\n{json}";
                await stream.WriteAsync(Encoding.UTF8.GetBytes(answer), limit.Token).ConfigureAwait(false);
            }
            // Whoever hangs up early gets nothing.
            catch (Exception e) when (e is IOException or OperationCanceledException) { }
        }
    }

    private static async Task<WebRequest?> Read(Stream stream, CancellationToken limit)
    {
        // One letter for each byte, since the length counts bytes.
        using var reader = new StreamReader(stream, Encoding.Latin1, leaveOpen: true);
        var first = await reader.ReadLineAsync(limit).ConfigureAwait(false);
        var length = 0;
        while (await reader.ReadLineAsync(limit).ConfigureAwait(false) is { Length: > 0 } header)
            if (
                header.StartsWith(LengthHeader, StringComparison.OrdinalIgnoreCase)
                && int.TryParse(header[LengthHeader.Length..], out var told)
            )
                length = told;
        if (first?.Split(' ') is not [_, var target, _] || length is < 0 or > LongestBody)
            return null;
        var body = new char[length];
        if (length > 0)
            await reader.ReadBlockAsync(body, limit).ConfigureAwait(false);
        return new WebRequest(target.Split('?')[0], Encoding.UTF8.GetString(Encoding.Latin1.GetBytes(body)));
    }

    private Task<string?> Answer(WebRequest request)
    {
        if (request.Path.Contains("/server_config/"))
            return Task.FromResult<string?>(Config);
        var route = _routes.FirstOrDefault(one => request.Path.StartsWith(one.Key, StringComparison.Ordinal)).Value;
        var answer = new TaskCompletionSource<string?>(TaskCreationOptions.RunContinuationsAsynchronously);
        _realm.Post(() =>
        {
            var text = route?.Invoke(request);
            _realm.Outbox.Add(() => answer.SetResult(text));
        });
        return answer.Task;
    }
}
