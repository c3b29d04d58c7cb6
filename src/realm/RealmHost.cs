using System.Collections.Concurrent;
using System.Diagnostics;
using DataCenter;
using OBase.Network;

namespace Realm;

/// <summary>
/// A world of the local server: the gateway, game and utility servers on the loopback address, and the features behind them. All features
/// run on one thread.
/// </summary>
public sealed partial class RealmHost : IDisposable
{
    /// <summary>The id of the first world.</summary>
    public const int ServerId = 1;

    // Changes that follow each other quickly are saved together, but no reply waits longer than this for it.
    private static readonly TimeSpan LongestGathering = TimeSpan.FromMilliseconds(5);

    // Changes of which no player has been told are saved together after this time.
    private static readonly TimeSpan LongestUnsaved = TimeSpan.FromSeconds(30);

    // More ids than a world gives to new objects in that time.
    private const int MostUnsavedIds = 10_000;

    private readonly BlockingCollection<(RealmHost World, Action Action)> _work;
    private readonly Thread? _thread;
    private readonly Listener? _gatewayListener;
    private readonly Listener _gameListener,
        _utilityListener;
    private readonly List<Player> _players = [];
    private readonly GameServer _game;
    private readonly Keeper? _keeper;
    private readonly Days _days;
    private long _settled;
    private DateTimeOffset _saved;
    private int _messagesToCut;
    private bool _isCutSilent;

    public RealmHost(RealmOptions options, IEnumerable<Feature>? features = null)
        : this(options, features, null) { }

    private RealmHost(RealmOptions options, IEnumerable<Feature>? features, RealmHost? first)
    {
        Options = options;
        FirstWorld = first ?? this;
        Accounts = first?.Accounts ?? new(Part<Owners>);
        Outbox = first?.Outbox ?? new();
        _work = first?._work ?? [];
        Counters.LastId += (WorldId - 1) * IdsInWorld + (options.Grown ? IdsBeforeGrown : 0);
        Random = new Random(options.Seed);
        Tables = options.Tables ?? DataTables.Load(options.DataFolder);
        Ground = new Ground(Tables, options.DataFolder, MapIndex);
        Requests = new Requests(this);
        Web = new WebServer(Ask, () => Part<Damage>().Notice);
        Web.On(KeepingNotice.ReadPath, _ => Part<Damage>().Forget());
        Utility = new UtilityServer(this);
        Complaints = new Complaints(this);
        _game = new GameServer(this);
        Features = [.. features ?? Realm.Features.All()];
        _alarm = options.Clock.CreateTimer(_ => Ring(static () => { }), null, Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);
        _timers.Add(_alarm);
        _days = new Days(this);
        if (first is not null)
            _keeper = first._keeper;
        else if (options.KeepFile is { } file)
            _keeper = new Keeper(file, Log);
        var kept = _keeper?.Begin(this) ?? [];
        // Before a crash, players may have seen objects whose ids were not saved yet. No other object gets these ids.
        if (Part<Calendar>().Latest != default)
            Counters.LastId += MostUnsavedIds;
        _days.Begin();
        if (kept.Count > 0)
            Random = new Random(options.Seed + (int)Now.ToUnixTimeSeconds());
        foreach (var feature in Features)
            feature.Attach(this);
        foreach (var player in kept)
            Admit(player);

        if (options.ConfigPort is { } port)
            Web.Listen(port);
        _gameListener = new Listener(this, 0);
        _utilityListener = new Listener(this, 0);
        _gameListener.Run(MessagePrefix.CS, _game.Welcome);
        _utilityListener.Run(MessagePrefix.CU, Utility.Welcome);
        Every(TimeSpan.FromSeconds(10), _game.Sweep);
        if (first is not null)
            return;

        if (options.AccountFile is { } account)
            Accounts.Restore(account, Log);
        _gatewayListener = new Listener(this, options.GatewayPort);
        _gatewayListener.Run(MessagePrefix.CG, new Gateway(this).Welcome);
        _thread = new Thread(Work) { IsBackground = true, Name = "realm" };
        _thread.Start();
        // Waits until the realm's thread has caught up with the missed time and saved everything once, which takes longest the first time.
        using var isAwake = new ManualResetEventSlim();
        Post(isAwake.Set);
        isAwake.Wait();
    }

