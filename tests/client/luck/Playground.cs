using System.Text;
using ClientNetwork;
using DataCenter;
using Engine;
using NetworkMessage;
using OBase.Network;
using Realm;

namespace Verdanth.Luck;

/// <summary>
/// Runs the whole game with a grown city, and beside it a realm on the same clock, in which neighbours and allies act by themselves. Game
/// and realm can each be ended or killed and started again.
/// </summary>
internal sealed class Playground : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("luck").FullName;
    private readonly TrafficMeter _meter = new();
    private readonly DataTables _realmTables = DataTables.Load(Path.Combine(Game.ContentFolder, "data"));
    private readonly Host _host;
    private readonly int _seed;
    private double _earlierSeconds;
    private int _worlds;

    public Playground(Host host, int seed)
    {
        (_host, _seed) = (host, seed);
        StartGame(null);
        StartRealm();
    }

    private string KeepFile => Path.Combine(_folder, $"realm{_worlds}.db");
    private string DataFolder => Path.Combine(_folder, "data");

    public Runtime Runtime { get; private set; } = null!;
    public RealmHost Realm { get; private set; } = null!;

    /// <summary>Raised at the end of each frame.</summary>
    public event Action? FrameEnded;

    /// <summary>Seconds of the game's time since the first start, over all restarts of the program.</summary>
    public double Seconds => _earlierSeconds + Runtime.Clock.RealTime;

    /// <summary>The world of the player's current character. A new character may begin in another world than the first.</summary>
    public RealmHost World => Realm.RunningWorlds.FirstOrDefault(static world => PlayerIn(world) is not null) ?? Realm;

    /// <summary>The player's record in the realm; null while not logged in.</summary>
    public Player? Me => PlayerIn(World);

    /// <summary>How many requests the realm has received.</summary>
    public long Requests { get; private set; }

    /// <summary>Called with each request, on the realm's thread. When it returns true, the realm does not handle the request.</summary>
    public Func<Player, INetworkSerializable, bool>? Catch { get; set; }

    /// <summary>The next request of this class is refused for this reason, if its answer can tell a refusal. Null for none.</summary>
    public (Type Request, EResultCS Reason)? Refusal { get; set; }

    /// <summary>
    /// Runs the game for some seconds, in frames of `step` seconds. Stops when the game is quitting, as a real window does.
    /// </summary>
    public void Run(double seconds, double step = 0.1)
    {
        for (var end = Runtime.Clock.RealTime + seconds; Runtime.Clock.RealTime < end - 0.001 && !Runtime.IsQuitting; )
            Runtime.Run(Math.Min(step, end - Runtime.Clock.RealTime), step);
    }

    /// <summary>Changes the player's record on the realm's thread, and lets the game receive the messages about that.</summary>
    public void InRealm(Action<Player> action)
    {
        if (Me is not { } player)
            return;
        World.Post(() => action(player));
        Run(0.3);
    }

    /// <summary>Runs the realm's cheat commands. Each line is a command's name and its arguments.</summary>
    public void Cheat(params string[] lines)
    {
        foreach (var line in lines)
        {
            var words = line.Split(' ', 2);
            if (!Realm.Cheats.Names.Contains(words[0]))
                Log.Error($"The realm has no command {words[0]}");
            var cheats = World.Cheats;
            InRealm(player =>
            {
                try
                {
                    cheats.Run(player, words[0], words.ElementAtOrDefault(1) ?? "");
                }
                catch (CommandRefused) { }
            });
        }
    }

    /// <summary>
    /// Ends the realm, and starts it again after `awaySeconds`: with its saved world, or with an empty one if it `forgets`.
    /// </summary>
    public void RestartRealm(double awaySeconds, bool forgets)
    {
        Realm.Dispose();
        Run(awaySeconds);
        if (forgets)
            _worlds++;
        StartRealm();
    }

    /// <summary>
    /// Kills the realm without letting it save, and starts it again with what is on the disk. Returns null when the disk has all that
    /// players had been told, and otherwise a text on what is missing.
    /// </summary>
    /// <param name="awaySeconds">Seconds until the realm starts again.</param>
    /// <param name="unwritten">Kills the realm in the middle of a write, of which this many last bytes are missing; null kills it between two steps.</param>
    public string? KillRealm(double awaySeconds, int? unwritten)
    {
        Dictionary<KeptPlace, string> told = [],
            last = [];
        var left = Directory.CreateDirectory(Path.Combine(_folder, "left")).FullName;
        using var isDead = new ManualResetEventSlim();
        Realm.Die(
            () => told = Remember(),
            () =>
            {
                last = Remember();
                Copy(KeepFile, Path.Combine(left, "db"), 0);
                Copy(KeepFile + "-wal", Path.Combine(left, "log"), unwritten ?? 0);
                isDead.Set();
            },
            afterWrite: unwritten is not null
        );
        // The realm dies only when it writes something. A single change might be written before the realm is ready to die, so a client hears
        // of one every 50 ms.
        while (!isDead.Wait(TimeSpan.FromMilliseconds(50)))
            Realm.Post(() =>
            {
                Realm.Part<Counters>().Guests++;
                Realm.Outbox.Add(static () => { });
            });
        Realm.Dispose();
        // Ending the realm properly has also saved a copy of the world, which a killed realm would not have.
        File.Delete(KeepFile + ".copy1");
        File.Move(Path.Combine(left, "db"), KeepFile, overwrite: true);
        File.Move(Path.Combine(left, "log"), KeepFile + "-wal", overwrite: true);
        Run(awaySeconds);

        var found = WorldFile.Read(KeepFile).Parts.ToDictionary(static one => one.Key, static one => Encoding.UTF8.GetString(one.Value));
        var lost = told.Where(one => found.GetValueOrDefault(one.Key) != one.Value).Select(static one => one.Key.Part).ToList();
        var isLast = unwritten is not null && last.All(one => found.GetValueOrDefault(one.Key) == one.Value);
        StartRealm();
        return lost.Count == 0 || isLast ? null : $"A death has cost what was told: {string.Join(", ", lost)}";
    }

    /// <summary>Kills the game: after the restart its files are as they were at this moment.</summary>
    public void KillProgram()
    {
        var left = Path.Combine(_folder, "data-left");
        CopyFolder(DataFolder, left);
        RestartProgram(() =>
        {
            Directory.Delete(DataFolder, recursive: true);
            Directory.Move(left, DataFolder);
        });
    }

    /// <summary>Ends game and realm properly, and starts both with what they have saved. `meanwhile` is called between the two.</summary>
    public void RestartProgram(Action? meanwhile = null)
    {
        var now = GameClock.UtcNow;
        Runtime.Dispose();
        Realm.Dispose();
        meanwhile?.Invoke();
        _earlierSeconds = Seconds;
        StartGame(now.AddMinutes(1));
        StartRealm();
    }

    public void Dispose()
    {
        Runtime.Dispose();
        Realm.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    private static void Copy(string from, string to, int cutOff)
    {
        using var file = new FileStream(from, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
        var bytes = new byte[Math.Max(0, file.Length - cutOff)];
        file.ReadExactly(bytes);
        File.WriteAllBytes(to, bytes);
    }

    private static void CopyFolder(string from, string to)
    {
        Directory.CreateDirectory(to);
        foreach (var file in Directory.GetFiles(from))
            Copy(file, Path.Combine(to, Path.GetFileName(file)), 0);
        foreach (var folder in Directory.GetDirectories(from))
            CopyFolder(folder, Path.Combine(to, Path.GetFileName(folder)));
    }

    // Returns all saved data of the realm's worlds as text. Must be called on the realm's thread.
    private Dictionary<KeptPlace, string> Remember() =>
        Realm
            .RunningWorlds.SelectMany(static world => world.AllParts, static (world, one) => (world.WorldId, one.Owner, one.Parts))
            .SelectMany(
                static one => one.Parts.All.Where(KeptForm.IsKept),
                static (one, part) => (Place: new KeptPlace(one.WorldId, one.Owner, part.GetType().Name), Part: part)
            )
            .ToDictionary(static one => one.Place, static one => Encoding.UTF8.GetString(KeptForm.Write(one.Part)));

    private static Player? PlayerIn(RealmHost world) =>
        Sight.IsLoggedIn
            ? world.Players.FirstOrDefault(static one => one.CharacterId == MyCharacterContextManager.Instance.CharacterId)
            : null;

    private void StartGame(DateTime? start)
    {
        Runtime = Game.Start(
            new RuntimeOptions
            {
                Host = _host,
                HeldClock = true,
                BeforeStep = _meter.WaitForQuiet,
                Start = start,
                ContentFolder = Game.ContentFolder,
                DataFolder = DataFolder,
            }
        );
        Chance.Seed(_seed);
        Runtime.At(FrameStep.Draw, () => FrameEnded?.Invoke());
        NetworkRun.Current.Meter = _meter;
    }

    private void StartRealm()
    {
        DataContext.TablesOfThread = _realmTables;
        Realm = new RealmHost(
            new RealmOptions
            {
                Grown = true,
                IsLively = true,
                HasWars = true,
                Seed = _seed,
                ConfigPort = 0,
                Clock = GameClock.Provider,
                Meter = _meter,
                Log = HearRealm,
                KeepFile = KeepFile,
                Tables = _realmTables,
                DataFolder = Path.Combine(Game.ContentFolder, "data"),
            }
        );
        DataContext.TablesOfThread = null;
        Realm.Requests.Catch = Receive;
        GameServers.Use(Realm);
    }

    private bool Receive(Player player, INetworkSerializable request)
    {
        Requests++;
        if (Refusal is not var (kind, reason) || !kind.IsInstanceOfType(request))
            return Catch?.Invoke(player, request) == true;
        if (global::Realm.Requests.Refusal(MessageRegistry.Of(request), reason) is not { } refusal)
            return false;
        Refusal = null;
        player.Send(refusal);
        return true;
    }

    private static void HearRealm(string text)
    {
        if (text.Contains("Exception") || text.Contains("has no rules") || text.Contains("kept world"))
            Log.Error($"Realm: {text}");
    }
}
