/*
 * Treats all content files as one unit of work: `Run` gathers everything the result depends on,
 * and `Cook` does the work when `WhenChanged` calls it. `Cook` loads the game's classes, indexes
 * the content, checks and copies each file, removes outdated copies and finally writes the index.
 * It reads the atlases, tables and sounds in the output folder, so it must run after the steps
 * that write them.
 */
using Engine;

namespace Cook.Templates;

/// <summary>
/// Checks templates, scenes and settings against the game's classes and everything else that they refer to, and copies them. If a file has
/// a fault, its last good copy stays.
/// </summary>
public sealed class TemplateStep(string? game) : ICookStep
{
    public string Name => "templates";

    public void Run(Cooking cooking)
    {
        var files = ContentIndex.Folders.SelectMany(folder => cooking.Files(folder, "*.xml")).ToArray();
        var written = new[] { "atlas", "data", "sounds" }
            .Select(folder => Path.Combine(cooking.Output, folder))
            .Where(Directory.Exists)
            .SelectMany(Directory.GetFiles);
        // The written files are sorted so that the order in which the disk lists them does not
        // matter.
        cooking.WhenChanged(
            this,
            "all",
            [.. files, .. written.Order(StringComparer.Ordinal), .. game is null ? [] : new[] { game }],
            () => Cook(cooking)
        );
    }

    private void Cook(Cooking cooking)
    {
        if (game is not null && !File.Exists(game))
        {
            cooking.Report(game, 0, 0, "the game is not built, so nobody knows its classes");
            // Leaves before anything is copied or deleted, so the earlier output stays whole.
            return;
        }
        if (game is not null)
            GameClasses.Load(game);

        var index = ContentIndex.Scan(cooking.Content, Report);
        var assets = new CookedAssets(cooking, index);
        foreach (var entry in index.Entries)
        {
            // Null means that `Open` has already reported the fault.
            if (assets.Open(entry) is not { } source)
                continue;
            var faults = ContentCheck.Check(entry.Folder, source, assets);
            foreach (var fault in faults)
                Report(fault);
            if (faults.Count == 0)
                Cooking.WriteIfNew(Path.Combine(cooking.Output, entry.Path), File.ReadAllBytes(source.File));
        }

        // Deletes a copy only when the content folder has no file at the same relative path. A
        // source with faults still exists, so its last good copy survives.
        foreach (var folder in ContentIndex.Folders.Select(folder => Path.Combine(cooking.Output, folder)).Where(Directory.Exists))
        foreach (var old in Directory.GetFiles(folder, "*.xml", SearchOption.AllDirectories))
            if (!File.Exists(Path.Combine(cooking.Content, Path.GetRelativePath(cooking.Output, old))))
                File.Delete(old);
        // Must follow the copying and deleting, because the test asks which entries have a copy in
        // the output now.
        Cooking.WriteIfNew(
            ContentIndex.PathIn(cooking.Output),
            System.Text.Encoding.UTF8.GetBytes(index.ToText(entry => File.Exists(Path.Combine(cooking.Output, entry.Path))))
        );

        void Report(ContentFault fault) => cooking.Report(fault.File, fault.Line, fault.Column, fault.Cause);
    }
}
