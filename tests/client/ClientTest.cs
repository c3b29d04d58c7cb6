using System.Runtime.CompilerServices;
using Engine;

[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]

namespace Verdanth.Tests;

/// <summary>A run of the game without a window, on a clock that the test moves.</summary>
public abstract class ClientTest : IDisposable
{
    protected readonly Runtime Runtime;

    // The core asks the game, which a test may not have touched yet.
    static ClientTest() => RuntimeHelpers.RunModuleConstructor(typeof(Game).Module.ModuleHandle);

    // What one test saves must not be there for the next.
    private readonly string _data = Directory.CreateTempSubdirectory("client").FullName;

    /// <summary>Over the content as it was written, unless the test brings a folder of its own.</summary>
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

    /// <summary>What was written down since the last call.</summary>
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

    /// <summary>The game's own content, as it was written.</summary>
    protected static string Content { get; } = FindContent(AppContext.BaseDirectory);

    private static string FindContent(string folder)
    {
        var content = Path.Combine(folder, "content");
        return Directory.Exists(Path.Combine(content, "sheets")) ? content : FindContent(Path.GetDirectoryName(folder)!);
    }
}
