using System.Runtime.CompilerServices;
using Engine;

[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]

namespace Verdanth.Tests;

/// <summary>Runs the game's code without a window. The clock moves only when the test runs frames.</summary>
public abstract class ClientTest : IDisposable
{
    protected readonly Runtime Runtime;

    // Loads the game's assembly, which sets up what the core needs of the game. Otherwise a test that uses no class of the game would run
    // without that.
    static ClientTest() => RuntimeHelpers.RunModuleConstructor(typeof(Game).Module.ModuleHandle);

    // Each test has a folder of its own for the player's saved data, so no test finds what another one has saved.
    private readonly string _data = Directory.CreateTempSubdirectory("client").FullName;

    /// <summary>Starts the game's runtime. `content` is the folder of the game's content; null for the sources in the repository.</summary>
    protected ClientTest(string? content = null) =>
        Runtime = Runtime.Start(
            new RuntimeOptions
            {
                HeldClock = true,
                ContentFolder = content ?? Content,
                DataFolder = _data,
            }
        );

    protected readonly List<string> Events = [];

    /// <summary>Returns the texts that the test has added to `Events` since the last call, and removes them.</summary>
    protected string Happened()
    {
        var text = string.Join(" ", Events);
        Events.Clear();
        return text;
    }

    public virtual void Dispose()
    {
        Runtime.Dispose();
        Directory.Delete(_data, recursive: true);
    }

    /// <summary>The folder of the game's content in the repository.</summary>
    protected static string Content { get; } = FindContent(AppContext.BaseDirectory);

    private static string FindContent(string folder)
    {
        var content = Path.Combine(folder, "content");
        return Directory.Exists(Path.Combine(content, "sheets")) ? content : FindContent(Path.GetDirectoryName(folder)!);
    }
}
