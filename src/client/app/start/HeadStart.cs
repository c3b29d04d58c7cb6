using System.Reflection;
using System.Runtime;
using System.Runtime.CompilerServices;
using System.Text.Json;
using SkiaSharp;

namespace Verdanth;

/// <summary>
/// Uses idle processor cores to prepare what the main thread would otherwise have to wait for. Without this class the game starts more
/// slowly and takes more memory, but works the same.
/// </summary>
public static class HeadStart
{
    /// <summary>The file that lists the assets of the last start, for `RuntimeOptions.StartList`.</summary>
    public const string AssetList = "start.assets";

    private const string StartProfile = "start.profile";
    private const string PlayProfile = "play.profile";
    private const string AssemblyList = "play.assemblies";

    // The least size of the thread pool. Threads that load images wait for one another, and others must be free to read files meanwhile.
    private const int LeastThreads = 24;

    // After this time `EndStart` takes the game's start as over, and begins to prepare the windows.
    private static readonly TimeSpan StartTime = TimeSpan.FromSeconds(8);

    // The assemblies that change with each version of the game.
    private static readonly Assembly[] OwnCode =
    [
        typeof(HeadStart).Assembly,
        typeof(CoreGame).Assembly,
        typeof(Engine.Runtime).Assembly,
        typeof(DataCenter.RiverBed).Assembly,
        typeof(ECivilizationType).Assembly,
    ];

    /// <summary>
    /// Starts all preparation; call this before anything else. The folder keeps two lists of methods: those that the start needs, and those
    /// that the windows need later. The next run compiles these methods on another thread.
    /// </summary>
    public static void Begin(string folder)
    {
        Device.ReturnMemoryAtOnce();
        ThreadPool.SetMinThreads(LeastThreads, LeastThreads);
        ProfileOptimization.SetProfileRoot(folder);
        ProfileOptimization.StartProfile(StartProfile);
        Task.Run(static () => SKFontManager.Default.FontFamilyCount);
        DataManager.ReadAhead(Game.ContentFolder);
        Task.Run(PrepareTexts);
        Task.Run(() => EndStart(folder));
    }

    // Parses a small JSON text of each kind ahead: the server configuration, the account and letters. The first text of a kind takes long,
    // since the runtime looks up all members of its class.
    private static void PrepareTexts()
    {
        using var client = new HttpClient();
        JsonSerializer.Deserialize<Dictionary<string, JsonElement>>("""{"key":"value"}""");
        JsonSerializer.Deserialize<LocalAccount>("{}");
        MailHistoryFile.ReadJson("{}");
        SchemaJson.TryRead<PersonalMailSchema>("{}", out _, out _);
    }

    private static async Task EndStart(string folder)
    {
        await Task.Delay(StartTime);
        TryFiles(() => KeepLongest(folder));
        var assemblies = Path.Combine(folder, AssemblyList);
        TryFiles(() => LoadAssemblies(assemblies));
        KeepAssemblies(assemblies);
        ProfileOptimization.StartProfile(PlayProfile);
        new Thread(PrepareWindows) { IsBackground = true, Priority = ThreadPriority.Lowest }.Start();
    }

    // `play.profile` lists the methods to compile ahead. Each run overwrites it, often with fewer methods, so the longest list is kept
    // until the game's code changes.
    private static void KeepLongest(string folder)
    {
        var code = string.Concat(OwnCode.Select(static one => one.ManifestModule.ModuleVersionId.ToString("N")[..8]));
        var last = new FileInfo(Path.Combine(folder, PlayProfile));
        var longest = new FileInfo(Path.Combine(folder, $"play-{code}.profile"));
        if (!longest.Exists)
        {
            // The old lists of methods belong to another version of the game's code.
            foreach (var old in Directory.GetFiles(folder, "play*.profile"))
                File.Delete(old);
            longest.Create().Dispose();
        }
        else if (last.Exists && last.Length >= longest.Length)
            last.CopyTo(longest.FullName, overwrite: true);
        else if (longest.Length > 0)
            longest.CopyTo(last.FullName, overwrite: true);
    }

    // Loads the assemblies that earlier runs loaded late. At a method whose assembly is not loaded yet, the runtime would wait, and after
    // ten seconds leave the rest of `play.profile` uncompiled.
    internal static void LoadAssemblies(string listPath)
    {
        if (File.Exists(listPath))
            foreach (var name in File.ReadAllLines(listPath))
                TryFiles(() => Assembly.Load(name));
    }

    private static void KeepAssemblies(string listPath)
    {
        // Adds each assembly that is loaded from now on to the list for the next run. Only one thread at a time may write to that file.
        var turn = new Lock();
        AppDomain.CurrentDomain.AssemblyLoad += (_, loaded) =>
        {
            var assembly = loaded.LoadedAssembly;
            if (!assembly.IsDynamic)
                lock (turn)
                    TryFiles(() => File.AppendAllText(listPath, assembly.GetName().Name + "\n"));
        };
    }

    // Ignores a list of methods or assemblies that is damaged, or that another running copy of the game is writing. More methods are then
    // compiled when they are first called.
    private static void TryFiles(Action act)
    {
        try
        {
            act();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException) { }
    }

    // Compiles all methods of the windows, which would otherwise delay the first opening of each window.
    private static void PrepareWindows()
    {
        // Compiles the code that saves the main screen's badges.
        JsonSerializer.Serialize(new Dictionary<string, int> { ["key"] = 1 });
        // Compiles the code that chooses between singular and plural.
        StringUtil.SafeFormat("{0} soldier(|s)", 1);
        foreach (var type in typeof(UIBase).Assembly.GetTypes())
            if (type.IsSubclassOf(typeof(UIBase)))
                Prepare(type);
    }

    private static void Prepare(Type type)
    {
        const BindingFlags own =
            BindingFlags.DeclaredOnly | BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;
        if (type.ContainsGenericParameters || type.IsSubclassOf(typeof(Delegate)))
            return;
        foreach (var method in type.GetMethods(own))
            if (method is { IsAbstract: false, ContainsGenericParameters: false })
                RuntimeHelpers.PrepareMethod(method.MethodHandle);
        foreach (var inner in type.GetNestedTypes(own))
            Prepare(inner);
    }
}