    public RealmOptions Options { get; }

    /// <summary>
    /// Random numbers, the same for the same seed. A world that was loaded from a file doesn't repeat those of its last run.
    /// </summary>
    public Random Random { get; }

    /// <summary>The design data, the same as the client's.</summary>
    public DataTables Tables { get; }

    /// <summary>The map's rivers, mountains, areas and fixed spots, and the ways between them.</summary>
    public Ground Ground { get; }
    public Requests Requests { get; }
    public IReadOnlyList<Feature> Features { get; }
    public int MapIndex { get; set; } = 1;

    /// <summary>The reply to every login while the realm is closed; Success while it is open.</summary>
    public EResultCS Refusal { get; set; } = EResultCS.Success;

    /// <summary>Why the worlds can't be saved; null when they can. Nobody can play until that is mended.</summary>
    internal string? KeepingFault { get; private set; }
    public int GatewayPort => FirstWorld._gatewayListener!.Port;
    public int ConfigPort => Web.Port;
    public int GamePort => _gameListener.Port;
    public int UtilityPort => _utilityListener.Port;

    /// <summary>All players with a character in this world, online or not.</summary>
    public IEnumerable<Player> Players => _players;

    /// <summary>
    /// A random online player; null when nobody is online. Computer-played neighbours act near this player, so that somebody sees it.
    /// </summary>
    public Player? Watcher => _players.Where(static player => player.IsOnline).OrderBy(_ => Random.Next()).FirstOrDefault();

    /// <summary>All online players, with guests from other worlds.</summary>
    public IEnumerable<Player> Onlookers => _game.Sessions.Select(static session => session.Player);

    /// <summary>The midnight, in UTC, at which the world's first day began.</summary>
    public DateTime Founded => Part<Calendar>().Founded;

    /// <summary>Takes what players pay, and gives them their rewards.</summary>
    public WalletFeature Wallet => Feature<WalletFeature>();
    internal StatFeature Stats => Feature<StatFeature>();
    public MailFeature Mail => Feature<MailFeature>();
    public TimetableFeature Timetable => Feature<TimetableFeature>();

    /// <summary>Describes players and computer-played neighbours as others see them.</summary>
    public NeighbourFeature People => Feature<NeighbourFeature>();

    /// <summary>The alliances and their members.</summary>
    public AllianceFeature Alliances => Feature<AllianceFeature>();

    public WebServer Web { get; }
    public Cheats Cheats { get; } = new();

    internal Parts Parts { get; } = new();

    /// <summary>The data about the chunks of the map, by the chunks' numbers, which begin with 1.</summary>
    internal Dictionary<long, Parts> Chunks { get; } = [];

    /// <summary>All data about the world, its map's chunks and its players, by the owners of `KeptPlace`.</summary>
    internal IEnumerable<(long Owner, Parts Parts)> AllParts =>
        Chunks
            .Select(static chunk => (-chunk.Key, chunk.Value))
            .Concat(_players.Select(static player => (player.CharacterId, player.Parts)))
            .Prepend((0, Parts));

    internal Counters Counters => Part<Counters>();
    internal Accounts Accounts { get; }
    internal Outbox Outbox { get; }
    internal UtilityServer Utility { get; }
    internal Complaints Complaints { get; }
    internal TrafficMeter? Meter => Options.Meter;

    /// <summary>Returns the feature of this type.</summary>
    public T Feature<T>()
        where T : Feature => Features.OfType<T>().First();

    /// <summary>Returns the record of an amount of items, currency or the like; null when no table has the id.</summary>
    public StuffData? ToStuff(EStuffType type, string id, long amount) => Stuff.ToRecord(Tables.CustomLoaders.Loaders, type, id, amount);

    /// <summary>Returns a new id, which no other object of this world has.</summary>
    public ObjectIdType NextId() => new(++Counters.LastId);

    /// <summary>
    /// Returns the object in which a feature holds its data about the world. Objects of classes marked `[Kept]` are saved.
    /// </summary>
    public T Part<T>()
        where T : class, new() => Parts.Get<T>();

