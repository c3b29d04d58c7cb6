/*
 * Writes XML sheets into a fresh temporary directory, so that the table loaders can read them from
 * disk, and deletes the directory on disposal. The constructor writes just the files it is given.
 * Whole fills an empty folder in layers, and a later layer replaces files of the same name from an
 * earlier one.
 */
using DataCenter;

namespace Tests.Data;

/// <summary>A folder of sheets that lives as long as a test.</summary>
public sealed class SheetFolder : IDisposable
{
    private readonly string _path = Directory.CreateTempSubdirectory("sheets").FullName;

    public SheetFolder(params (string Name, string Text)[] sheets)
    {
        foreach (var (name, text) in sheets)
            File.WriteAllText(Path.Combine(_path, name), text);
    }

    /// <summary>All tables, empty but for the named sheets.</summary>
    public static SheetFolder Whole(params (string Name, string Text)[] sheets)
    {
        var folder = new SheetFolder();
        foreach (var loader in new DataTables().GetLoaders())
        {
            foreach (var sheet in loader.DataSheetList)
                File.WriteAllText(Path.Combine(folder._path, sheet), $"<{loader.Table}/>");
        }

        // Both were just written as empty roots, so the copy has to overwrite.
        foreach (var settings in (string[])["GeneralSetting.xml", "AllianceSetting.xml"])
            File.Copy(Path.Combine(Content, settings), Path.Combine(folder._path, settings), overwrite: true);

        // The settings name prices in gems.
        folder.AddOwn("Currency", """<CurrencyData id="Gem" icon="gem" digit="1" currencyMin="0" isTradable="false"/>""");
        folder.AddOwn(
            "StringItems",
            """<Data id="CurrencyName_Gem" en="Gems" ko="보석"/><Data id="CurrencyDesc_Gem" en="Gems" ko="보석"/>"""
        );

        // Comes last, so that a test's sheet wins over an empty or copied one of the same name.
        foreach (var (name, text) in sheets)
            File.WriteAllText(Path.Combine(folder._path, name), text);

        return folder;
    }

    /// <summary>
    /// The rows go into a subfolder named after the table, so a test that replaces StringItems.xml
    /// itself doesn't lose them.
    /// </summary>
    private void AddOwn(string table, string rows) =>
        File.WriteAllText(
            Path.Combine(Directory.CreateDirectory(Path.Combine(_path, table)).FullName, "fixture.xml"),
            $"<{table}>{rows}</{table}>"
        );

    /// <summary>The game's own sheets.</summary>
    public static string Content { get; } = FindContent();

    /// <summary>
    /// Also serves in concatenation: folder + "/" gives the path.
    /// </summary>
    public static implicit operator string(SheetFolder folder) => folder._path;

    public void Dispose() => Directory.Delete(_path, recursive: true);

    private static string FindContent()
    {
        var folder = new DirectoryInfo(AppContext.BaseDirectory);
        // Climbs from the folder of the test binaries; above the root Parent is null, which ends
        // the search with an exception.
        while (!Directory.Exists(Path.Combine(folder.FullName, "content", "sheets")))
            folder = folder.Parent ?? throw new DirectoryNotFoundException("content/sheets");

        return Path.Combine(folder.FullName, "content", "sheets");
    }
}
