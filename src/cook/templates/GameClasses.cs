using System.Runtime.CompilerServices;
using System.Runtime.Loader;

namespace Cook.Templates;

/// <summary>
/// Loads the game's classes, which content files name. They are read into memory, so that the game can be built again while the tool runs.
/// </summary>
public static class GameClasses
{
    private static bool _loaded;

    /// <summary>Loads the classes once in each run of the tool: it must be started again to see classes that are built later.</summary>
    public static void Load(string assembly)
    {
        if (_loaded)
            return;
        _loaded = true;
        var folder = Path.GetDirectoryName(Path.GetFullPath(assembly))!;
        AssemblyLoadContext.Default.Resolving += (context, name) =>
        {
            var beside = Path.Combine(folder, name.Name + ".dll");
            return File.Exists(beside) ? Open(context, beside) : null;
        };
        RuntimeHelpers.RunModuleConstructor(Open(AssemblyLoadContext.Default, assembly).ManifestModule.ModuleHandle);
    }

    private static System.Reflection.Assembly Open(AssemblyLoadContext context, string file)
    {
        using var stream = new MemoryStream(File.ReadAllBytes(file));
        return context.LoadFromStream(stream);
    }
}