    /// <summary>Returns the data about one chunk of the map.</summary>
    internal Parts PartsOfChunk(long number)
    {
        if (!Chunks.TryGetValue(number, out var parts))
            Chunks[number] = parts = new Parts();
        return parts;
    }

    /// <summary>Tells every feature what a player has done. Call it after the player's data has changed.</summary>
    public void Raise(Player player, DeedKind kind, long amount = 1, string subject = "", int level = 0)
    {
        if (amount <= 0)
            return;
        var deed = new Deed(kind, amount, subject, level);
        foreach (var feature in Features)
            feature.Hear(player, deed);
    }

    /// <summary>
    /// Returns the character that the account plays in this world; null when it has none, or is about to begin a new one.
    /// </summary>
    public Player? PlayerOf(long accountId)
    {
        var chosen = Accounts.ChosenBy(accountId);
        return _players.Find(player => player.AccountId == accountId && (chosen == Accounts.AnyCharacter || chosen == player.CharacterId));
    }

    /// <summary>Ends a player's session, so that the client has to log in again.</summary>
    internal void SendAway(Player player) => _game.End(player);

    public Player CreatePlayer(long accountId, string name, ECivilizationType civilization, ELanguageType language = ELanguageType.en)
    {
        var settler = language == ELanguageType.ko ? "정착민" : "Settler";
        var player = new Player(NextId().objectId, accountId, name.Length > 0 ? name : $"{settler}{++Counters.Guests}")
        {
            Language = language,
        };
        player.Part<Character>().Civilization = civilization > ECivilizationType.None ? civilization : (ECivilizationType)1;
        Accounts.Settle(accountId, player.CharacterId);
        Admit(player);
        return player;
    }

    // Adds a player to the world. Each feature's `Create` is called once for a character, and `Return` at each later start of the realm.
    private void Admit(Player player)
    {
        _players.Add(player);
        foreach (var feature in Features)
        {
            if (player.Identity.Created.Add(feature.GetType().Name))
                feature.Create(player);
            else
                feature.Return(player);
        }
        if (!Options.Grown)
            return;
        foreach (var feature in Features)
            if (player.Identity.Grown.Add(feature.GetType().Name))
                feature.Grow(player);
    }

    /// <summary>Returns Success, or why the name can't be taken. Players may change the upper and lower case of their own names.</summary>
    internal EResultCS CheckName(string name, Player? renamed = null)
    {
        var longest = Tables.GeneralSettingCustomLoader.GetValue(EGeneralSetting.NicknameCharLen_Max);
        if (string.IsNullOrWhiteSpace(name) || name.Length > longest)
            return EResultCS.FailedInvalidCharacterName;
        var players = Players.Where(player => player != renamed || player.Name == name);
        var names = players.Select(static player => player.Name).Concat(Part<Neighbourhood>().All.Select(static one => one.Name));
        return names.Contains(name, StringComparer.OrdinalIgnoreCase) ? EResultCS.FailedCharacterNameDuplicated : Words.CheckName(name);
    }

    /// <summary>Runs the action on the realm's thread. Returns false when the realm has ended.</summary>
    public bool Post(Action action)
    {
        Meter?.Begin();
        try
        {
            _work.Add((this, action));
            return true;
        }
        catch (InvalidOperationException)
        {
            Meter?.End();
            return false;
        }
    }

    // Works out a reply on the realm's thread. It is sent like all others: after the changes behind it have been saved.
    private Task<string?> Ask(Func<string?> question)
    {
        var answer = new TaskCompletionSource<string?>(TaskCreationOptions.RunContinuationsAsynchronously);
        Post(() =>
        {
            var text = question();
            Outbox.Add(() => answer.SetResult(text));
        });
        return answer.Task;
    }

    /// <summary>Sends a message to all online players.</summary>
    public void Broadcast(INetworkSerializable message)
    {
        foreach (var session in _game.Sessions)
            if (session.IsLoggedIn)
                session.Send(message);
    }

