using System.Collections.Concurrent;
using System.Diagnostics;
using DataCenter;
using NetworkMessage;
using OBase.Network;

namespace Realm;

/// <summary>
/// The local world: gateway, game and utility server on the loopback address, and the rules behind them. Everything but the sockets runs on
/// one thread.
/// </summary>
public sealed partial class RealmHost : IDisposable
{
    /// <summary>The number of the first world. Rules use `WorldId`.</summary>
    public const int ServerId = 1;

    // Pieces of work that come together are kept together, but no answer waits longer for the others.
    private static readonly TimeSpan LongestGathering = TimeSpan.FromMilliseconds(5);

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
        Counters.LastId += (WorldId - 1) * IdsInWorld;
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
        // The first work lives through what the worlds missed, and then looks at all parts, which takes longest then.
        using var isAwake = new ManualResetEventSlim();
        Post(isAwake.Set);
        isAwake.Wait();
    }

    public RealmOptions Options { get; }

    /// <summary>Chance, the same for the same seed. In a world that goes on it doesn't repeat that of the last run.</summary>
    public Random Random { get; }

    /// <summary>The same design data as the client's.</summary>
    public DataTables Tables { get; }

    /// <summary>Rivers, mountains, areas and fixed spots, and the ways between them.</summary>
    public Ground Ground { get; }
    public Requests Requests { get; }
    public IReadOnlyList<Feature> Features { get; }
    public int MapIndex { get; set; } = 1;

    /// <summary>What the gateway answers to every login while the realm is closed.</summary>
    public EResultCS Refusal { get; set; } = EResultCS.Success;

    /// <summary>Why nothing can be written at this time; null when all is well. Nobody plays meanwhile.</summary>
    internal string? KeepingFault { get; private set; }
    public int GatewayPort => FirstWorld._gatewayListener!.Port;
    public int ConfigPort => Web.Port;
    public int GamePort => _gameListener.Port;
    public int UtilityPort => _utilityListener.Port;

    /// <summary>Everyone with a character, there or not.</summary>
    public IEnumerable<Player> Players => _players;

    /// <summary>One of those who are there, by chance: neighbours do near him what somebody shall see. Null while nobody plays.</summary>
    public Player? Watcher => _players.Where(static player => player.IsOnline).OrderBy(_ => Random.Next()).FirstOrDefault();

    /// <summary>Everyone who is there, with the guests from other worlds.</summary>
    public IEnumerable<Player> Onlookers => _game.Sessions.Select(static session => session.Player);

    /// <summary>The midnight, in UTC, with which the world's first day began.</summary>
    public DateTime Founded => Part<Calendar>().Founded;

    /// <summary>Takes prices and pays rewards.</summary>
    public WalletFeature Wallet => Feature<WalletFeature>();
    internal StatFeature Stats => Feature<StatFeature>();
    public MailFeature Mail => Feature<MailFeature>();
    public TimetableFeature Timetable => Feature<TimetableFeature>();

    /// <summary>Players and neighbours alike, as others see them.</summary>
    public NeighbourFeature People => Feature<NeighbourFeature>();

    /// <summary>Who is a member of which alliance.</summary>
    public AllianceFeature Alliances => Feature<AllianceFeature>();

    public WebServer Web { get; }
    public Cheats Cheats { get; } = new();

    internal Parts Parts { get; } = new();
    internal Counters Counters => Part<Counters>();
    internal Accounts Accounts { get; }
    internal Outbox Outbox { get; }
    internal UtilityServer Utility { get; }
    internal Complaints Complaints { get; }
    internal TrafficMeter? Meter => Options.Meter;

    /// <summary>A feature of this realm, for the others.</summary>
    public T Feature<T>()
        where T : Feature => Features.OfType<T>().First();

    /// <summary>What a row names, as messages write it; null for what no table knows.</summary>
    public StuffData? ToStuff(EStuffType type, string id, long amount) => Stuff.ToRecord(Tables.CustomLoaders.Loaders, type, id, amount);

    /// <summary>An id that no other object of this world has.</summary>
    public ObjectIdType NextId() => new(++Counters.LastId);

    /// <summary>What a feature remembers of the world. A class marked `[Kept]` outlives the realm's run.</summary>
    public T Part<T>()
        where T : class, new() => Parts.Get<T>();

    /// <summary>Tells every feature of something that a player has done, after the records have changed.</summary>
    public void Raise(Player player, DeedKind kind, long amount = 1, string subject = "", int level = 0)
    {
        if (amount <= 0)
            return;
        var deed = new Deed(kind, amount, subject, level);
        foreach (var feature in Features)
            feature.Hear(player, deed);
    }

    /// <summary>The character that the account plays in this world; null while it is about to begin a new one.</summary>
    public Player? PlayerOf(long accountId)
    {
        var chosen = Accounts.ChosenBy(accountId);
        return _players.Find(player => player.AccountId == accountId && (chosen == Accounts.AnyCharacter || chosen == player.CharacterId));
    }

    /// <summary>Ends a player's stay for good, so that the client logs in anew.</summary>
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

    // A new character lacks every feature's first things, one from an old file those of the newer features.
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

    /// <summary>Returns Success, or why nobody may take this name. A player who is renamed may change the capitals of his own.</summary>
    internal EResultCS CheckName(string name, Player? renamed = null)
    {
        if (string.IsNullOrWhiteSpace(name) || name.Length > 20)
            return EResultCS.FailedInvalidCharacterName;
        var players = Players.Where(player => player != renamed || player.Name == name);
        var names = players.Select(static player => player.Name).Concat(Part<Neighbourhood>().All.Select(static one => one.Name));
        return names.Contains(name, StringComparer.OrdinalIgnoreCase) ? EResultCS.FailedCharacterNameDuplicated : Words.CheckName(name);
    }

    /// <summary>Runs the action on the realm's thread; false when the realm has ended.</summary>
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

    // The answer leaves like all others.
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

    /// <summary>Sends to everybody who is there.</summary>
    public void Broadcast(INetworkSerializable message)
    {
        foreach (var session in _game.Sessions)
            if (session.IsLoggedIn)
                session.Send(message);
    }

    /// <summary>Ends everybody's game and lets nobody in until `Refusal` is taken back.</summary>
    internal void Close()
    {
        Refusal = EResultCS.FailedServerNotOpen;
        _game.Close();
    }

    /// <summary>Cuts every connection without a word, as a broken line would. For tests.</summary>
    public void CutConnections() =>
        Post(() =>
        {
            foreach (var session in _game.Sessions)
                session.Cut();
        });

    /// <summary>
    /// The message with this number, counted from now on, is lost together with its connection, or with everything that
    /// this connection would still carry. For tests.
    /// </summary>
    public void CutAt(int message, bool isSilent = false) => Post(() => (_messagesToCut, _isCutSilent) = (message, isSilent));

    /// <summary>What clients say waits until told otherwise, as in a realm that stands still. For tests.</summary>
    public void Freeze(bool isFrozen) =>
        Post(() =>
        {
            IsFrozen = isFrozen;
            while (!IsFrozen && Unheard.TryDequeue(out var message))
                message();
        });

    internal bool IsFrozen { get; private set; }

    internal Queue<Action> Unheard { get; } = new();

    /// <summary>The disk takes nothing more until told otherwise. For tests.</summary>
    public void FillDisk(bool isFull) => Post(() => _keeper!.FillDisk(isFull));

    internal bool IsCutDue(out bool isSilent)
    {
        isSilent = _isCutSilent;
        return _messagesToCut > 0 && --_messagesToCut == 0;
    }

    public void Log(string text) => Options.Log(text);

    /// <summary>A rule or a timer threw: the world goes on without what it was about to do.</summary>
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
        var fault = _isDead ? null : Keep();
        if (_isDead)
        {
            Outbox.Drop();
            return;
        }
        if (fault != KeepingFault)
            Log(fault is null ? "The worlds can be kept again." : $"The worlds cannot be kept: {fault}");
        KeepingFault = fault;
        // Nobody hears of what may be lost, or goes on in vain.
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

    // Null, or why the worlds cannot be kept.
    private string? Keep(bool isLast = false)
    {
        try
        {
            return _keeper?.Keep([.. RunningWorlds], isLast);
        }
        catch (Exception e)
        {
            // It is tried again after each piece of work.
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
