using System.Runtime.CompilerServices;
using System.Runtime.Loader;

namespace Cook.Templates;

/// <summary>The game's classes, which content files name. Its file stays free to be built anew.</summary>
public static class GameClasses
{
    private static bool _loaded;

    /// <summary>Once for each run of the tool: classes that are built later need a new one.</summary>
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
