using DataCenter;

namespace Cook.Sheets;

/// Design tables: `content/sheets` to the three blobs that client and realm load. With a single fault none is written,
/// and the last good ones stay.
public sealed class SheetStep : ICookStep
{
    public string Name => "data";

    public void Run(Cooking cooking) => cooking.WhenChanged(this, "sheets", cooking.Files("sheets"), () =>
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

        // All are made before the first is written, so that they always fit together.
        var blobs = Enum.GetValues<Blob>().Select(blob => (Path: DataTables.PathOf(cooking.OutputOf(this), blob), Bytes: tables.Serialize(blob))).ToList();
        blobs.ForEach(blob => Cooking.Write(blob.Path, blob.Bytes));
        AddressStep.Keep(cooking, tables.CustomLoaders.AssetAddresses);
    });
}
