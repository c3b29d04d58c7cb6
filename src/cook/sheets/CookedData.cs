using DataCenter;

namespace Cook.Sheets;

/// <summary>Reads the tables that `SheetStep` has written, for the steps that check other content against them.</summary>
public static class CookedData
{
    public static string FolderIn(Cooking cooking) => Path.Combine(cooking.Output, "data");

    /// <summary>
    /// Returns the tables; null when the sheets have had faults in every run so far, or have some now and the last good tables no longer
    /// fit the tables' classes. What needs the tables is then checked after these faults are gone.
    /// </summary>
    public static DataTables? Load(Cooking cooking)
    {
        var folder = FolderIn(cooking);
        if (!Directory.Exists(folder) || Directory.GetFiles(folder).Length == 0)
            return null;
        try
        {
            return DataTables.Load(folder);
        }
        catch (InvalidDataException) when (cooking.Findings.Count > 0)
        {
            return null;
        }
    }
}
