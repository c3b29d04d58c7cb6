using DataCenter;

namespace Verdanth;

/// <summary>
/// Holds all design tables, such as `DataManager.Instance.Soldier`. A reconnect keeps them, and a restart reads them again.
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

    /// <summary>The only language whose texts the string tables keep when they load; null keeps all languages.</summary>
    public static string? ForLoadCachedISOLanguage
    {
        get => DataContext.Language;
        set => DataContext.Language = value;
    }

    // The folder of sheets in the project's source. `ContentFolder` is `artifacts/content` in the same project.
    private static string DataSheetPath => Path.GetFullPath(Path.Combine(Runtime.Current.Options.ContentFolder, "../../content/sheets"));

    /// <summary>Registers the rules by which stored data is read and written. Must be called before any data is read.</summary>
    public static void Register() => DataSerializer.Register();

    /// <summary>Reads the tables of the game's rules on another thread, for `Initialize`.</summary>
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
            // `Initialize` reads the file again and reports what is wrong.
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                return null;
            }
        });

    /// <summary>Makes `Initialize` read the rules again, since new content has been downloaded.</summary>
    public void ForgetRules() => _areRulesThere = false;

    protected override void OnCreated()
    {
        base.OnCreated();
        DataContext.Tables = _tables;
        DataContext.Now = static () => TimeUtil.Now;
        DataContext.Log = Log.Info;
        DataContext.LogError = Log.Error;
        Runtime.Part<DataContextReset>();
    }

    // Resets the clock and the language of the tables when the engine's run ends, since both belong to that run.
    private sealed class DataContextReset : RuntimePart
    {
        protected override void End()
        {
            DataContext.Now = static () => DateTime.UtcNow;
            DataContext.Language = null;
        }
    }

    /// <summary>Loads the texts and popups of the start-up, and the list of languages.</summary>
    public bool LoadBuiltInData()
    {
        if (Assets.BuiltIn<byte[]>(DataTables.DataCenterBuiltInAddress) is not { } bytes)
            return false;
        // Keeps the texts of all languages, since the start may still change the language.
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

    /// <summary>
    /// Reads the rules, then the texts: all tables except those of `LoadBuiltInData`. Returns false when one is missing or damaged.
    /// </summary>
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

    /// <summary>Reads and checks every sheet of the project, while the frame waits. For people who work on the sheets.</summary>
    public bool InitializeWithCustomLoader()
    {
        var isGood = _tables.InitializeWithCustomLoader(DataSheetPath, out var faults);
        foreach (var fault in faults)
            Log.Error(fault.ToString());
        FinishInitialize(isGood);
        return isGood;
    }

    // Decodes the tables on another thread, so that the screen goes on being drawn. Nothing reads these tables yet.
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
