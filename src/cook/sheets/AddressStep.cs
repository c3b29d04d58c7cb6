using Cook.Templates;
using DataCenter;
using Engine;

namespace Cook.Sheets;

/// <summary>
/// Checks that every asset named in a sheet exists. Assets can be removed while the sheets stay as they are, so this check runs every time.
/// </summary>
public sealed class AddressStep : ICookStep
{
    public string Name => "addresses";

    public void Run(Cooking cooking)
    {
        if (!File.Exists(ListIn(cooking)))
            return;
        var assets = new CookedAssets(cooking, ContentIndex.Open(cooking.Output));
        foreach (var line in File.ReadLines(ListIn(cooking)))
            if (line.Split('\t') is [var address, var file, var row, var column] && !assets.HasAny(address))
                cooking.Report(file, int.Parse(row), int.Parse(column), $"there is no asset '{address}'");
    }

    /// <summary>Stores the addresses of the assets that the sheets name, for runs in which unchanged sheets are not read.</summary>
    public static void Store(Cooking cooking, IReadOnlyList<(string Address, Finding Place)> addresses) =>
        File.WriteAllLines(
            ListIn(cooking),
            addresses.Select(one => $"{one.Address}\t{one.Place.File}\t{one.Place.Line}\t{one.Place.Column}")
        );

    private static string ListIn(Cooking cooking) =>
        Path.Combine(Directory.CreateDirectory(Path.Combine(cooking.Output, ".stamps")).FullName, "addresses.txt");
}
