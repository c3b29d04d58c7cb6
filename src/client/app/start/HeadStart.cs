using System.Reflection;
using System.Runtime;
using System.Runtime.CompilerServices;
using System.Text.Json;
using Engine;
using NetworkMessage;
using SkiaSharp;

namespace Verdanth;

/// <summary>
/// Lets idle cores do early what the main thread would else stop for. The game is the same without it, only slower to start and larger in memory.
/// </summary>
public static class HeadStart
{
    /// <summary>Keeps what the last start has read, for `RuntimeOptions.StartList`.</summary>
    public const string AssetList = "start.assets";

    private const string StartProfile = "start.profile";
    private const string PlayProfile = "play.profile";
    private const string AssemblyList = "play.assemblies";

    // Pictures wait for one another on their way to the window, and files must not wait for a free thread meanwhile.
    private const int LeastThreads = 24;

    private static readonly TimeSpan StartTime = TimeSpan.FromSeconds(8);

    // The assemblies that change with the game.
    private static readonly Assembly[] OwnCode =
    [
        typeof(HeadStart).Assembly,
        typeof(CoreGame).Assembly,
        typeof(Engine.Runtime).Assembly,
        typeof(DataCenter.RiverBed).Assembly,
        typeof(ECivilizationType).Assembly,
    ];

    /// <summary>
    /// Call it first of all. The folder keeps two lists of the code that this game needs, for its start and for the windows after it. The
    /// next game compiles it on another thread.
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

    // The first text of each kind has the runtime look up all its members: the servers' configuration, the account, and letters.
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

    // Each game's list takes the place of the last one's, also when the player has opened no window, and leaves out much of what that one has spared
    // it. So the longest is kept aside until the game's code changes.
    private static void KeepLongest(string folder)
    {
        var code = string.Concat(OwnCode.Select(static one => one.ManifestModule.ModuleVersionId.ToString("N")[..8]));
        var last = new FileInfo(Path.Combine(folder, PlayProfile));
        var longest = new FileInfo(Path.Combine(folder, $"play-{code}.profile"));
        if (!longest.Exists)
        {
            // The lists there are of other code.
            foreach (var old in Directory.GetFiles(folder, "play*.profile"))
                File.Delete(old);
            longest.Create().Dispose();
        }
        else if (last.Exists && last.Length >= longest.Length)
            last.CopyTo(longest.FullName, overwrite: true);
        else if (longest.Length > 0)
            longest.CopyTo(last.FullName, overwrite: true);
    }

    // Where the runtime's list comes to an assembly that is not loaded yet, it waits for that, and after ten seconds leaves out all the rest. So
    // what the last games loaded late is loaded now.
    internal static void LoadAssemblies(string listPath)
    {
        if (File.Exists(listPath))
            foreach (var name in File.ReadAllLines(listPath))
                TryFiles(() => Assembly.Load(name));
    }

    private static void KeepAssemblies(string listPath)
    {
        // Any thread may load one.
        var turn = new Lock();
        AppDomain.CurrentDomain.AssemblyLoad += (_, loaded) =>
        {
            var assembly = loaded.LoadedAssembly;
            if (!assembly.IsDynamic)
                lock (turn)
                    TryFiles(() => File.AppendAllText(listPath, assembly.GetName().Name + "\n"));
        };
    }

    // Another game may be writing them, or a line may be damaged. This one only compiles more by itself.
    private static void TryFiles(Action act)
    {
        try
        {
            act();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException) { }
    }

    // Before a method first runs, the runtime looks up all that it names: much of a window's first opening.
    private static void PrepareWindows()
    {
        // So the main screen's badges are kept, for the first time when one has been looked at.
        JsonSerializer.Serialize(new Dictionary<string, int> { ["key"] = 1 });
        // So a word is fitted to the number before it.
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
