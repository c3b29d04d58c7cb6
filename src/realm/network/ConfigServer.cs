/*
 * Listens on the loopback address and sends each client the same prebuilt HTTP response, whatever
 * it asks for. The constructor starts the listener and the accept loop, which doesn't wait for a
 * client to be served before it accepts the next. Dispose ends that loop.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Realm;

/// <summary>Answers every version of the client with the same server configuration: this realm.</summary>
internal sealed class ConfigServer : IDisposable
{
    private const string Config = """{"serverip":"127.0.0.1","patchversion":"0","patchnumber":"0","servertype":"Test"}""";

    /// <summary>
    /// Content-Length counts characters, which equals the bytes sent only while Config is pure
    /// ASCII.
    /// </summary>
    private static readonly byte[] Answer = Encoding.ASCII.GetBytes(
        $"HTTP/1.1 200 OK\r\nContent-Type: application/json\r\nContent-Length: {Config.Length}\r\nConnection: close\r\n\r\n{Config}"
    );

    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(5);

    private readonly TcpListener _listener;
    private volatile bool _isOver;

    public ConfigServer(int port)
    {
        _listener = new TcpListener(IPAddress.Loopback, port);
        _listener.Start();
        // Read back from the socket, since for port 0 the system picks a free one.
        Port = ((IPEndPoint)_listener.LocalEndpoint).Port;
        Run();
    }

    public int Port { get; }

    private async void Run()
    {
        while (!_isOver)
        {
            try
            {
                Serve(await _listener.AcceptTcpClientAsync().ConfigureAwait(false));
            }
            catch (Exception e) when (e is SocketException or ObjectDisposedException)
            {
                // A failed accept is retried after a pause, so that repeated errors don't spin the
                // loop.
                if (!_isOver)
                    await Task.Delay(100).ConfigureAwait(false);
            }
        }
    }

    private static async void Serve(TcpClient client)
    {
        using (client)
        using (var limit = new CancellationTokenSource(Patience))
        {
            try
            {
                var stream = client.GetStream();
                using var reader = new StreamReader(stream, Encoding.ASCII, leaveOpen: true);
                // Skips the request up to the blank line after its headers, or to the end of the
                // stream.
                while (await reader.ReadLineAsync(limit.Token).ConfigureAwait(false) is { Length: > 0 }) { }
                await stream.WriteAsync(Answer, limit.Token).ConfigureAwait(false);
            }
            // Whoever hangs up early gets nothing.
            catch (Exception e) when (e is IOException or OperationCanceledException) { }
        }
    }

    public void Dispose()
    {
        // Set before the listener closes, so that the accept this breaks off ends the loop.
        _isOver = true;
        _listener.Dispose();
    }
}
