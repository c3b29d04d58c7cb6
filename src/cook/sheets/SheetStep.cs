using DataCenter;

namespace Cook.Sheets;

/// <summary>
/// Design tables: `content/sheets` to the three blobs that client and realm load. With a single fault none is written,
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
                    {
                        cooking.Report(fault);
                    }

                    return;
                }

                DataContext.Tables = tables;
                var rules = new SheetRules(tables).Check();
                if (rules.Count > 0)
                {
                    foreach (var (table, id, cause) in rules)
                    {
                        cooking.Report(Place(Path.Combine(cooking.Content, "sheets"), table, id, cause));
                    }

                    return;
                }

                // All are made before the first is written, so that they always fit together.
                var blobs = Enum.GetValues<Blob>()
                    .Select(blob => (Path: DataTables.PathOf(cooking.OutputOf(this), blob), Bytes: tables.Serialize(blob)))
                    .ToList();
                blobs.ForEach(blob => Cooking.Write(blob.Path, blob.Bytes));
                AddressStep.Keep(cooking, tables.CustomLoaders.AssetAddresses);
            }
        );

    // Rows remember no lines. One that a formula made has none of its own.
    private static Finding Place(string folder, string table, string id, string cause)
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
