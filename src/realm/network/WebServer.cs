/*
 * Serves small HTTP requests on the loopback address, one per connection. `Listen` opens the port
 * and starts `Run`, which accepts clients and leaves each to its own `Serve`. There `Read` parses
 * the request, `Answer` picks the configuration or a route and has `_run` execute it, and the
 * resulting text goes out before the connection closes. A null at either step becomes a 404.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Realm;

/// <summary>An HTTP request. `Path` has no query.</summary>
public sealed record WebRequest(string Path, string Body);

/// <summary>The realm's web server. It sends the server configuration as JSON, and the pages and data that features add.</summary>
public sealed class WebServer : IDisposable
{
    private const string LengthHeader = "Content-Length:";
    /// <summary>
    /// `Read` tests for this size by equality, so it must be one that its buffer reaches by
    /// doubling: 1024, 2048, 4096, 8192, 16384.
    /// </summary>
    private const int LongestHead = 16 * 1024;
    private const int LongestBody = 64 * 1024;

    /// <summary>
    /// One limit for the whole exchange: reading, waiting for the handler and writing share it.
    /// </summary>
    private static readonly TimeSpan RequestTimeout = TimeSpan.FromSeconds(5);

    private readonly ConcurrentDictionary<string, Func<WebRequest, string?>> _routes = [];
    private readonly Func<Func<string?>, Task<string?>> _run;
    private readonly Func<KeepingNotice?> _keeping;
    private TcpListener? _listener;
    private volatile bool _isOver;

    /// <param name="run">Runs a handler on the realm's thread.</param>
    /// <param name="keeping">Returns what players are told of a damaged save file, together with the configuration; null for nothing.</param>
    internal WebServer(Func<Func<string?>, Task<string?>> run, Func<KeepingNotice?> keeping) => (_run, _keeping) = (run, keeping);

    /// <summary>The port that the server listens on; 0 when it doesn't run.</summary>
    public int Port { get; private set; }

    /// <summary>
    /// Adds a handler for all paths with this beginning. It runs on the realm's thread, and returns null for "not found".
    /// </summary>
    public void On(string beginning, Func<WebRequest, string?> answer) => _routes[beginning] = answer;

    public void Dispose()
    {
        // Set before the listener is disposed, so that `Run` sees it when its pending accept
        // fails, and ends instead of trying again.
        _isOver = true;
        _listener?.Dispose();
    }

    internal void Listen(int port)
    {
        _listener = new TcpListener(IPAddress.Loopback, port);
        _listener.Start();
        // Read back from the socket, because with port 0 the system chooses a free one.
        Port = ((IPEndPoint)_listener.LocalEndpoint).Port;
        Run(_listener);
    }

    private async void Run(TcpListener listener)
    {
        while (!_isOver)
        {
            try
            {
                // `Serve` returns at its first real wait, so a slow client doesn't hold up the
                // next one.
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
        using (var limit = new CancellationTokenSource(RequestTimeout))
        {
            try
            {
                var stream = client.GetStream();
                var request = await Read(stream, limit.Token).ConfigureAwait(false);
                // The time limit ends only the waiting here; a handler that has already begun
                // isn't stopped by it.
                var json = request is null ? null : await Answer(request).WaitAsync(limit.Token).ConfigureAwait(false);
                var status = json is null ? "404 Not Found" : "200 OK";
                // The first character decides: text that begins with `<` is sent as HTML, all else
                // as JSON, including the empty body of a 404.
                var kind = json is ['<', ..] ? "text/html; charset=utf-8" : "application/json";
                // The header counts bytes, not characters: "é" is one character but two bytes in
                // UTF-8.
                var length = Encoding.UTF8.GetByteCount(json ?? "");
                var answer = $"HTTP/1.1 {status}\r\nContent-Type: {kind}\r\n{LengthHeader} {length}\r\nConnection: close\r\n\r\n{json}";
                await stream.WriteAsync(Encoding.UTF8.GetBytes(answer), limit.Token).ConfigureAwait(false);
            }
            // The client may have disconnected early.
            catch (Exception e) when (e is IOException or OperationCanceledException) { }
        }
    }

    // Returns null when the request is invalid or too long.
    private static async Task<WebRequest?> Read(Stream stream, CancellationToken limit)
    {
        var bytes = new byte[1024];
        var count = 0;
        int head;
        while ((head = bytes.AsSpan(0, count).IndexOf("\r\n\r\n"u8)) < 0)
        {
            if (count == LongestHead)
                return null;
            if (count == bytes.Length)
                Array.Resize(ref bytes, 2 * count);
            var read = await stream.ReadAsync(bytes.AsMemory(count), limit).ConfigureAwait(false);
            if (read == 0)
                return null;
            count += read;
        }
        var lines = Encoding.Latin1.GetString(bytes, 0, head).Split("\r\n");
        // The request line must have exactly three parts, such as `GET /a HTTP/1.1`. A `LengthOf`
        // of -1 fails the range test as well.
        if (lines[0].Split(' ') is not [_, var target, _] || LengthOf(lines) is not (>= 0 and <= LongestBody and var length))
            return null;
        var body = new byte[length];
        // The last read may have taken in part of the body. With `head` 100, `count` 150 and
        // `length` 200, 46 bytes follow the four of the blank line, and 154 are still to be read.
        var early = Math.Min(length, count - head - 4);
        bytes.AsSpan(head + 4, early).CopyTo(body);
        // If the client stops short of the promised length, this throws an `EndOfStreamException`.
        // That is an `IOException`, so `Serve` drops the connection without an answer.
        await stream.ReadExactlyAsync(body.AsMemory(early), limit).ConfigureAwait(false);
        return new WebRequest(target.Split('?')[0], Encoding.UTF8.GetString(body));
    }

    private static int LengthOf(string[] lines)
    {
        var header = Array.Find(lines, static line => line.StartsWith(LengthHeader, StringComparison.OrdinalIgnoreCase));
        if (header is null)
            return 0;
        // `TryParse` accepts the space after the colon, so " 12" gives 12. No header means no
        // body, but an unreadable number gives -1.
        return int.TryParse(header[LengthHeader.Length..], out var length) ? length : -1;
    }

    private Task<string?> Answer(WebRequest request)
    {
        // Matches anywhere in the path, and comes before the routes, so a route can't take over
        // such a path.
        if (request.Path.Contains("/server_config/"))
            return _run(Configure);
        // Without a match the default pair has a null `Value`, and the call below returns null for
        // "not found".
        var route = _routes.FirstOrDefault(one => request.Path.StartsWith(one.Key, StringComparison.Ordinal)).Value;
        return _run(() => route?.Invoke(request));
    }

    private string Configure()
    {
        var config = new JsonObject
        {
            ["serverip"] = "127.0.0.1",
            ["patchversion"] = "0",
            ["patchnumber"] = "0",
            ["servertype"] = "Test",
        };
        // Asked anew for each request; without a notice the key is left out of the JSON
        // altogether.
        if (_keeping() is { } notice)
            config[KeepingNotice.Key] = JsonSerializer.SerializeToNode(notice);
        return config.ToJsonString();
    }
}
