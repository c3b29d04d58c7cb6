/*
 * Runs two checks over the built game, and only reports what they find: row keys from `CodeIds.In`
 * are looked up in `RowKeys`, and the results of `Habits.BrokenIn` are passed on as they are.
 */
using Cook.Sheets;
using Cook.Templates;

namespace Cook.Code;

/// <summary>
/// Checks the game's code: the table rows that it asks for by name must exist, and it must keep the project's habits (`Habits`).
/// </summary>
public sealed class CodeIdStep(string game) : ICookStep
{
    public string Name => "code";

    public void Run(Cooking cooking)
    {
        var data = CookedData.FolderIn(cooking);
        // Without a built game or cooked tables there is nothing to compare, so the step ends with
        // no finding.
        if (!File.Exists(game) || !Directory.Exists(data))
            return;
        var folder = Path.GetDirectoryName(game)!;
        var core = Path.Combine(folder, "Core.dll");
        cooking.WhenChanged(
            this,
            "ids",
            [core, game, Path.Combine(cooking.Output, "sounds", "list.txt"), .. Directory.GetFiles(data).Order(StringComparer.Ordinal)],
            () =>
            {
                var rows = new RowKeys(cooking);
                // The libraries only supply `[RowOf]` marks, and an absent one is left out because
                // opening it would throw.
                var libraries = new[] { "Engine.dll", "Data.dll" }.Select(name => Path.Combine(folder, name)).Where(File.Exists);
                foreach (var id in CodeIds.In(libraries, File.Exists(core) ? [core, game] : [game]))
                    if (!rows.Has(id.Table, id.Key))
                        cooking.Report(id.File, id.Line, 0, $"there is no {id.Table} '{id.Key}'");
                foreach (var habit in Habits.BrokenIn(game))
                    cooking.Report(habit.File, habit.Line, 0, habit.Cause);
            }
        );
    }
}
