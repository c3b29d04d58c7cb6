/*
 * Gives each test its own temporary content folder and an engine that starts over it when Runtime
 * is first read. xUnit creates a new instance for each test, so neither files nor errors pass from
 * one to the next. Tests write files with Write or Template, make objects with Make and ask Errors
 * what went wrong.
 */
using Engine;

namespace Tests.Engine.Content;

/// <summary>A run of the engine over a content folder that the test writes.</summary>
public abstract class ContentTest : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("content").FullName;
    private readonly List<string> _errors = [];
    private Runtime? _runtime;
    private IDisposable? _listening;

    /// <summary>
    /// Starting late lets a test write its files first. Errors are gathered only from after the
    /// start.
    /// </summary>
    protected Runtime Runtime
    {
        get
        {
            if (_runtime is not null)
                return _runtime;
            _runtime = Runtime.Start(
                new RuntimeOptions
                {
                    HeldClock = true,
                    ContentFolder = _folder,
                    WatchContent = true,
                }
            );
            _listening = Log.Written.Listen(line =>
            {
                if (line.Level >= LogLevel.Error)
                    _errors.Add(line.Text);
            });
            return _runtime;
        }
    }

    /// <summary>What was logged as an error since the last time, without the folder's name.</summary>
    protected string Errors()
    {
        // Lets work that is still under way finish its frame and log before the errors are read.
        Runtime.Step();
        // The folder has a random name, so it is cut out to make messages comparable.
        var errors = string.Join("\n", _errors).Replace(_folder + "/", "");
        _errors.Clear();
        return errors;
    }

    /// <summary>Writes a file below the content folder.</summary>
    protected string Write(string path, string text)
    {
        var file = Path.Combine(_folder, path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
        return file;
    }

    protected void Template(string name, string text) => Write($"templates/{name}.xml", text);

    protected SceneObject Make(string name, SceneObject? parent = null)
    {
        _ = Runtime;
        return Assets.Make(name, parent)!;
    }

    /// <summary>
    /// The engine stops before the folder it watches is deleted.
    /// </summary>
    public void Dispose()
    {
        _listening?.Dispose();
        _runtime?.Dispose();
        Directory.Delete(_folder, true);
    }
}