    /// <summary>Ends all sessions, and refuses logins until `Refusal` is set back to Success.</summary>
    internal void Close()
    {
        Refusal = EResultCS.FailedServerNotOpen;
        _game.Close();
    }

    /// <summary>Cuts all connections without telling the clients, like a network failure. For tests.</summary>
    public void CutConnections() =>
        Post(() =>
        {
            foreach (var session in _game.Sessions)
                session.Cut();
        });

    /// <summary>
    /// Drops the message with this number, counted from now on, and cuts its connection; with `isSilent` the connection stays open, but
    /// sends nothing more. For tests.
    /// </summary>
    public void CutAt(int message, bool isSilent = false) => Post(() => (_messagesToCut, _isCutSilent) = (message, isSilent));

    /// <summary>Holds back all messages from clients until it is called with false, like a realm that hangs. For tests.</summary>
    public void Freeze(bool isFrozen) =>
        Post(() =>
        {
            IsFrozen = isFrozen;
            while (!IsFrozen && Unheard.TryDequeue(out var message))
                message();
        });

    internal bool IsFrozen { get; private set; }

    internal Queue<Action> Unheard { get; } = new();

    /// <summary>Makes saving fail, as on a full disk, until it is called with false. For tests.</summary>
    public void FillDisk(bool isFull) => Post(() => _keeper!.FillDisk(isFull));

    internal bool IsCutDue(out bool isSilent)
    {
        isSilent = _isCutSilent;
        return _messagesToCut > 0 && --_messagesToCut == 0;
    }

    public void Log(string text) => Options.Log(text);

    internal void LogFault(string what, Exception fault)
    {
        Log($"{what} failed: {fault}");
        Options.Failed?.Invoke(fault);
    }

    internal void LogTraffic(string direction, INetworkSerializable message)
    {
        if (Options.LogTraffic)
            Log($"{direction} {message}");
    }

    private void Work()
    {
        DataContext.TablesOfThread = Tables;
        foreach (var (world, action) in _work.GetConsumingEnumerable())
        {
            world.LiveOn();
            world.Guard("Work on the realm's thread", action);
            Settle();
            Meter?.End();
        }
        if (!_isDead)
            Keep(isLast: true);
        _keeper?.Dispose();
    }

    private void Settle()
    {
        if (_work.Count > 0 && Stopwatch.GetElapsedTime(_settled) < LongestGathering)
            return;
        var isDue = Outbox.NeedsSaving || KeepingFault is not null || Now - _saved > LongestUnsaved;
        var fault = isDue && !_isDead ? Keep() : null;
        if (_isDead)
        {
            Outbox.Drop();
            return;
        }
        if (fault != KeepingFault)
            Log(fault is null ? "The worlds can be kept again." : $"The worlds cannot be kept: {fault}");
        KeepingFault = fault;
        // While the worlds can't be saved, all players are disconnected: what they did would be lost.
        if (fault is not null)
            foreach (var world in RunningWorlds)
            {
                world._game.Close();
                world.Utility.Close();
            }
        Outbox.Release();
        _settled = Stopwatch.GetTimestamp();
        _keeper?.CopyIfDue();
    }

    // Saves the worlds. Returns null, or why they can't be saved.
    private string? Keep(bool isLast = false)
    {
        _saved = Now;
        try
        {
            return _keeper?.Keep([.. RunningWorlds], isLast);
        }
        catch (Exception e)
        {
            // Logged once, since saving is tried again after each piece of work.
            if (e.Message != KeepingFault)
                LogFault("Keeping the worlds", e);
            return e.Message;
        }
    }

    public void Dispose()
    {
        StopListening();
        Post(() =>
        {
            foreach (var world in RunningWorlds.Reverse())
            {
                world.StopListening();
                foreach (var session in world._game.Sessions)
                    session.End();
            }
            _work.CompleteAdding();
        });
        _thread?.Join(TimeSpan.FromSeconds(5));
    }

    private void StopListening()
    {
        foreach (var timer in _timers)
            timer.Dispose();
        Web.Dispose();
        _gatewayListener?.Dispose();
        _gameListener.Dispose();
        _utilityListener.Dispose();
    }
}
