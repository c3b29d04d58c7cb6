using DataCenter;

namespace Tests.Data;

/// <summary>A folder of sheets that lives as long as a test.</summary>
public sealed class SheetFolder : IDisposable
{
    private readonly string _path = Directory.CreateTempSubdirectory("sheets").FullName;

    public SheetFolder(params (string Name, string Text)[] sheets)
    {
        foreach (var (name, text) in sheets)
        {
            File.WriteAllText(Path.Combine(_path, name), text);
        }
    }

    /// <summary>All tables, empty but for the named sheets.</summary>
    public static SheetFolder Whole(params (string Name, string Text)[] sheets)
    {
        var folder = new SheetFolder();
        foreach (var loader in new DataTables().GetLoaders())
        {
            foreach (var sheet in loader.DataSheetList)
            {
                File.WriteAllText(Path.Combine(folder._path, sheet), $"<{loader.Table}/>");
            }
        }

        foreach (var settings in (string[])["GeneralSetting.xml", "AllianceSetting.xml"])
        {
            File.Copy(Path.Combine(Content, settings), Path.Combine(folder._path, settings), overwrite: true);
        }

        foreach (var (name, text) in sheets)
        {
            File.WriteAllText(Path.Combine(folder._path, name), text);
        }

        return folder;
    }

    /// <summary>The game's own sheets.</summary>
    public static string Content { get; } = FindContent();

    public static implicit operator string(SheetFolder folder) => folder._path;

    public void Dispose() => Directory.Delete(_path, recursive: true);

    private static string FindContent()
    {
        var folder = new DirectoryInfo(AppContext.BaseDirectory);
        while (!Directory.Exists(Path.Combine(folder.FullName, "content", "sheets")))
        {
            folder = folder.Parent ?? throw new DirectoryNotFoundException("content/sheets");
        }

        return Path.Combine(folder.FullName, "content", "sheets");
    }
}
