/*
 * Presses a realm with endless requests, nameless connections, unfounded accounts and unconfirmed
 * messages, and checks that it cuts them off or forgets them while others are still served.
 * `NewcomersChoose` makes a new account's login halt at `SC_NEED_CREATE_ACCOUNT`. `Ask` brings a
 * client to that halt, and `Found` goes on from there until the city exists. The constructor
 * starts the realm for each test, and `Dispose` ends it before it throws the collected faults.
 */
using System.Diagnostics;
using System.Net.Sockets;
using System.Text;
using NetworkMessage;
using Realm;
using Xunit;

namespace Tests.Realm;

/// <summary>Tests that clients without an account or a city can use up next to nothing of the realm's memory and time.</summary>
[Collection(nameof(RealmHost))]
public sealed class StrangerTests : IDisposable
{
    /// <summary>
    /// Filled by the realm's log callback and read by a test, so both lock it.
    /// </summary>
    private readonly List<string> _log = [];
    private readonly RealmFaults _faults = new();
    private readonly RealmHost _realm;

    /// <summary>
    /// Port 0 lets the system pick a free port, which the tests then read from `_realm.ConfigPort`.
    /// </summary>
    public StrangerTests() =>
        _realm = new RealmHost(
            new RealmOptions
            {
                ConfigPort = 0,
                NewcomersChoose = true,
                Failed = _faults.Add,
                Log = text =>
                {
                    lock (_log)
                        _log.Add(text);
                },
            }
        );

    public void Dispose()
    {
        _realm.Dispose();
        _faults.ThrowIfAny();
    }

    /// <summary>
    /// The cases never end the request line, a header, and an announced body of 9,999,999 bytes.
    /// </summary>
    [Theory]
    [InlineData("GET /")]
    [InlineData("GET / HTTP/1.1\r\nName: ")]
    [InlineData("GET / HTTP/1.1\r\nContent-Length: 9999999\r\n\r\n")]
    public void An_endless_request_is_refused_before_it_fills_the_memory(string beginning)
    {
        using var client = new TcpClient("127.0.0.1", _realm.ConfigPort) { SendTimeout = 30_000, ReceiveTimeout = 30_000 };
        var stream = client.GetStream();
        stream.Write(Encoding.ASCII.GetBytes(beginning));
        var letters = new byte[64 * 1024];
        Array.Fill(letters, (byte)'x');
        var sent = 0L;
        try
        {
            // Tries to send 100 MiB. A write fails with an `IOException` once the realm has closed
            // the connection, which is the hoped-for end of the loop.
            for (; sent < 100 << 20; sent += letters.Length)
                stream.Write(letters);
        }
        catch (IOException) { }
        // `sent` counts whole writes, including bytes that only reached the sockets' buffers, so
        // the bound of 20 MiB is looser than what the realm itself may read.
        Assert.InRange(sent, 0, 20 << 20);
    }

    /// <summary>
    /// The body has 6 bytes but 3 characters: 1 for `a`, 2 for `ä` and 3 for `€`. Counting
    /// characters would make the realm wait for more. The header's small letters and the query
    /// after `/echo` must not matter either.
    /// </summary>
    [Theory]
    [InlineData("GET /server_config/ HTTP/1.1\r\n\r\n", "", "127.0.0.1")]
    [InlineData("POST /echo?x=1 HTTP/1.1\r\ncontent-length: 6\r\n\r\na", "ä€", "aä€")]
    public void A_request_is_read_whole_also_in_pieces(string first, string rest, string answer)
    {
        _realm.Web.On("/echo", static request => request.Body);
        using var client = new TcpClient("127.0.0.1", _realm.ConfigPort) { NoDelay = true, ReceiveTimeout = 30_000 };
        // One byte per write, with `NoDelay` so that the system does not gather them; even a
        // single character arrives in parts.
        foreach (var letter in Encoding.UTF8.GetBytes(first + rest))
            client.GetStream().Write([letter]);
        // `ReadToEnd` returns only when the realm closes the connection after its answer.
        Assert.Contains(answer, new StreamReader(client.GetStream()).ReadToEnd());
    }

    [Fact]
    public void A_text_that_only_looks_like_a_form_takes_no_longer_than_its_length()
    {
        var started = Stopwatch.GetTimestamp();
        // Each text has 5000 * 10 = 50,000 characters and 5000 places where a field seems to
        // begin. Searching from each of them to the end would take about 125 million steps per
        // text.
        for (var i = 0; i < 20; i++)
            Translate(string.Concat(Enumerable.Repeat("name=a\r\n\r\n", 5000)));
        Assert.InRange(Stopwatch.GetElapsedTime(started).TotalSeconds, 0, 3);
        Assert.Contains("a; b", Translate("--x\r\nContent-Disposition: form-data; name=q\r\n\r\na; b\r\n--x--\r\n"));

        string Translate(string body)
        {
            using var client = new TcpClient("127.0.0.1", _realm.ConfigPort) { ReceiveTimeout = 30_000 };
            var request = $"POST /language/translate/v2 HTTP/1.1\r\nContent-Length: {body.Length}\r\n\r\n{body}";
            client.GetStream().Write(Encoding.ASCII.GetBytes(request));
            return new StreamReader(client.GetStream()).ReadToEnd();
        }
    }

