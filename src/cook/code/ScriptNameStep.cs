/*
 * Compares command and place names in the forced tutorial's script with the enumerations in the
 * game's own assembly. Run goes ahead only when the game's file, the folder of cooked tables and
 * the sheet exist. Check takes the actions from the cooked tables, and searches the sheet's text
 * only to give a fault its line.
 */
using Cook.Sheets;
using Cook.Templates;
using DataCenter;

namespace Cook.Code;

/// <summary>
/// Checks the names of commands and places in the tutorial's script, which only the game's classes know. The game ignores a misspelt name
/// without any message.
/// </summary>
public sealed class ScriptNameStep(string game) : ICookStep
{
    public string Name => "script";

    public void Run(Cooking cooking)
    {
        var data = CookedData.FolderIn(cooking);
        var sheet = Path.Combine(cooking.Content, "sheets", "TutorialForced.xml");
        if (File.Exists(game) && Directory.Exists(data) && File.Exists(sheet))
            cooking.WhenChanged(
                this,
                "names",
                [game, sheet, .. Directory.GetFiles(data).Order(StringComparer.Ordinal)],
                () => Check(cooking, sheet)
            );
    }

    private void Check(Cooking cooking, string sheet)
    {
        if (CookedData.Load(cooking) is not { } tables)
            return;
        // This must come before NamesOf, which looks the types up by assembly name and throws when
        // one is not found.
        GameClasses.Load(game);
        var (commands, places) = (NamesOf("ShortcutManager+EShortcutCommand"), NamesOf("UIManager+EAnchorPreset"));
        var lines = File.ReadAllLines(sheet);
        var steps = tables.TutorialForced.DataList.SelectMany(static row => row.StepList);
        foreach (var action in steps.SelectMany(static step => step.ActionList))
        {
            var fields = (action.Parameter ?? "").Split(',', StringSplitOptions.TrimEntries);
            // Commands match in any case, places only exactly. For 'a,b,Top,' the places to check
            // are just 'Top', as empty fields are dropped.
            var unknown = action.Action switch
            {
                nameof(EForcedTutorialAction.LockShortcutCommand) => fields.Take(1).Except(commands, StringComparer.OrdinalIgnoreCase),
                nameof(EForcedTutorialAction.GuideEffect) => fields.Skip(2).Where(static field => field.Length > 0).Except(places),
                _ => [],
            };
            foreach (var name in unknown)
                cooking.Report(
                    sheet,
                    1 + Array.FindIndex(lines, line => line.Contains(action.Parameter!)),
                    0,
                    $"'{action.Action}' does not know '{name}'"
                );
        }
    }

    private static string[] NamesOf(string enumeration) =>
        Enum.GetNames(Type.GetType($"Verdanth.{enumeration}, Verdanth", throwOnError: true)!);
}
