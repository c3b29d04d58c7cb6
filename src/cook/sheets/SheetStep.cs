using DataCenter;

namespace Cook.Sheets;

/// <summary>
/// Turns the tables in `content/sheets` into the three files that the client and the realm load. If there is any fault, no file is written
/// and the last good ones stay.
/// </summary>
public sealed class SheetStep : ICookStep
{
    public string Name => "data";

    public void Run(Cooking cooking) =>
        cooking.WhenChanged(
            this,
            "sheets",
            cooking.Files("sheets"),
            () =>
            {
                var tables = new DataTables();
                if (!tables.InitializeWithCustomLoader(Path.Combine(cooking.Content, "sheets"), out var faults))
                {
                    foreach (var fault in faults)
                        cooking.Report(fault);

                    return;
                }

                DataContext.Tables = tables;
                var rules = new SheetRules(tables).Check();
                if (rules.Count > 0)
                {
                    foreach (var (table, id, cause) in rules)
                        cooking.Report(FindPlace(Path.Combine(cooking.Content, "sheets"), table, id, cause));

                    return;
                }

                // All three files are made before the first is written, so that a failure never leaves files that do not fit together.
                var blobs = Enum.GetValues<Blob>()
                    .Select(blob => (Path: DataTables.PathOf(cooking.OutputOf(this), blob), Bytes: tables.Serialize(blob)))
                    .ToList();
                blobs.ForEach(blob => Cooking.Write(blob.Path, blob.Bytes));
                AddressStep.Store(cooking, tables.CustomLoaders.AssetAddresses);
            }
        );

    // Finds the line of a row in its sheet, as rows do not remember theirs. A row that a formula has made has no line.
    private static Finding FindPlace(string folder, string table, string id, string cause)
    {
        var sheet = Path.Combine(folder, table + ".xml");
        if (id.Length == 0)
            return new Finding(sheet, 0, 0, cause);
        var features = Path.Combine(folder, table);
        foreach (var file in Directory.Exists(features) ? Directory.GetFiles(features, "*.xml").Prepend(sheet) : [sheet])
        {
            var line = 1 + Array.FindIndex(File.ReadAllLines(file), text => text.Contains($"\"{id}\""));
            if (line > 0)
                return new Finding(file, line, 0, cause);
        }
        return new Finding(sheet, 0, 0, $"{id}: {cause}");
    }
}