    [Fact]
    public void Who_logs_in_again_on_the_same_line_has_left()
    {
        using var client = Found(7);
        Assert.NotNull(_realm.Players.Single().Session);
        client.Send(new CS_GUEST_AUTH { clientInfo = new ClientInfo() });
        // `Found` has already taken the first `SC_LOGIN_END`, so this one belongs to the second
        // login.
        client.Await<SC_LOGIN_END>();
        Assert.Null(_realm.Players.Single().Session);
    }

    [Fact]
    public void Who_confirms_nothing_is_cut_off_before_it_fills_the_memory()
    {
        using var client = Found(7);
        // Kept in a local, because the player may have lost the session by the time it is checked
        // again.
        var session = _realm.Players.Single().Session!;
        Assert.True(session.CanResume(0));
        _realm.Post(() =>
        {
            for (var i = 0; i < 21_000; i++)
                _realm.Broadcast(new SC_CMD { message = "" });
        });
        // No such message is due. The wait reads what was sent before the cut and then fails on
        // the closed connection.
        Assert.ThrowsAny<Exception>(() => client.Await<SC_LOGIN_END>());
        Assert.False(session.CanResume(0));
    }

    [Fact]
    public void Accounts_without_a_city_and_nonsense_leave_nothing_behind()
    {
        using var gateway = new Client(_realm.GatewayPort, MessagePrefix.GC);
        for (var account = 1; account <= 3000; account++)
        {
            gateway.Send(
                new CG_AUTH
                {
                    publishserId = account,
                    bpToken = "any",
                    bpaCode = "",
                }
            );
            gateway.Await<GC_REGISTER_UTILITY>();
        }
        Assert.Empty(_realm.Part<Owners>().Tokens);
        Assert.False(_realm.Accounts.Has(1));

        using var game = new Client(_realm.GamePort, MessagePrefix.SC);
        for (var i = 0; i < 1000; i++)
            game.Send(new CS_PROFILE_VIEW());
        // The pong comes after the thousand requests sent before it on this connection, so the log
        // is read when they have been dealt with.
        game.Send(new CS_PING());
        game.Await<SC_PONG>();
        lock (_log)
            Assert.InRange(_log.Count, 1, 60);
    }

    [Fact]
    public void Who_waits_without_a_name_makes_room_for_others_and_players_stay()
    {
        using var player = Found(7);
        var strangers = Enumerable.Range(0, 300).Select(_ => new Client(_realm.GamePort, MessagePrefix.SC)).ToList();
        player.Send(new CS_PROFILE_VIEW());
        Assert.NotNull(player.Await<SC_PROFILE_VIEW>());
        strangers[^1].Send(new CS_PING());
        Assert.NotNull(strangers[^1].Await<SC_PONG>());
        // Either the send or the wait may fail on a closed connection. The first stranger has
        // waited longest and must go, while the last one and the player are still answered.
        Assert.ThrowsAny<Exception>(() =>
        {
            strangers[0].Send(new CS_PING());
            strangers[0].Await<SC_PONG>();
        });
        strangers.ForEach(static one => one.Dispose());
    }

    [Fact]
    public void One_account_founds_one_city_however_many_connections_ask()
    {
        // `ToList` brings all three to the choice before any of them founds the city; a later
        // login would find the city and not be asked.
        var all = Enumerable.Range(0, 3).Select(_ => Ask(7)).ToList();
        foreach (var one in all)
            one.Send(
                new CS_CREATE_ACCOUNT
                {
                    publisherId = 7,
                    civilType = (ECivilizationType)1,
                    characterName = "",
                }
            );
        // Awaits an answer on each connection, so the two that come too late must be refused and
        // not left waiting.
        Assert.Single(all, static one => one.Await<SC_CREATE_ACCOUNT>().result == EResultCS.Success);
        Assert.Single(_realm.Players);
        all.ForEach(static one => one.Dispose());
    }

    private Client Found(long account)
    {
        var client = Ask(account);
        client.Send(
            new CS_CREATE_ACCOUNT
            {
                publisherId = account,
                civilType = (ECivilizationType)1,
                characterName = "",
            }
        );
        client.Await<SC_LOGIN_END>();
        return client;
    }

    // Logs in up to the choice of a civilization, and returns the connection.
    private Client Ask(long account)
    {
        var client = Client.Enter(account, Client.Ask(_realm.GatewayPort, account));
        client.Await<SC_NEED_CREATE_ACCOUNT>();
        return client;
    }
}
