using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>
/// Holds all design tables: `DataManager.Instance.Soldier`. They stay through a reconnect and are read anew by every restart.
/// </summary>
[KeepReconnect]
public sealed class DataManager : ComponentSingleton<DataManager>, IDataTables
{
    private static Task<DataTables?>? _ahead;

    private readonly DataTables _tables;
    private bool _areRulesThere,
        _dataCenterCookedLoaded,
        _dataCenterStringLoaded,
        _customLoaderInitialized;

    public DataManager()
    {
        var ahead = Interlocked.Exchange(ref _ahead, null)?.Result;
        (_tables, _areRulesThere) = (ahead ?? new DataTables(), ahead is not null);
    }

    DataTables IDataTables.Tables => _tables;

    /// <summary>The string tables keep this one language while they load; without it they keep all.</summary>
    public static string? ForLoadCachedISOLanguage
    {
        get => DataContext.Language;
        set => DataContext.Language = value;
    }

    /// <summary>The project's own folder of sheets, above the one that it builds into.</summary>
    private static string DataSheetPath => Path.GetFullPath(Path.Combine(Runtime.Current.Options.ContentFolder, "../../content/sheets"));

    /// <summary>Stored data is read and written by these rules from now on. Must come before anything is read.</summary>
    public static void Register() => DataSerializer.Register();

    /// <summary>Reads the rules on another thread, for the `Initialize` of the start.</summary>
    public static void ReadAhead(string contentFolder) =>
        _ahead = Task.Run(() =>
        {
            try
            {
                Register();
                var tables = new DataTables();
                var bytes = File.ReadAllBytes(DataTables.PathOf(Path.Combine(contentFolder, "data"), Blob.Cooked));
                return tables.DeserializeCommon(bytes) ? tables : null;
            }
            // Who reads them in their turn tells what is wrong.
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                return null;
            }
        });

    /// <summary>New content has come since the rules were read.</summary>
    public void ForgetRules() => _areRulesThere = false;

    protected override void OnCreated()
    {
        base.OnCreated();
        DataContext.Tables = _tables;
        DataContext.Now = static () => TimeUtil.Now;
        DataContext.Log = Log.Info;
        DataContext.LogError = Log.Error;
        Runtime.Part<Lent>();
    }

    // Tables know no engine: what they were lent goes back with the run.
    private sealed class Lent : RuntimePart
    {
        protected override void End()
        {
            DataContext.Now = static () => DateTime.UtcNow;
            DataContext.Language = null;
        }
    }

    /// <summary>The few tables that the start itself shows. They are there when this returns.</summary>
    public bool LoadBuiltInData()
    {
        if (Assets.BuiltIn<byte[]>(DataTables.DataCenterBuiltInAddress) is not { } bytes)
            return false;
        // The start may change the language after this, so all of them are kept.
        var language = ForLoadCachedISOLanguage;
        ForLoadCachedISOLanguage = null;
        try
        {
            return _tables.DeserializeBuiltInUI(bytes);
        }
        finally
        {
            ForLoadCachedISOLanguage = language;
        }
    }

    /// <summary>Reads all other tables: the rules, then the texts. False when something of them is missing or broken.</summary>
    public async Task<bool> Initialize(CancellationToken token = default)
    {
        Log.Info("[DataManager]Initialize Start");
        Log.Info("[DataManager]Initialize dataCenterCookedTask Start");
        using var cooked = _areRulesThere ? null : Assets.Load<byte[]>(DataTables.DataCenterCookedAddress, token);
        Log.Info("[DataManager]Initialize dataCenterStringTask Start");
        using var texts = Assets.Load<byte[]>(DataTables.DataCenterStringAddress, token);

        _dataCenterCookedLoaded = cooked is null || await Decode("dataCenterCookedTask", await cooked, _tables.DeserializeCommon);
        _areRulesThere = false;
        _dataCenterStringLoaded = await Decode("dataCenterStringTask", await texts, _tables.DeserializeString);

        Log.Info("[DataManager]Initialize Complete");
        _customLoaderInitialized = _dataCenterCookedLoaded && _dataCenterStringLoaded && _tables.InitializeCustomLoaderOnly();
        if (!_customLoaderInitialized)
            Log.Error("DataAsset DeserializeCustomLoader ERROR");
        FinishInitialize(_customLoaderInitialized);
        return DoneInitialize;
    }

    /// <summary>Reads and checks every sheet; the frame waits. For those who work on the sheets.</summary>
    public bool InitializeWithCustomLoader()
    {
        var isGood = _tables.InitializeWithCustomLoader(DataSheetPath, out var faults);
        foreach (var fault in faults)
            Log.Error(fault.ToString());
        FinishInitialize(isGood);
        return isGood;
    }

    // Away from the main thread: nobody reads these tables yet, and the picture goes on moving.
    private static async Task<bool> Decode(string what, byte[]? bytes, Func<ReadOnlyMemory<byte>, bool> decode)
    {
        Log.Info($"[DataManager]Initialize {what} Complete");
        if (bytes is null)
        {
            Log.Error($"The asset of {what} is missing");
            return false;
        }
        var isGood = await FrameLoop.InBackground(what, () => decode(bytes));
        if (!isGood)
            Log.Error("DataAsset Deserialize ERROR");
        return isGood;
    }
}
